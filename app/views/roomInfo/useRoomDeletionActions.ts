import { Q } from '@nozbe/watermelondb';
import { useStore } from 'react-redux';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { showConfirmationAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useWorkspace } from '@/server/useWorkspace';
import { deleteRoom as deleteRoomAction } from '@/store/actions/room';
import { ERoomType, SubscriptionType } from '@/store/enums';
import type { KnownRoom, SelectListItem } from './params';

interface Deletion {
	readonly room: KnownRoom & { readonly t: string };
	/** The user may delete public channels, as their rights in the room are. */
	readonly deleteCPermission: boolean;
	/** The same for private ones. */
	readonly deletePPermission: boolean;
}

/** Deletes a room, or a team with those of its channels that the user chooses. Each asks first. */
export function useRoomDeletionActions({ room, deleteCPermission, deletePPermission }: Deletion) {
	const navigation = useAppNavigation();
	const { dispatch } = useStore();
	const { database } = useWorkspace();
	const confirmationText = i18n.t('Yes_action_it', { action: i18n.t('delete') });

	const deleteRoom = () =>
		showConfirmationAlert({
			message: i18n.t('Delete_Room_Warning'),
			confirmationText,
			onPress: () => dispatch(deleteRoomAction(ERoomType.c, room))
		});

	const confirmTeam = (selected?: string[]) =>
		showConfirmationAlert({
			message: i18n.t('You_are_deleting_the_team', { team: getRoomTitle(room) }),
			confirmationText,
			onPress: () => dispatch(deleteRoomAction(ERoomType.t, room, selected))
		});

	async function deleteTeam(): Promise<void> {
		try {
			const channels = await channelsOf(room.teamId, database);
			if (!navigation.isFocused()) return;
			const deletable = channels.filter(({ t }) =>
				t === SubscriptionType.CHANNEL ? deleteCPermission : deletePPermission
			);
			if (!deletable.length) return confirmTeam();
			navigation.push('SelectListView', {
				title: 'Delete_Team',
				infoText: 'Select_channels_to_delete',
				data: deletable,
				nextAction: confirmTeam
			});
		} catch (error) {
			log(error);
			const action = i18n.t('deleting_team');
			const words = i18n.t('There_was_an_error_while_action', { action });
			showErrorAlertWithEMessage(error, i18n.t('Cannot_delete'), words);
		}
	}

	return { deleteRoom, deleteTeam };
}

/** The team's rooms to which the user belongs, without its main one. */
async function channelsOf(teamId: string | undefined, database: WorkspaceDatabase): Promise<SelectListItem[]> {
	// Every room outside a team has an empty one.
	if (!teamId) return [];
	// Most rooms have never been told whether they are a team's main room.
	const isNoMainRoom = Q.or(Q.where('team_main', null), Q.where('team_main', false));
	const rooms = await database.get(SUBSCRIPTIONS_TABLE).query(Q.where('team_id', teamId), isNoMainRoom).fetch();
	return rooms.map(({ rid, name, t }) => ({ rid, name, t }));
}
