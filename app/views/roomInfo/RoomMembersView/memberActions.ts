/** What can be done to a member of a room. Each act tells the user what has become of it. */

import { showConfirmationAlert, showErrorAlert, showErrorAlertWithEMessage, tellFailure } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { NavigationService, screenInFront } from '@/lib/navigation/navigationService';
import { withLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import {
	getRoomRoles,
	type RoomRole,
	removeUserFromRoom,
	toggleMuteUserInRoom,
	toggleRoomLeader,
	toggleRoomModerator,
	toggleRoomOwner
} from '@/server/calls/members';
import { wasDone } from '@/server/calls/reply';
import { removeTeamMember, teamListRoomsOfUser } from '@/server/calls/teams';
import type { UserInfo } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import { goRoom } from '@/services/rooms/goRoom';
import { toCallFailure } from '@/store/callFailure';
import { SubscriptionType } from '@/store/enums';
import type { KnownRoom } from '../params';

export type RoomRoles = readonly RoomRole[];

/** Whether the member holds that role in the room. */
export const fetchRole = (role: string, { _id }: Pick<UserInfo, '_id'>, roomRoles: RoomRoles = []): boolean =>
	roomRoles.some(({ u, roles }) => u._id === _id && roles.includes(role));

/**
 * Calls `update` only when the call succeeds and brings a list. After a failure the caller keeps
 * the roles it had, and the error is logged without telling the user.
 */
export async function fetchRoomMembersRoles(
	roomType: string,
	rid: string,
	update: (roomRoles: RoomRoles) => void
): Promise<void> {
	try {
		const { success, roles } = await getRoomRoles(rid, roomType, Sdk);
		if (success && roles) update(roles);
	} catch (error) {
		log(error);
	}
}

/**
 * `muted` is the state before the act: the call asks for its opposite and the toast names the new
 * state. With `muted` true, false is sent and the toast says unmuted.
 */
export async function handleMute({ username = '', _id, muted }: UserInfo & { muted: boolean }, rid: string) {
	try {
		// An answer that doesn't count as done ends the act without a toast; the failure message
		// is for thrown errors.
		if (!wasDone(await toggleMuteUserInRoom(rid, username, _id, !muted, Sdk))) return;
		showToast(i18n.t('User_has_been_key', { key: i18n.t(muted ? 'unmuted' : 'muted') }));
	} catch (error) {
		tellFailure(error);
	}
}

/**
 * The call goes by the ids of the room and the member; `username` serves the toast alone.
 */
interface RoleChange {
	readonly member: UserInfo;
	readonly room: KnownRoom;
	/** The member's name, as the workspace shows names. */
	readonly username: string;
	/** Reads who holds which role. */
	readonly fetchRoles: () => Promise<void>;
}

/**
 * `isOwner` is the wanted state, not the present one: true gives the role, false takes it away.
 * The message is picked beforehand but shown only if the change was done.
 */
export async function handleOwner(isOwner: boolean, change: RoleChange): Promise<void> {
	await changeRole(
		change,
		member => toggleRoomOwner({ ...member, isOwner }, Sdk),
		isOwner ? 'User__username__is_now_a_owner_of__room_name_' : 'User__username__removed_from__room_name__owners'
	);
}

export async function handleLeader(isLeader: boolean, change: RoleChange): Promise<void> {
	await changeRole(
		change,
		member => toggleRoomLeader({ ...member, isLeader }, Sdk),
		isLeader ? 'User__username__is_now_a_leader_of__room_name_' : 'User__username__removed_from__room_name__leaders'
	);
}

export async function handleModerator(isModerator: boolean, change: RoleChange): Promise<void> {
	await changeRole(
		change,
		member => toggleRoomModerator({ ...member, isModerator }, Sdk),
		isModerator
			? 'User__username__is_now_a_moderator_of__room_name_'
			: 'User__username__removed_from__room_name__moderators'
	);
}

/**
 * `ask` gets the ids and adds the flag of its own role, so the steps around the call stand here
 * once: ask, show the toast if it was done, read the roles again.
 */
async function changeRole(
	{ member, room, username, fetchRoles }: RoleChange,
	ask: (member: { roomId: string; t: string; userId: string }) => Promise<unknown>,
	message: MessageKey
): Promise<void> {
	// The error must be caught here, or a refusal would skip the reading of the roles below.
	try {
		if (wasDone(await ask({ roomId: room.rid, t: room.t ?? '', userId: member._id })))
			showToast(i18n.t(message, { username, room_name: getRoomTitle(room) }));
	} catch (error) {
		tellFailure(error);
	}
	// A refusal may mean that somebody else has changed the role.
	await fetchRoles();
}

/** Opens the conversation with the member, and begins it when there is none. */
export const navToDirectMessage = ({ username }: UserInfo): Promise<void> =>
	goRoom({ item: { t: SubscriptionType.DIRECT, search: true, username } });

/** Asks first, and when the member is in rooms of the team, from which of them to remove them as well. */
export async function handleRemoveFromTeam(member: UserInfo, room: KnownRoom, onRemoved: () => void): Promise<void> {
	// Noted before the call, because the user may leave while the answer is on its way. Neither
	// the list nor the question may then open over another screen.
	const screen = screenInFront();
	// The list calls this with the picked ids, the question without any. Nobody waits for the
	// promise, so `removeFromTeam` deals with a failed call itself.
	const remove = (rooms?: string[]) => void removeFromTeam(member, room, onRemoved, rooms);
	const confirm = () =>
		showConfirmationAlert({
			message: i18n.t('Removing_user_from_this_team', { user: member.username }),
			confirmationText: i18n.t('Yes_action_it', { action: i18n.t('remove') }),
			// Wrapped, so that nothing passed to `onPress` can be taken for a list of rooms.
			onPress: () => remove()
		});
	try {
		const { success, rooms = [] } = await withLoadingOverlay(
			teamListRoomsOfUser({ teamId: room.teamId ?? '', userId: member._id }, Sdk)
		);
		if (!success || !screen.isFocused()) return;
		// With no rooms there is nothing to pick, so the question is enough.
		if (!rooms.length) return confirm();
		// A room with `isLastOwner` gets `alert`, which makes the list call `showAlert` instead of
		// picking it. Going on without a pick hands `remove` an empty list.
		NavigationService.navigate('SelectListView', {
			title: 'Remove_Member',
			infoText: 'Remove_User_Team_Channels',
			data: rooms.map(({ _id, name, t, teamId, isLastOwner }) => ({
				rid: _id,
				name,
				t,
				teamId: teamId ?? undefined,
				alert: isLastOwner
			})),
			nextAction: remove,
			showAlert: () => showErrorAlert(i18n.t('Last_owner_team_room'), i18n.t('Cannot_remove'))
		});
	} catch (error) {
		log(error);
		// Who may not see the rooms may still remove somebody from the team.
		if (screen.isFocused()) confirm();
	}
}

/**
 * `rooms` holds the ids picked in the list, and is undefined after the plain question.
 */
async function removeFromTeam(member: UserInfo, room: KnownRoom, onRemoved: () => void, rooms?: readonly string[]) {
	// Read anew, since the list may have opened in the meantime: what counts is the screen in
	// front when the removal starts.
	const screen = screenInFront();
	try {
		const removal = removeTeamMember({ teamId: room.teamId ?? '', userId: member._id, rooms }, Sdk);
		if (!wasDone(await withLoadingOverlay(removal))) return;
		showToast(i18n.t('User_has_been_removed_from_s', { s: getRoomTitle(room) }));
		// Runs even if the user has gone elsewhere, as the member has left the team either way.
		// Only the move back to the members depends on the focus.
		onRemoved();
		if (screen.isFocused()) NavigationService.resetTo('RoomMembersView');
	} catch (error) {
		log(error);
		const title = i18n.t('Cannot_remove');
		const general = i18n.t('There_was_an_error_while_action', { action: i18n.t('removing_team') });
		// The general text is given only when the failure carries no `error` of its own.
		showErrorAlertWithEMessage(error, title, toCallFailure(error).data?.error ? undefined : general);
	}
}

/**
 * Unlike the removal from a team it navigates nowhere: after a call that was done come the toast
 * and `onRemoved`, and the user stays where he is.
 */
export async function handleRemoveUserFromRoom(member: UserInfo, room: KnownRoom, onRemoved: () => void) {
	try {
		const removal = removeUserFromRoom({ roomId: room.rid, t: room.t ?? '', userId: member._id }, Sdk);
		if (!wasDone(await withLoadingOverlay(removal))) return;
		showToast(i18n.t('User_has_been_removed_from_s', { s: getRoomTitle(room) }));
		onRemoved();
	} catch (error) {
		tellFailure(error, whyNotRemoved(error));
	}
}

/** In the app's words, where it has some. */
function whyNotRemoved(error: unknown): string | undefined {
	// The two reasons are told by different fields, one by `errorType` and the other by `error`.
	const { data } = toCallFailure(error);
	if (data?.errorType === 'error-you-are-last-owner') return i18n.t('error-you-are-last-owner');
	if (data?.error === 'last-owner-can-not-be-removed') return i18n.t('last-owner-can-not-be-removed');
	// Leaves the words to `tellFailure`: a refusal with the text 'Not allowed' is shown with just
	// that text.
	return undefined;
}
