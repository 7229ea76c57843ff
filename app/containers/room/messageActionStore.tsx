/**
 * What the user is doing to messages that are there already: editing one, quoting some, reacting to one. It belongs to
 * the screen, since the message list and its menus change it as well as the composer.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';

export type MessageAction =
	/** `text` is what the user has made of the message so far, when they come back to it. */
	| { readonly kind: 'edit'; readonly messageId: string; readonly text?: string }
	/** Never an empty list. */
	| { readonly kind: 'quote'; readonly messageIds: readonly string[] }
	| { readonly kind: 'react'; readonly messageId: string }
	| null;

interface MessageActionState {
	action: MessageAction;
	readonly actions: {
		startEditing(messageId: string, text?: string): void;
		startQuote(messageId: string): void;
		/** Unlike `startQuote` it adds to a running quote. */
		addQuote(messageId: string): void;
		removeQuote(messageId: string): void;
		startReacting(messageId: string): void;
		setQuoteMessageIds(messageIds: readonly string[]): void;
		clear(): void;
	};
}

export type MessageActionStore = StoreApi<MessageActionState>;

export const createMessageActionStore = (initialAction: MessageAction = null): MessageActionStore =>
	createStore<MessageActionState>(set => ({
		action: initialAction,
		actions: {
			startEditing: (messageId, text) => set({ action: { kind: 'edit', messageId, text } }),
			startQuote: messageId => set({ action: quoteOf([messageId]) }),
			addQuote: messageId =>
				set(state => {
					if (state.action?.kind !== 'quote') return { action: quoteOf([messageId]) };
					const { messageIds } = state.action;
					return messageIds.includes(messageId) ? state : { action: quoteOf([...messageIds, messageId]) };
				}),
			removeQuote: messageId =>
				set(state =>
					state.action?.kind === 'quote'
						? { action: quoteOf(state.action.messageIds.filter(id => id !== messageId)) }
						: state
				),
			startReacting: messageId => set({ action: { kind: 'react', messageId } }),
			setQuoteMessageIds: messageIds => set({ action: quoteOf(messageIds) }),
			clear: () => set({ action: null })
		}
	}));

const quoteOf = (messageIds: readonly string[]): MessageAction =>
	messageIds.length ? { kind: 'quote', messageIds } : null;

function noOpAction(): never {
	throw new Error('MessageActionStore: no provider — actions unavailable');
}

/** For readers that also stand where no screen provides a store, such as a message in a list of search results. */
export const inertStore: MessageActionStore = createStore<MessageActionState>(() => ({
	action: null,
	actions: {
		startEditing: noOpAction,
		startQuote: noOpAction,
		addQuote: noOpAction,
		removeQuote: noOpAction,
		startReacting: noOpAction,
		setQuoteMessageIds: noOpAction,
		clear: noOpAction
	}
}));

export const MessageActionStoreContext = createContext<MessageActionStore | null>(null);

interface MessageActionProviderProps {
	/** The screen's own store. What is given first stays; without one the provider makes one. */
	store?: MessageActionStore;
	initialAction?: MessageAction;
	children: ReactNode;
}

export function MessageActionProvider({ store: given, initialAction, children }: MessageActionProviderProps) {
	const [store] = useState(() => given ?? createMessageActionStore(initialAction));
	return <MessageActionStoreContext value={store}>{children}</MessageActionStoreContext>;
}

export function useMessageActionStore(): MessageActionStore {
	const store = useContext(MessageActionStoreContext);
	if (!store) throw new Error('Message action hooks must be used within a MessageActionProvider');
	return store;
}

export const useMessageAction = (): MessageAction => useStore(useMessageActionStore(), state => state.action);

/** Only the message whose answer changes is drawn again. */
export function useIsBeingEdited(messageId: string): boolean {
	const store = useContext(MessageActionStoreContext) ?? inertStore;
	return useStore(store, ({ action }) => action?.kind === 'edit' && action.messageId === messageId);
}
