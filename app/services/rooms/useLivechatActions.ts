/** What an agent does with a customer's chat, besides answering and closing it. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { screenInFront } from '@/lib/navigation/navigationService';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { onHoldLivechat, returnLivechat } from '@/server/calls/livechat';
import { wasDone } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { setGoingAlong } from './announceRemoval';
import { goToRoomsList } from './goRoom';
import { tellUnlessGone } from './tellUnlessGone';
import { mayPartWithChat } from './undelivered';

/** Nobody is put on hold who waits for an answer. */
export const isAnswered = ({ lastMessage }: RoomFields<'lastMessage'>): boolean =>
	!!lastMessage?.u && !lastMessage.token;

/** Both ask first, and say so when they fail. */
export function useLivechatActions({ rid, departmentId }: RoomFields<'departmentId'> & { readonly rid: string }) {
	async function hold(): Promise<void> {
		const workspace = connectedWorkspace();
		const screen = screenInFront();
		try {
			// Read afresh from the database. Only a row whose last message still waits for an
			// answer stops the request, without a word; a chat that has no row goes on.
			const chat = await getSubscriptionByRoomId(rid, workspace.database);
			// The customer may have written while the agent was asked.
			if (chat && !isAnswered(chat)) return;
			if (!wasDone(await coverWhenLate(onHoldLivechat(rid, workspace)))) return;
		} catch (error) {
			// The predicate covers a request that failed although the chat did go on hold:
			// `onHold` in its row then counts as the wish fulfilled, and the screen is left as
			// usual.
			if (!(await tellUnlessGone(error, rid, workspace, { isFulfilled: ({ onHold }) => !!onHold }))) return;
		}
		if (screen.isFocused()) goToRoomsList();
	}

	async function giveBack(): Promise<void> {
		const workspace = connectedWorkspace();
		// Asked before the mark below is set, so an agent who decides to stay leaves nothing to
		// undo.
		if (!(await mayPartWithChat(rid, workspace))) return;
		// Set before the request goes out, since news of the removal comes by the stream and may
		// overtake the answer.
		const forget = setGoingAlong([rid]);
		try {
			await coverWhenLate(returnLivechat(rid, departmentId ?? undefined, workspace));
		} catch (error) {
			await tellUnlessGone(error, rid, workspace);
		} finally {
			// Lifted after a failure too, or the mark would stay on a chat that the agent still
			// has.
			forget();
		}
	}

	// Neither function does more than ask; `hold` and `giveBack` run once the agent has confirmed.
	return {
		placeOnHold: () =>
			showConfirmationAlert({
				message: i18n.t('Would_like_to_place_on_hold'),
				confirmationText: i18n.t('Yes'),
				onPress: hold
			}),
		returnToQueue: () =>
			showConfirmationAlert({
				message: i18n.t('Would_you_like_to_return_the_inquiry'),
				confirmationText: i18n.t('Yes'),
				onPress: giveBack
			})
	};
}
