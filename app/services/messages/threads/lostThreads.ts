import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { nextTurn } from '@/lib/waits/nextTurn';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isDeleted } from '../deletedMessages';
import { forgetBegun, namesOfBegun, threadsOfBegun } from '../sending/begun';
import { takeDraftsWithoutRow } from '../sending/drafts';

/**
 * Nothing leads into a thread any more whose first message somebody has deleted. Tells of what still waits there, and forgets
 * it. To be called when the screen of a room or a thread closes.
 */
export async function tellOfLostThreads(rid: string, workspace: ConnectedWorkspace): Promise<void> {
	// The composer that closes with it hands over what it has.
	await nextTurn();
	if (!workspace.isCurrent()) return;
	const { server, database } = workspace;
	const isLost = (tmid: string) => isDeleted(database, tmid);
	const threads = threadsOfBegun(server, rid).filter(isLost);
	const left = [...takeDraftsWithoutRow(isLost, database), ...threads.flatMap(tmid => namesOfBegun(server, rid, tmid))];
	for (const tmid of threads) forgetBegun(server, rid, tmid);
	if (left.length) tellUnsentText(left.join('\n\n'), i18n.t('Thread_is_gone'));
}
