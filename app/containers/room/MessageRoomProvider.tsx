import { type ReactNode, useLayoutEffect, useState } from 'react';
import { useSetting } from '@/store/useSetting';
import { createMessageRoomStore, type MessageRoomStore, MessageRoomStoreContext } from './roomStore';

interface MessageRoomProviderProps extends Omit<MessageRoomStore, 'timeFormat'> {
	/** The workspace's when absent. */
	timeFormat?: string | null;
	children?: ReactNode;
}

/**
 * Stands above every list of messages. The handlers, the room and the user are taken once, so a screen gives handlers
 * that read its current state.
 */
export function MessageRoomProvider({ timeFormat, ...rest }: MessageRoomProviderProps) {
	// Two components, so that a change between them builds the messages anew.
	return timeFormat == null ? <WorkspaceTimeProvider {...rest} /> : <StoreProvider {...rest} timeFormat={timeFormat} />;
}

function WorkspaceTimeProvider(props: Omit<MessageRoomProviderProps, 'timeFormat'>) {
	return <StoreProvider {...props} timeFormat={useSetting('Message_TimeFormat')} />;
}

function StoreProvider({ children, ...fields }: MessageRoomStore & { children?: ReactNode }) {
	const [store] = useState(() => createMessageRoomStore(fields));
	const { timeFormat, autoTranslateRoom, autoTranslateLanguage, archived, broadcast } = fields;
	const { isReadReceiptEnabled, Message_GroupingPeriod } = fields;

	useLayoutEffect(() => {
		store.setState({
			timeFormat,
			autoTranslateRoom,
			autoTranslateLanguage,
			archived,
			broadcast,
			isReadReceiptEnabled,
			Message_GroupingPeriod
		});
	}, [
		store,
		timeFormat,
		autoTranslateRoom,
		autoTranslateLanguage,
		archived,
		broadcast,
		isReadReceiptEnabled,
		Message_GroupingPeriod
	]);

	return <MessageRoomStoreContext.Provider value={store}>{children}</MessageRoomStoreContext.Provider>;
}
