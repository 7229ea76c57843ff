import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { getSingleMessage } from '@/server/messages';
import { isAnswer, type OutgoingMessage } from './delivery';

/**
 * For a reply that has failed. When somebody has deleted the thread's first message meanwhile, the thread can't be opened
 * again, and the text would be lost with it.
 */
export async function tellWhenThreadIsGone(
	{ tmid, msg }: Pick<OutgoingMessage, 'tmid' | 'msg'>,
	workspace: ConnectedWorkspace
): Promise<void> {
	if (!tmid || !msg || !workspace.isCurrent()) return;
	const isGone = await getSingleMessage(tmid, workspace).then(({ message }) => message?.t === 'rm', isAnswer);
	if (isGone && workspace.isCurrent()) tellUnsentText(msg, i18n.t('Thread_is_gone'));
}
