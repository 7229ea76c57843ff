import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { getSingleMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isNotFound } from '@/store/callFailure';
import type { OutgoingMessage } from './delivery';

/** For a change of a message that was refused: the workspace may not have told yet that somebody has deleted it. */
export const isMessageGone = (id: string, workspace: ConnectedWorkspace): Promise<boolean> =>
	getSingleMessage(id, workspace).then(({ message }) => message?.t === 'rm', isNotFound);

/**
 * For a reply that has failed. When somebody has deleted the thread's first message meanwhile, the thread can't be opened
 * again, and the text would be lost with it.
 */
export async function tellWhenThreadIsGone(
	{ tmid, msg }: Pick<OutgoingMessage, 'tmid' | 'msg'>,
	workspace: ConnectedWorkspace
): Promise<void> {
	if (!tmid || !msg || !workspace.isCurrent()) return;
	if ((await isMessageGone(tmid, workspace)) && workspace.isCurrent()) tellUnsentText(msg, i18n.t('Thread_is_gone'));
}
