/*
 * Builds the action sheet for a long press on a room of the team. The rights to edit and to remove
 * come from the team's main room and are known before the press; the right to delete belongs to
 * the room itself and is looked up on each press. Toggling and removing call the workspace first
 * and then change the row through the shared rooms object, which covers the full and the found
 * list. If such a call fails, both lists are read again.
 */
import { useDispatch } from 'react-redux';
import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import { hasPermission } from '@/helpers/roomRights';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log, { events, logEvent } from '@/lib/log';
import { screenInFront } from '@/lib/navigation/navigationService';
import { wasDone } from '@/server/calls/reply';
import { removeTeamRoom, updateTeamRoom } from '@/server/calls/teams';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { deleteRoom } from '@/store/actions/room';
import { ERoomType, SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '@/views/roomInfo/params';
import type { ListedTeamRoom, useTeamRooms } from './useTeamRooms';

const PERMISSIONS = ['edit-team-channel', 'remove-team-channel'] as const;

/** Opens what the user may do with a room of the team; nothing opens when that is nothing. */
export function useRoomMenu(team: KnownRoom | undefined, rooms: ReturnType<typeof useTeamRooms>) {
	const { colors } = useTheme();
	const dispatch = useDispatch();
	const [mayEdit, mayRemove] = usePermissions(PERMISSIONS, team?.rid);

	// A room without teamDefault counts as off: the first toggle sends isDefault true and, once
	// that is done, writes teamDefault true to the row.
	async function toggleAutoJoin({ _id, teamDefault }: ListedTeamRoom): Promise<void> {
		logEvent(events.TC_TOGGLE_AUTOJOIN);
		try {
			// The row changes after the workspace has agreed, so a refused toggle leaves nothing
			// to undo.
			if (wasDone(await updateTeamRoom({ roomId: _id, isDefault: !teamDefault }, Sdk))) {
				rooms.update(_id, { teamDefault: !teamDefault });
			}
		} catch (error) {
			logEvent(events.TC_TOGGLE_AUTOJOIN_F);
			rooms.readAgain();
			tellFailure(error);
		}
	}

	async function removeRoom({ _id }: ListedTeamRoom): Promise<void> {
		logEvent(events.TC_DELETE_ROOM);
		try {
			// This takes the room off the lists of the team; the room itself goes on existing,
			// unlike with deleteOption.
			if (wasDone(await removeTeamRoom({ roomId: _id, teamId: team?.teamId ?? '' }, Sdk))) rooms.remove(_id);
		} catch (error) {
			logEvent(events.TC_DELETE_ROOM_F);
			rooms.readAgain();
			tellFailure(error);
		}
	}

	const autoJoinOption = (room: ListedTeamRoom): ActionSheetItem => ({
		title: i18n.t('Auto-join'),
		icon: room.t === SubscriptionType.GROUP ? 'channel-private' : 'channel-public',
		onPress: () => void toggleAutoJoin(room),
		right: () => (
			<CustomIcon
				testID={room.teamDefault ? 'auto-join-checked' : 'auto-join-unchecked'}
				name={room.teamDefault ? 'checkbox-checked' : 'checkbox-unchecked'}
				size={20}
				color={room.teamDefault ? colors.fontHint : colors.fontDefault}
			/>
		),
		accessibilityLabel: joinTexts('words', i18n.t('Auto-join'), i18n.t(room.teamDefault ? 'Checked' : 'Unchecked')),
		testID: 'action-sheet-auto-join'
	});

	const removeOption = (room: ListedTeamRoom): ActionSheetItem => ({
		title: i18n.t('Remove_from_Team'),
		icon: 'close',
		danger: true,
		// The sheet's press just asks; removeRoom runs from the confirmation.
		onPress: () =>
			showConfirmationAlert({
				title: i18n.t('Confirmation'),
				message: i18n.t('Remove_Team_Room_Warning'),
				confirmationText: i18n.t('Yes_action_it', { action: i18n.t('remove') }),
				onPress: () => void removeRoom(room)
			}),
		testID: 'action-sheet-remove-from-team'
	});

	const deleteOption = (room: ListedTeamRoom): ActionSheetItem => ({
		title: i18n.t('Delete'),
		icon: 'delete',
		danger: true,
		onPress: () => {
			logEvent(events.TC_DELETE_ROOM);
			showConfirmationAlert({
				message: i18n.t('Delete_Room_Warning'),
				confirmationText: i18n.t('Yes_action_it', { action: i18n.t('delete') }),
				// Hands the deletion to the store without waiting for it and leaves the rows
				// alone. useTeamRooms reloads its lists when onRoomGone calls.
				onPress: () => dispatch(deleteRoom(ERoomType.c, room))
			});
		},
		testID: 'action-sheet-delete'
	});

	async function showChannelActions(room: ListedTeamRoom): Promise<void> {
		logEvent(events.ROOM_SHOW_BOX_ACTIONS);
		// Taken before the lookup below, which the user may not wait for: the sheet must not open
		// over another screen.
		const screen = screenInFront();
		const workspace = connectedWorkspace();
		// Public and private rooms have separate delete rights, so the room's type picks the one
		// to check.
		const holders = workspace.permissions[room.t === SubscriptionType.CHANNEL ? 'delete-c' : 'delete-p'];
		const [mayDelete] = await hasPermission([holders], room.rid, workspace);
		const options = [
			...(mayEdit ? [autoJoinOption(room)] : []),
			...(mayRemove ? [removeOption(room)] : []),
			...(mayDelete ? [deleteOption(room)] : [])
		];
		if (options.length && screen.isFocused()) showActionSheetRef({ name: getRoomTitle(room), options });
	}

	// A row's press handler doesn't wait for the promise, so a failed lookup is logged here and no
	// sheet opens.
	return (room: ListedTeamRoom) => void showChannelActions(room).catch(log);
}
