/** Calls about teams. They catch nothing: whoever calls knows what to say. */
import { Sdk } from './service';

/** `rooms` are the ids of the team's rooms to leave as well. */
export const leaveTeam = ({ teamId, rooms }: { readonly teamId?: string; readonly rooms?: readonly string[] }) =>
	Sdk.post('teams.leave', { teamId, ...(rooms?.length && { rooms }) });

/** `roomsToRemove` are the ids of the team's rooms to delete as well; the others go on without a team. */
export const deleteTeam = (team: { readonly teamId?: string; readonly roomsToRemove?: readonly string[] }) =>
	Sdk.post('teams.delete', team);
