/*
 * Finds the team's main room in the local database and then follows it by its rid. Until the
 * lookup ends the result is undefined, so callers must cope without a team. If no row matches, the
 * screen closes when it is in front, and an alert says so.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect, useState } from 'react';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useWorkspace } from '@/server/useWorkspace';
import { useStoredRoom } from '@/views/roomInfo/useStoredRoom';

/** The main room of the team. Without it the user doesn't belong to the team, and the screen closes. */
export function useTeam(teamId: string) {
	const navigation = useAppNavigation();
	const { database } = useWorkspace();
	const [rid, setRid] = useState<string>();

	useEffect(() => {
		let isGone = false;
		async function find(): Promise<void> {
			const rooms = database.get(SUBSCRIPTIONS_TABLE).query(Q.where('team_id', teamId), Q.where('team_main', true));
			// A failed query is logged and then counts as no team found.
			const [team] = await rooms.fetch().catch(error => {
				log(error);
				return [];
			});
			// After unmounting, or once another team or database is asked for, a late result must
			// not set the rid or close a screen.
			if (isGone) return;
			if (team) return setRid(team.rid);
			if (navigation.isFocused()) navigation.pop();
			showErrorAlert(i18n.t('Team_not_found'));
		}
		void find();
		return () => {
			isGone = true;
		};
	}, [navigation, database, teamId]);

	return useStoredRoom(rid) ?? undefined;
}
