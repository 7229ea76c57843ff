import { createContext } from 'react';
import type { EmojiValue } from '@/services/emojis/emojiValue';

/** What the composer does for the buttons, bars and keyboards inside it. */
export interface MessageInnerContextValue {
	sendMessage(): void;
	/** Inserts an emoji at the cursor: a name of the emoji table or a custom emoji. */
	onEmojiSelected(emoji: EmojiValue): void;
	closeEmojiKeyboardAndAction: CloseEmojiKeyboardAndAction;
	/** Moves the focus to the input, on a device once a menu or sheet has gone that is closing. */
	focus(): void;
	/** The same at once, for whoever comes by keyboard: the next key is meant for the input already. */
	takeFocus(): void;
}

/** Menus and sheets open through this, since the emoji keyboard would stay in front of them. */
export type CloseEmojiKeyboardAndAction = <Params extends unknown[]>(
	action?: (...params: Params) => void,
	...params: Params
) => void;

export const MessageInnerContext = createContext<MessageInnerContextValue>({
	sendMessage() {},
	onEmojiSelected() {},
	closeEmojiKeyboardAndAction() {},
	focus() {},
	takeFocus() {}
});
