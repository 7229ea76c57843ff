/** Calls about customers' chats. They catch nothing: whoever calls knows what to say. */
import * as v from 'valibot';
import type { LivechatTransfer } from '@/store/types';
import { isServerAtLeast } from './isServerAtLeast';
import { replyWith } from './reply';
import type { ServerCalls } from './serverCalls';
import { Sdk } from './service';

const cannedResponsesReply = replyWith({
	cannedResponses: v.optional(v.array(v.looseObject({ _id: v.string(), shortcut: v.string(), text: v.string() })))
});

interface CannedResponsesQuery {
	readonly text?: string;
	readonly scope?: string;
	readonly departmentId?: string;
	readonly offset?: number;
	readonly count?: number;
}

export const getListCannedResponse = (
	{ text, scope, departmentId, offset = 0, count = 25 }: CannedResponsesQuery,
	workspace: ServerCalls = Sdk
) =>
	workspace.get(
		'canned-responses',
		{ offset, count, ...(departmentId && { departmentId }), ...(text && { text }), ...(scope && { scope }) },
		cannedResponsesReply
	);

/** Resolves with true only when somebody else has taken over the chat. */
export async function forwardLivechat(transfer: LivechatTransfer): Promise<boolean> {
	if (!isServerAtLeast('8.0.0')) {
		return (await Sdk.methodCallWrapper('livechat:transfer', transfer)) === true;
	}
	return (await Sdk.post('livechat/room.forward', transfer)).success === true;
}
