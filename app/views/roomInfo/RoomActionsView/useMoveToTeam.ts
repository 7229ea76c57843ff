/*
 * Moves a room into a team in three steps: an explanation, a searchable list of teams and a
 * confirmation, after which the workspace is asked to add the room. The teams are read from the
 * local database, for the first list as well as for a search, and pass the same permission filter
 * before they become list items. A search is cut to a fixed number of hits, while the first list
 * is not.
 */
import { Q } from '@nozbe/watermelondb';
import { sanitizeLikeString } from '@/database/nameSearch';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { showConfirmationAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import { isPermitted } from '@/helpers/roomRights';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { addRoomsToTeam } from '@/server/calls/teams';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { store } from '@/store/holder';
import type { SelectListItem } from '../params';
import { changeRoom } from './changeRoom';

const MOST_FOUND = 50;

/** Explains what it means, lets the user choose one of their teams, and moves the room there. */
export function useMoveToTeam(rid: string): () => Promise<void> {
	const navigation = useAppNavigation();
	const { database } = useWorkspace();

	const chooseTeam = (teams: readonly SelectListItem[]) =>
		navigation.push('SelectListView', {
			title: 'Select_Team',
			data: teams,
			isRadio: true,
			isSearch: true,
			onSearch: text => searchTeam(text, database),
			// The list allows one choice, so only the first id counts. With nothing chosen, no
			// question is asked.
			nextAction: ([teamId]) => {
				if (teamId) confirm(teamId);
			}
		});
	const confirm = (teamId: string) =>
		showConfirmationAlert({
			title: i18n.t('Confirmation'),
			message: i18n.t('Move_to_Team_Warning'),
			confirmationText: i18n.t('Yes_action_it', { action: i18n.t('move') }),
			onPress: () => changeRoom('RA_MOVE_TO_TEAM', () => addRoomsToTeam({ teamId, rooms: [rid] }, Sdk), tellNotMoved)
		});

	return async () => {
		const teams = await findTeams('', database);
		// The user may have left the screen during the query, and then no list may open on top of
		// another one. Having no team at all also ends here without a word, whereas teams without
		// the right to add rooms lead to the toast below.
		if (!teams.length || !navigation.isFocused()) return;
		const allowed = teams.filter(isOpenToUser).map(toItem);
		if (!allowed.length) {
			showToast(i18n.t('You_dont_have_permission_to_perform_this_action'));
			return;
		}
		navigation.push('SelectListView', {
			title: 'Move_to_Team',
			infoText: 'Move_Channel_Paragraph',
			nextAction: () => chooseTeam(allowed)
		});
	};
}

async function searchTeam(text: string, database: WorkspaceDatabase): Promise<SelectListItem[]> {
	logEvent(events.RA_SEARCH_TEAM);
	// The filter has to come before the cut. With 60 hits of which the first 20 are closed to the
	// user, this order yields 40 teams; cutting first would leave 30.
	return (await findTeams(text, database)).filter(isOpenToUser).slice(0, MOST_FOUND).map(toItem);
}

/** The user's teams with that in their name, the liveliest first. */
const findTeams = (text: string, database: WorkspaceDatabase) =>
	database
		.get(SUBSCRIPTIONS_TABLE)
		.query(
			Q.where('team_main', true),
			Q.where('name', Q.like(`%${sanitizeLikeString(text)}%`)),
			Q.sortBy('room_updated_at', Q.desc)
		)
		.fetch();

type Team = Awaited<ReturnType<typeof findTeams>>[number];

function isOpenToUser({ roles }: Team): boolean {
	const { permissions, ...state } = store.getState();
	// The name of the deciding permission depends on the server: from 7.0.0 on it is
	// move-room-to-team, before that add-team-channel.
	const holders = permissions[Sdk.isAtLeast('7.0.0') ? 'move-room-to-team' : 'add-team-channel'];
	// The last argument holds the user's roles in this very team, so two teams can get different
	// answers for the same user.
	return isPermitted(holders, state.login.user.roles, roles);
}

/**
 * The item's rid carries the id of the team, not of its room, because the chosen value goes on to
 * addRoomsToTeam as teamId.
 */
const toItem = ({ teamId, t, name, teamMain }: Team): SelectListItem => ({ rid: teamId, t, name, teamMain });

function tellNotMoved(error: unknown): void {
	log(error);
	const action = i18n.t('moving_channel_to_team');
	showErrorAlertWithEMessage(error, '', i18n.t('There_was_an_error_while_action', { action }));
}
