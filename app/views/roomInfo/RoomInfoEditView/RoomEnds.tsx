/*
 * Offers the two buttons that end a room's use: one archives it or brings it back, the other
 * deletes it. The user's permissions in this room decide which of them can be pressed. Archiving
 * is handled here, with a question first and the failure told afterwards, while deletion is left
 * to the shared deletion hook.
 */
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import * as List from '@/containers/List';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { toggleArchiveRoom } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import { useRoomDeletionActions } from '../useRoomDeletionActions';

type Room = KnownRoom & { readonly t: string };

/**
 * The results are taken apart by position, so a change of order here needs the same change in
 * RoomEnds.
 */
const PERMISSIONS = ['archive-room', 'unarchive-room', 'delete-c', 'delete-p', 'delete-team'] as const;

/** The room can be laid to rest, or be gone for good. */
export function RoomEnds({ room }: { room: Room }) {
	const { colors } = useTheme();
	const { archived, teamMain, t } = room;
	const [canArchive, canUnarchive, deleteC = false, deleteP = false, deleteTeams] = usePermissions(
		PERMISSIONS,
		room.rid
	);
	const deletion = useRoomDeletionActions({ room, deleteCPermission: deleteC, deletePPermission: deleteP });
	// Being a team comes first: a private team has the type of a group, yet it needs delete-team
	// and not delete-p. Other groups need delete-p, and the remaining types delete-c.
	const canDelete = teamMain ? deleteTeams : t === SubscriptionType.GROUP ? deleteP : deleteC;
	return (
		<>
			<Button
				title={i18n.t(archived ? 'UNARCHIVE' : 'ARCHIVE')}
				type='secondary'
				disabled={archived ? !canUnarchive : !canArchive}
				onPress={() => toggleArchive(room)}
				testID={archived ? 'room-info-edit-view-unarchive' : 'room-info-edit-view-archive'}
			/>
			<List.Separator style={styles.divider} />
			<Button
				title={i18n.t('Delete')}
				type='secondary'
				color={colors.fontDanger}
				disabled={!canDelete}
				onPress={teamMain ? deletion.deleteTeam : deletion.deleteRoom}
				testID='room-info-edit-view-delete'
			/>
		</>
	);
}

function toggleArchive({ rid, t, archived }: Room): void {
	const action = i18n.t(archived ? 'unarchive' : 'archive');
	showConfirmationAlert({
		message: i18n.t('Do_you_really_want_to_key_this_room_question_mark', { key: action }),
		confirmationText: i18n.t('Yes_action_it', { action }),
		onPress: async () => {
			logEvent(events.RI_EDIT_TOGGLE_ARCHIVE);
			try {
				// The state wanted is sent, not the present one. A room whose archived is
				// undefined counts as active, so true is sent for it.
				await toggleArchiveRoom(rid, t, !archived, Sdk);
			} catch (error) {
				logEvent(events.RI_EDIT_TOGGLE_ARCHIVE_F);
				tellFailure(error);
			}
		}
	});
}

const styles = StyleSheet.create({ divider: { marginBottom: 20 } });
