import { Encryption } from '@/encryption/Encryption';
import { confirmOpenWriting } from '@/encryption/openWriting';
import i18n from '@/i18n';
import { random } from '@/lib/random';
import { postMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { OutgoingMessage } from './delivery';

const ID_LENGTH = 17;

/**
 * Shows a message in another room, by its link without words. Rejects when the room doesn't get it, and is false when the
 * user has called it off.
 */
export async function forwardTo(rid: string, permalink: string, workspace: ConnectedWorkspace): Promise<boolean> {
	const msg = `[ ](${permalink})\n`;
	if (!(await confirmOpenWriting(rid, workspace))) return false;
	const outgoing: OutgoingMessage = { _id: random(ID_LENGTH), rid, msg };
	const message = await Encryption.encryptMessage(outgoing, workspace);
	if (!message) throw new Error(i18n.t('Request_failed'));
	return carriedOut(
		message === outgoing ? postMessage(rid, msg, workspace) : workspace.post('chat.sendMessage', { message })
	);
}
