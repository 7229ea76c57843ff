/*
 * Builds the action sheet for a member of a room and opens it. The hook gathers the user's
 * permissions and the room's roles, and the function it returns puts the rows together at each
 * press from what is known by then. A role row carries the state that was last read and asks for
 * its opposite. Muting and both removals can be confirmed before anything is changed, and a done
 * removal reports the member's id through `onRemoved`.
 */
import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import { CustomIcon } from '@/containers/CustomIcon';
import { showConfirmationAlert } from '@/helpers/alerts';
import { getRoomTitle, getSenderName } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import type { UserInfo } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import { handleIgnore } from '@/services/rooms/handleIgnore';
import { usePermissions } from '@/services/workspace/usePermissions';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '../params';
import {
	fetchRole,
	handleLeader,
	handleModerator,
	handleMute,
	handleOwner,
	handleRemoveFromTeam,
	handleRemoveUserFromRoom,
	navToDirectMessage
} from './memberActions';
import { useRoomRoles } from './useRoomRoles';

/**
 * The hook takes the answers apart by position, so a new entry must get its variable at the same
 * place there. Standing outside the hook, the array is the same one at each render.
 */
const PERMISSIONS = [
	'mute-user',
	'set-leader',
	'set-owner',
	'set-moderator',
	'remove-user',
	'edit-team-member'
] as const;

/** Opens what the user may do with a member. `onRemoved` takes somebody out of the list. */
export function useMemberMenu(room: KnownRoom, onRemoved: (id: string) => void): (member: UserInfo) => void {
	const { colors } = useTheme();
	const ownId = useAppSelector(state => getUserSelector(state).id);
	const [mayMute, maySetLeader, maySetOwner, maySetModerator, mayRemove, mayEditTeam] = usePermissions(
		PERMISSIONS,
		room.rid
	);
	// Reading the roles is worth a call only if at least one of them may be set, since nothing
	// else in this menu uses them.
	const { roomRoles, fetchRoles } = useRoomRoles(room, !!(maySetLeader || maySetOwner || maySetModerator));

	function roleOption(
		member: UserInfo,
		role: 'owner' | 'leader' | 'moderator',
		look: Pick<ActionSheetItem, 'title' | 'icon'>,
		change: typeof handleOwner
	): ActionSheetItem {
		// Fixed when the sheet is built. If bob is a leader, his row is checked and a press asks
		// for `false`; if he isn't, it asks for `true`.
		const isHeld = fetchRole(role, member, roomRoles);
		// `||` also passes over an empty name, which `??` would keep.
		const username = getSenderName(member) || (member.username ?? '');
		return {
			...look,
			onPress: () => void change(!isHeld, { member, room, username, fetchRoles }),
			right: () => (
				<CustomIcon
					testID={`action-sheet-set-${role}-${isHeld ? 'checked' : 'unchecked'}`}
					name={isHeld ? 'checkbox-checked' : 'checkbox-unchecked'}
					size={20}
					color={isHeld ? colors.fontHint : undefined}
				/>
			),
			accessibilityLabel: joinTexts('words', look.title, i18n.t(isHeld ? 'Checked' : 'Unchecked')),
			testID: `action-sheet-set-${role}`
		};
	}

	// A row the user may not use is left out, not greyed out. The direct message alone has no
	// condition.
	function optionsFor(member: UserInfo): ActionSheetItem[] {
		const isIgnored = room.ignored?.includes(member._id) ?? false;
		// The actions call back without arguments, while the list needs an id, so the member is
		// bound here.
		const remove = () => onRemoved(member._id);
		return [
			{
				icon: 'message',
				title: i18n.t('Direct_message'),
				onPress: () => void navToDirectMessage(member)
			},
			...(maySetOwner && roomRoles
				? [roleOption(member, 'owner', { icon: 'shield-check', title: i18n.t('Owner') }, handleOwner)]
				: []),
			...(maySetLeader && roomRoles
				? [roleOption(member, 'leader', { icon: 'shield-alt', title: i18n.t('Leader') }, handleLeader)]
				: []),
			...(maySetModerator && roomRoles
				? [roleOption(member, 'moderator', { icon: 'shield', title: i18n.t('Moderator') }, handleModerator)]
				: []),
			...(mayMute ? [muteOption(member, room)] : []),
			...(member._id !== ownId
				? [
						{
							icon: 'ignore',
							title: i18n.t(isIgnored ? 'Unignore' : 'Ignore'),
							onPress: () => void handleIgnore(member._id, !isIgnored, room.rid),
							testID: 'action-sheet-ignore-user'
						} as const
					]
				: []),
			...(room.teamMain && mayEditTeam
				? [
						{
							icon: 'logout',
							danger: true,
							title: i18n.t('Remove_from_Team'),
							// No question is needed here, as `handleRemoveFromTeam` asks by
							// itself. In a team's main room this row takes the place of the plain
							// removal; the two conditions on `teamMain` exclude each other.
							onPress: () => void handleRemoveFromTeam(member, room, remove),
							testID: 'action-sheet-remove-from-team'
						} as const
					]
				: []),
			...(!room.teamMain && mayRemove ? [removeOption(member, room, remove)] : [])
		];
	}

	return member => {
		// Until they are known, nobody can say whether a role is to be given or taken away.
		if (!roomRoles) void fetchRoles();
		// The sheet doesn't wait for a reading that has just begun: it opens without the role
		// rows, and a later press can show them.
		showActionSheetRef({ name: getSenderName(member), options: optionsFor(member), hasCancel: true });
	};
}

function muteOption(member: UserInfo, room: KnownRoom): ActionSheetItem {
	const { username = '' } = member;
	// Newer workspaces give single people a voice in a read-only room.
	const speaksOfWriting = Sdk.isAtLeast('6.4.0');
	// In a read-only room of a newer workspace `unmuted` names those who may write, and anybody
	// else counts as muted: with ['bob'], bob isn't muted and carol is. Without that list
	// everybody counts as muted. Otherwise `muted` names the silenced, and without it nobody is.
	const muted =
		speaksOfWriting && room.ro ? !room.unmuted?.includes(username) : (room.muted?.includes(username) ?? false);
	const title = speaksOfWriting
		? i18n.t(muted ? 'Enable_writing_in_room' : 'Disable_writing_in_room')
		: i18n.t(muted ? 'Unmute' : 'Mute');
	// In both pairs the first icon is for somebody who is muted now: like the title, it shows what
	// the press will bring about.
	const icons = speaksOfWriting ? (['message', 'message-disabled'] as const) : (['mic', 'mic-off'] as const);
	const question = muted ? 'The_user_will_be_able_to_type_in_roomName' : 'The_user_wont_be_able_to_type_in_roomName';
	return {
		icon: icons[muted ? 0 : 1],
		title,
		onPress: () =>
			showConfirmationAlert({
				message: i18n.t(question, { roomName: getRoomTitle(room) }),
				confirmationText: title,
				// The present state goes along, and `handleMute` asks for its opposite. Turning it
				// round here as well would undo that.
				onPress: () => void handleMute({ ...member, muted }, room.rid)
			}),
		testID: 'action-sheet-mute-user'
	};
}

/**
 * The press only opens the question; the removal starts from the `onPress` of the confirmation.
 */
const removeOption = (member: UserInfo, room: KnownRoom, onRemoved: () => void): ActionSheetItem => ({
	icon: 'logout',
	danger: true,
	title: i18n.t('Remove_from_room'),
	onPress: () =>
		showConfirmationAlert({
			message: i18n.t('The_user_will_be_removed_from_s', { s: getRoomTitle(room) }),
			confirmationText: i18n.t('Yes_remove_user'),
			onPress: () => void handleRemoveUserFromRoom(member, room, onRemoved)
		}),
	testID: 'action-sheet-remove-from-room'
});
