import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';

const PERMISSIONS = [
	'create-c',
	'create-p',
	'add-team-channel',
	'create-team-channel',
	'create-team-group',
	'move-room-to-team'
] as const;

/** Whether the user may add rooms to the team with this main room: new ones, and ones that are there already. */
export function useMayAddRooms({ rid, t }: { readonly rid?: string; readonly t?: string } = {}) {
	const [createC, createP, addChannel, createTeamChannel, createTeamGroup, moveRoom] = usePermissions(PERMISSIONS, rid);
	const isPublic = t === SubscriptionType.CHANNEL;
	// Since then a team has permissions of its own.
	const isNewer = Sdk.isAtLeast('7.0.0');
	return {
		createNew: !!((isPublic ? createC : createP) || (isNewer && (isPublic ? createTeamChannel : createTeamGroup))),
		addExisting: !!(isNewer ? moveRoom : addChannel)
	};
}
