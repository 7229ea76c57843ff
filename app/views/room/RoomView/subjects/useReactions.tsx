import { useActionSheet } from '@/containers/ActionSheet';
import { ReactionPicker } from '@/containers/ReactionPicker';
import { ReactionsList } from '@/containers/ReactionsList';
import { tellFailure } from '@/helpers/alerts';
import { Review } from '@/helpers/review';
import i18n from '@/i18n';
import type { EmojiValue } from '@/services/emojis/emojiValue';
import { toggleReaction } from '@/services/messages/reactions';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';

/** Half of the window, filled, in which a list can be scrolled without dragging the sheet. */
const SHEET = { snaps: ['50%'], enableContentPanningGesture: false, fullContainer: true };

/** Reacting to messages, and seeing who did. */
export function useReactions({ workspace, actionStore, closeEmojiAndAction }: RoomScreen): RoomHandlers {
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const { startReacting, clear } = actionStore.getState().actions;

	function react(emoji: EmojiValue, messageId: string): void {
		toggleReaction(emoji, messageId, workspace).then(isDone => isDone && Review.pushPositiveEvent(), tellFailure);
	}

	function showReactionPicker(messageId: string): void {
		// What is being quoted stays in the composer.
		if (actionStore.getState().action?.kind !== 'quote') startReacting(messageId);
		// The sheet takes a moment to close, and the user may be quoting by then.
		const stopReacting = () => {
			if (actionStore.getState().action?.kind === 'react') clear();
		};
		const reactionClose = () => {
			stopReacting();
			hideActionSheet();
		};
		showActionSheet({
			...SHEET,
			name: i18n.t('Add_reaction'),
			children: <ReactionPicker messageId={messageId} onEmojiSelected={react} reactionClose={reactionClose} />,
			onClose: stopReacting
		});
	}

	return {
		onReactionPress: react,

		/** Nothing happens while another message is being edited. */
		reactionInit(messageId) {
			const { action } = actionStore.getState();
			// A sheet that another one has replaced leaves its reaction behind.
			if (action?.kind !== 'edit') closeEmojiAndAction(() => showReactionPicker(messageId));
		},

		onReactionLongPress({ reactions }) {
			closeEmojiAndAction(() =>
				showActionSheet({ ...SHEET, name: i18n.t('Reactions'), children: <ReactionsList reactions={reactions} /> })
			);
		}
	};
}
