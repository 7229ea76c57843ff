/** Messages that a list shows as the workspace sent them, without a row of their own on this device. */
import type { ServerMessage } from '@/server/calls/messages';
import type { NormalizedMessage } from './normalizeMessage';
import { receiveMessages } from './updateMessages';

export interface ListedMessage extends NormalizedMessage {
	readonly id: string;
}

export async function listMessages(messages: readonly ServerMessage[] = []): Promise<ListedMessage[]> {
	return (await receiveMessages(messages)).map(message => ({ ...message, id: message._id }));
}
