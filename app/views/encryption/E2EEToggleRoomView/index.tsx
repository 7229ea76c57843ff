/*
 * Shows a switch for the encryption of one room, and a way to reset its key if that is missing.
 * The outer component finds the room by the route's `rid` and sets up the sheet's header; the
 * inner one draws the settings. What the switch and the reset do lies in two hooks, both of which
 * ask for confirmation before they change anything.
 */
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import { useIsMissingRoomE2EEKey } from '@/encryption/useRoomWarnings';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { withinSentence } from '@/i18n/joinTexts';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '@/views/roomInfo/params';
import { useStoredRoom } from '@/views/roomInfo/useStoredRoom';
import { useResetRoomKey } from './useResetRoomKey';
import { useToggleRoomE2EE } from './useToggleRoomE2EE';

/** Whether a room is encrypted, and a way out when nobody has its key any more. */
export function E2EEToggleRoomView() {
	const { params, key } = useAppRoute<'E2EEToggleRoomView'>();
	// May yield no room, in which case the screen stays empty below its header.
	const room = useStoredRoom(params.rid);
	const isMasterDetail = useMasterDetail();
	// The room's header opens a sheet of its own, the room's actions lead on from theirs.
	const isFirst = useAppNavigation().getState().routes[0]?.key === key;
	// On a master-detail layout the header is told to close only if this screen is the first route
	// of its navigator; if another lies beneath it, there is somewhere to go back to.
	useSheetHeader({ title: i18n.t('E2E_Encryption'), closes: isMasterDetail && isFirst });
	return room ? <RoomEncryption room={room} /> : null;
}

/**
 * Separate from the screen so that its hooks can count on a room being there.
 */
function RoomEncryption({ room }: { room: KnownRoom }) {
	const { colors } = useTheme();
	const isMissingKey = useIsMissingRoomE2EEKey(room);
	// `encrypted` is the wanted value while a change is pending, otherwise the stored one, so the
	// switch can be ahead of the room.
	const { encrypted, toggle } = useToggleRoomE2EE(room);
	const resetRoomKey = useResetRoomKey(room.rid);
	const room_type = withinSentence(i18n.t(kindOf(room)));
	return (
		<SafeAreaContainer testID='e2ee-toggle-room-view'>
			<List.Container>
				<List.Section>
					<List.Separator />
					<SwitchRow
						title={i18n.t('Encrypt__room_type__', { room_type })}
						translateTitle={false}
						value={encrypted}
						onChange={toggle}
						switchTestID='e2ee-toggle-room-switch'
					/>
					<List.Info
						info={i18n.t('Encrypt__room_type__info__room_name__', { room_name: getRoomTitle(room) })}
						translateInfo={false}
					/>
				</List.Section>
				{isMissingKey && (
					<List.Section>
						<List.Separator />
						<List.Item
							title='Reset_encryption_keys'
							color={colors.fontDanger}
							onPress={resetRoomKey}
							testID='e2ee-toggle-room-reset-key'
						/>
						<List.Separator />
						<List.Info info={i18n.t('Reset_encryption_keys_info__room_type__', { room_type })} translateInfo={false} />
					</List.Section>
				)}
			</List.Container>
		</SafeAreaContainer>
	);
}

/**
 * Gives translation keys, not finished words. `teamMain` is asked first: a team's main room would
 * otherwise be called by its type and end up as `Channel`.
 */
function kindOf({ teamMain, t }: KnownRoom) {
	if (teamMain) return 'Team';
	return t === SubscriptionType.DIRECT ? 'Direct_message' : 'Channel';
}
