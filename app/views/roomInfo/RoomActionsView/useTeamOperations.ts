/*
 * Turns a room into a team, a team into a channel, or takes the user out of a team. Leaving and
 * converting to a channel both begin by asking the workspace which of the team's rooms the user
 * belongs to. If there are some, a list lets the user choose among them; if there are none, a
 * plain confirmation follows. Leaving is dispatched to the store, while both conversions run
 * through changeRoom.
 */
import { useState } from 'react';
import { useStore } from 'react-redux';
import { showConfirmationAlert, showErrorAlert } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { convertChannelToTeam, convertTeamToChannel, teamListRoomsOfUser } from '@/server/calls/teams';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { leaveRoom } from '@/store/actions/room';
import { ERoomType } from '@/store/enums';
import type { KnownRoom, SelectListItem } from '../params';
import { changeRoom } from './changeRoom';
import { useMoveToTeam } from './useMoveToTeam';

type Room = KnownRoom & { readonly t: string };

/** A room becomes a team, joins one or is a channel again, and the user leaves a team with or without its rooms. */
export function useTeamOperations(room: Room) {
	const navigation = useAppNavigation();
	const { dispatch } = useStore();
	const { loading, ownTeamRooms } = useOwnTeamRooms();
	const { rid, t, name = '', teamId } = room;

	async function leaveTeam(): Promise<void> {
		if (!teamId) return;
		// Without a selection the action carries undefined for the rooms, which is the case when
		// the list was skipped.
		const leave = (selected?: string[]) => dispatch(leaveRoom(ERoomType.t, room, selected));
		const rooms = await ownTeamRooms(teamId);
		// The answer may come after the user has gone to another screen, which must not be covered
		// by a list or a question.
		if (!navigation.isFocused()) return;
		if (rooms.length) {
			navigation.push('SelectListView', {
				title: 'Leave_Team',
				infoText: 'Select_Team_Channels',
				data: rooms,
				nextAction: leave,
				showAlert: () => showErrorAlert(i18n.t('Last_owner_team_room'), i18n.t('Cannot_leave'))
			});
			return;
		}
		showConfirmationAlert({
			message: i18n.t('You_are_leaving_the_team', { team: getRoomTitle(room) }),
			confirmationText: i18n.t('Yes_action_it', { action: i18n.t('leave') }),
			// Wrapped in a function so that nothing the alert may hand to its handler can be taken
			// for selected rooms.
			onPress: () => leave()
		});
	}

	const convertToTeam = () =>
		showConfirmationAlert({
			title: i18n.t('Confirmation'),
			message: i18n.t('Convert_to_Team_Warning'),
			confirmationText: i18n.t('Convert'),
			onPress: () => changeRoom('RA_CONVERT_TO_TEAM', () => convertChannelToTeam({ rid, name, type: t }, Sdk))
		});

	async function convertToChannel(): Promise<void> {
		if (!teamId) return;
		const rooms = await ownTeamRooms(teamId);
		if (!navigation.isFocused()) return;
		// Serves both paths: the list calls it with the chosen rooms, which are those to delete,
		// and a team without rooms calls it with nothing.
		const confirm = (selected?: string[]) =>
			showConfirmationAlert({
				title: i18n.t('Confirmation'),
				message: i18n.t('You_are_converting_the_team'),
				confirmationText: i18n.t('Convert'),
				onPress: () => changeRoom('RA_CONVERT_TEAM_TO_CHANNEL', () => convertTeamToChannel({ teamId, selected }, Sdk))
			});
		if (!rooms.length) return confirm();
		navigation.push('SelectListView', {
			title: 'Converting_Team_To_Channel',
			infoText: 'Select_Team_Channels_To_Delete',
			// Its last owner may well delete a room.
			data: rooms.map(({ alert: _, ...item }) => item),
			nextAction: confirm
		});
	}

	return { loading, leaveTeam, convertToTeam, convertTeamToChannel: convertToChannel, moveToTeam: useMoveToTeam(rid) };
}

export type TeamOperations = ReturnType<typeof useTeamOperations>;

/** Asks for the team's rooms to which the user belongs. None after a failure: then the team is all there is to choose. */
function useOwnTeamRooms() {
	const { user } = useWorkspace();
	const [loading, setLoading] = useState(false);

	// Never rejects because of the request, so both callers can await it without a catch of their
	// own.
	async function ownTeamRooms(teamId: string): Promise<SelectListItem[]> {
		setLoading(true);
		try {
			const { rooms = [] } = await teamListRoomsOfUser({ teamId, userId: user.id ?? '' }, Sdk);
			// The alert flag marks rooms of which the user is the last owner. It matters when
			// leaving, where showAlert goes along with it; convertToChannel takes it off the
			// items.
			return rooms.map(({ _id, name, t, isLastOwner }) => ({ rid: _id, name, t, teamId, alert: isLastOwner }));
		} catch (error) {
			log(error);
			return [];
		} finally {
			// Runs after either return, so the loading state also ends when the request fails.
			setLoading(false);
		}
	}

	return { loading, ownTeamRooms };
}
