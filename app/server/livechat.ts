/** Calls about customers' chats. They catch nothing: whoever calls knows what to say. */
import type { LivechatTransfer } from '@/store/types';
import { isServerAtLeast } from './isServerAtLeast';
import { Sdk } from './service';

/** Resolves with true only when somebody else has taken over the chat. */
export async function forwardLivechat(transfer: LivechatTransfer): Promise<boolean> {
	if (!isServerAtLeast('8.0.0')) {
		return (await Sdk.methodCallWrapper('livechat:transfer', transfer)) === true;
	}
	return (await Sdk.post('livechat/room.forward', transfer)).success === true;
}
