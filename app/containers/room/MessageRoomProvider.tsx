import { type ReactNode, useLayoutEffect, useState } from 'react';
import { shallow } from 'zustand/shallow';
import { useSetting } from '@/store/useSetting';
import {
	createMessageRoomStore,
	type MessageHandlers,
	type MessageRoomStore,
	MessageRoomStoreContext
} from './roomStore';
import { useAltTextSupported } from './useAltTextSupported';

interface MessageRoomProviderProps extends Omit<MessageRoomStore, 'timeFormat' | 'useRealName' | 'isAltTextSupported'> {
	/** The workspace's when absent. */
	timeFormat?: string | null;
	children?: ReactNode;
}

/**
 * Stands above every list of messages. The handlers, the room and the user are taken once, so a screen gives handlers
 * that read its current state. What the workspace says is read here, not in each of a hundred rows.
 */
export function MessageRoomProvider({ timeFormat, ...rest }: MessageRoomProviderProps) {
	const useRealName = useSetting('UI_Use_Real_Name');
	const isAltTextSupported = useAltTextSupported();
	const fields = { ...rest, useRealName, isAltTextSupported };
	// Two components, so that a change between them builds the messages anew.
	return timeFormat == null ? (
		<WorkspaceTimeProvider {...fields} />
	) : (
		<StoreProvider {...fields} timeFormat={timeFormat} />
	);
}

function WorkspaceTimeProvider(props: Omit<MessageRoomStore, 'timeFormat'> & { children?: ReactNode }) {
	// Without a format of the workspace's the time reads as the language has it.
	return <StoreProvider {...props} timeFormat={useSetting('Message_TimeFormat') ?? 'LT'} />;
}

type TakenOnce = keyof MessageHandlers | 'rid' | 'user' | 'baseUrl' | 'isThreadRoom';

/** A table, so that the compiler tells which one is forgotten. */
const FOLLOWED: Record<Exclude<keyof MessageRoomStore, TakenOnce>, true> = {
	archived: true,
	broadcast: true,
	timeFormat: true,
	isReadReceiptEnabled: true,
	Message_GroupingPeriod: true,
	autoTranslateRoom: true,
	autoTranslateLanguage: true,
	useRealName: true,
	isAltTextSupported: true
};

function StoreProvider({ children, ...fields }: MessageRoomStore & { children?: ReactNode }) {
	const [store] = useState(() => createMessageRoomStore(fields));
	useLayoutEffect(() => {
		const given = Object.fromEntries(Object.keys(FOLLOWED).map(name => [name, fields[name as keyof typeof FOLLOWED]]));
		// Every row is drawn anew for another state.
		store.setState(state => (shallow({ ...state, ...given }, state) ? state : given));
	});

	return <MessageRoomStoreContext.Provider value={store}>{children}</MessageRoomStoreContext.Provider>;
}
