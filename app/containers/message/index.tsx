import { memo } from 'react';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { BrokenMessage } from './components/BrokenMessage';
import { MessageTouchable } from './components/MessageTouchable';
import { MessageProvider } from './MessageProvider';
import { MessageSeparator } from './MessageSeparator';
import type { MessageItem } from './messageItem';

interface MessageContainerProps {
	item: MessageItem;
	/** The older neighbour; a row without one shows its author. */
	previousItem?: MessageItem;
	/** The day that starts with this message. */
	dateSeparator?: Date | string | number | null;
	/** It is the first that the user has not seen. */
	showUnreadSeparator?: boolean;
	/** The user has just jumped here. */
	highlighted?: boolean;
	/** The message is shown outside its room, with its content alone. */
	isPreview?: boolean;
	isIgnored?: boolean;
	/** Replaces what a tap does by itself. */
	onPress?(): void;
	onLongPress?(message: MessageItem): void;
	threadBadgeColor?: string;
}

/** One row of a list of messages. It follows its message by itself: the list redraws it only for another neighbour. */
export const MessageContainer = memo((props: MessageContainerProps) => {
	const { dateSeparator, showUnreadSeparator, highlighted, isPreview, ...fields } = props;
	return (
		<MessageProvider {...fields}>
			{!!(dateSeparator || showUnreadSeparator) && <MessageSeparator ts={dateSeparator} unread={showUnreadSeparator} />}
			<ErrorBoundary fallback={retry => <BrokenMessage onRetry={retry} />}>
				<MessageTouchable isPreview={isPreview} highlighted={highlighted} />
			</ErrorBoundary>
		</MessageProvider>
	);
});
MessageContainer.displayName = 'MessageContainer';
