import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { showToast } from '@/lib/signals/toast';
import { ignoreUser } from '@/server/calls/members';
import { wasDone } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';

/** What that person writes in the room is hidden from the user, or shown again. Resolves with whether that went well. */
export async function handleIgnore(userId: string, ignore: boolean, rid: string): Promise<boolean> {
	try {
		if (!wasDone(await ignoreUser({ rid, userId, ignore }, connectedWorkspace()))) return false;
		showToast(i18n.t(ignore ? 'User_has_been_ignored' : 'User_has_been_unignored'));
		return true;
	} catch (error) {
		tellFailure(error);
		return false;
	}
}
