import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { InvertedListHandle } from '@/platform/lists/InvertedList';
import type { useMessages } from './useMessages';

const HIGHLIGHT_TIME = 3000;
/** How long a message may take to come into the list, and how often the list is made to reach it meanwhile. */
const LOOK_INTERVAL = 50;
const MOST_LOOKS = 100;
const LOOKS_PER_REACH = 10;

interface ScrollOptions
	extends Pick<ReturnType<typeof useMessages>, 'messages' | 'messagesIds' | 'highTs' | 'setHighTs' | 'reachMessage'> {
	readonly listRef: RefObject<InvertedListHandle | null>;
}

/** Takes the list to a message and back to the newest one. */
export function useScroll({ listRef, messages, messagesIds, highTs, setHighTs, reachMessage }: ScrollOptions) {
	const [highlightedMessageId, setHighlighted] = useState<string>();
	/** The list is about to show the newest messages in place of those of an earlier time. */
	const [isReleasing, setReleasing] = useState(false);
	const reachLatest = useRef(reachMessage);

	useLayoutEffect(() => {
		reachLatest.current = reachMessage;
	});

	useEffect(() => {
		if (!highlightedMessageId) return;
		const timer = setTimeout(() => setHighlighted(undefined), HIGHLIGHT_TIME);
		return () => clearTimeout(timer);
	}, [highlightedMessageId]);

	// biome-ignore lint/correctness/useExhaustiveDependencies: the next messages to arrive are the newest ones.
	useLayoutEffect(() => {
		if (!isReleasing) return;
		listRef.current?.scrollToNewest();
		setReleasing(false);
	}, [messages]);

	/** Answers whether the message has come into the list in time. */
	async function jumpToMessage(messageId: string, signal: AbortSignal, anchor?: number): Promise<boolean> {
		if (anchor !== undefined) setHighTs(anchor);
		for (let looks = 1; looks <= MOST_LOOKS; looks++) {
			if (messagesIds.current.includes(messageId)) {
				listRef.current?.scrollToRow(messageId);
				setHighlighted(messageId);
				return true;
			}
			await new Promise(resolve => setTimeout(resolve, LOOK_INTERVAL));
			if (signal.aborted) return false;
			if (looks % LOOKS_PER_REACH === 1) await reachLatest.current(messageId);
		}
		return false;
	}

	function jumpToBottom(): void {
		if (highTs === undefined) {
			listRef.current?.scrollToNewest();
			return;
		}
		setReleasing(true);
		setHighTs(undefined);
	}

	return { jumpToBottom, jumpToMessage, highlightedMessageId, isReleasing };
}
