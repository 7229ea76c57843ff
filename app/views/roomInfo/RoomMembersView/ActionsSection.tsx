/*
 * Draws the rows that bring people into a channel or a private group: one opens a picker of users,
 * the other the screen for invitations. A row is there only if the user has the permission and the
 * app has the screen to open. The picker is given the handler from useAddUsers as its next step,
 * which sends the request, keeps the loading state in the store meanwhile and goes back when it is
 * done.
 */
import { View } from 'react-native';
import { useDispatch } from 'react-redux';
import * as List from '@/containers/List';
import type { AccessAttribute } from '@/database/models/values';
import { tellFailure } from '@/helpers/alerts';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { NavigationService, screenInFront } from '@/lib/navigation/navigationService';
import { addUsersToRoom } from '@/server/calls/members';
import { wasDone } from '@/server/calls/reply';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { setLoading } from '@/store/actions/selectedUsers';
import { SubscriptionType } from '@/store/enums';

/**
 * The component takes the answers of usePermissions apart by position, so a change of order here
 * has to be made there too.
 */
const PERMISSIONS = [
	'add-user-to-joined-room',
	'add-user-to-any-c-room',
	'add-user-to-any-p-room',
	'create-invite-links'
] as const;

interface ActionsSectionProps {
	rid: string;
	/** The letter of the room's type. */
	t?: string;
	/** Whether the user belongs to the room. */
	joined: boolean;
	/** Of a room that decides by itself who may come in. */
	abacAttributes?: readonly AccessAttribute[] | null;
}

/** The ways to bring more people into the room, as far as the user may. */
export function ActionsSection({ rid, t, joined, abacAttributes }: ActionsSectionProps) {
	const [addToJoined, addToAnyChannel, addToAnyGroup, createInvites] = usePermissions(PERMISSIONS, rid);
	const pickUsers = useOpenScreen('SelectedUsersView');
	const inviteUsers = useOpenScreen('InviteUsersView');
	const addUsers = useAddUsers(rid);

	const isChannel = t === SubscriptionType.CHANNEL;
	const isGroup = t === SubscriptionType.GROUP;
	// Stands below the hooks, since React needs the same hooks to run at every render, whatever
	// the room's type. Direct conversations and customers' chats get no section.
	if (!isChannel && !isGroup) return null;
	// The permission for joined rooms counts only in a room the user belongs to; the other two
	// count without joining, each for its own type. In a channel that the user hasn't joined,
	// addToJoined alone isn't enough, but addToAnyChannel is.
	const mayAdd = (joined && addToJoined) || (isChannel && addToAnyChannel) || (isGroup && addToAnyGroup);

	function goSelectedUsers(): void {
		pickUsers?.({ title: i18n.t('Add_users'), nextAction: addUsers, showSkipText: false });
		logEvent(events.RM_GO_SELECTEDUSERS);
	}

	function goInviteUsers(): void {
		inviteUsers?.({ rid });
		logEvent(events.RM_GO_INVITEUSERS);
	}

	return (
		<View>
			{mayAdd && pickUsers && (
				<>
					<List.Separator />
					<List.Item
						title='Add_users'
						onPress={goSelectedUsers}
						testID='room-actions-add-user'
						left={() => <List.Icon name='add' />}
						showActionIndicator
					/>
					<List.Separator />
				</>
			)}
			{createInvites && inviteUsers && (
				<>
					<List.Item
						title='Invite_users'
						onPress={goInviteUsers}
						testID='room-actions-invite-user'
						left={() => <List.Icon name='user-add' />}
						disabled={!!abacAttributes?.length}
						disabledReason={i18n.t('ABAC_disabled_action_reason')}
						showActionIndicator
					/>
					<List.Separator />
				</>
			)}
		</View>
	);
}

/** Adds the people picked, and closes the picker. */
function useAddUsers(rid: string): () => Promise<void> {
	const dispatch = useDispatch();
	return async () => {
		// Remembered before the request, while the picker is still in front. Asked only after the
		// reply, screenInFront could give the screen to which the user has gone meanwhile, and
		// going back would close that one.
		const picker = screenInFront();
		dispatch(setLoading(true));
		try {
			// Goes back only if the workspace reports success and the picker is still focused;
			// otherwise the user stays where they are.
			if (wasDone(await addUsersToRoom(rid, Sdk)) && picker.isFocused()) NavigationService.back();
		} catch (error) {
			tellFailure(error);
		} finally {
			// Runs after a failure as well, or the loading state would stay on.
			dispatch(setLoading(false));
		}
	};
}
