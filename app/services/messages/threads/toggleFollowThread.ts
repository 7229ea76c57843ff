import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { showToast } from '@/lib/signals/toast';
import { toggleFollowMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import type { ServerCalls } from '@/server/serverCalls';

/** Begins or ends the user's following, and tells them what has become of it. */
export async function toggleFollowThread(isFollowing: boolean, tmid: string, workspace: ServerCalls): Promise<void> {
	try {
		const isDone = await carriedOut(toggleFollowMessage(tmid, !isFollowing, workspace));
		if (isDone) showToast(i18n.t(isFollowing ? 'Unfollowed_thread' : 'Following_thread'));
	} catch (error) {
		tellFailure(error);
	}
}
