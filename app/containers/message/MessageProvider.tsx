/*
 * Gives the parts of one message row their data through a context and renews it when something
 * shown has changed. Records are mutated in place, so their identity tells React nothing;
 * subscriptions to the message, its neighbour and the room's store raise a counter instead.
 */
import { type ReactNode, useLayoutEffect, useMemo, useReducer, useState } from 'react';
import { useMessageRoomStoreApi } from '../room/roomStore';
import { type MessageItem, NEIGHBOUR_FIELDS, SHOWN_FIELDS } from './messageItem';
import { type MessageFields, MessageStoreContext } from './messageStore';

interface MessageProviderProps extends Omit<MessageFields, 'isIgnored'> {
	isIgnored?: boolean;
	children?: ReactNode;
}

/** Holds what the parts of one row read, and draws them anew when it has changed. */
export function MessageProvider({ children, isIgnored = false, ...fields }: MessageProviderProps) {
	const { item, previousItem, onPress, onLongPress, threadBadgeColor } = fields;
	const roomStore = useMessageRoomStoreApi();
	const [manualUnignored, setUnignored] = useState(false);
	// Once the message is no longer ignored, the reveal is forgotten, so ignoring it again hides
	// it again.
	if (manualUnignored && !isIgnored) setUnignored(false);
	const [tick, redraw] = useReducer((count: number) => count + 1, 0);

	useLayoutEffect(() => {
		const stops = [
			follow(item, SHOWN_FIELDS, redraw),
			// The neighbour decides whether this message starts a group.
			follow(previousItem, NEIGHBOUR_FIELDS, redraw),
			roomStore.subscribe(redraw)
		];
		return () => {
			for (const stop of stops) stop?.();
		};
	}, [item, previousItem, roomStore]);

	// The tick is what makes a new object when a record has changed but is still the same one.
	const row = useMemo(
		() => ({
			item,
			previousItem,
			onPress,
			onLongPress,
			threadBadgeColor,
			isIgnored,
			room: roomStore.getState(),
			tick,
			manualUnignored,
			reveal: () => setUnignored(true)
		}),
		[item, previousItem, onPress, onLongPress, threadBadgeColor, isIgnored, roomStore, tick, manualUnignored]
	);
	return <MessageStoreContext value={row}>{children}</MessageStoreContext>;
}

/** Records change in place, and also in what nobody sees. */
function follow(
	message: MessageItem | undefined,
	fields: readonly (keyof MessageItem)[],
	onChange: () => void
): (() => void) | undefined {
	if (!message?.experimentalSubscribe) return undefined;
	// These values are copied at the start, as the record keeps no old ones to compare with.
	let shown = fields.map(field => message[field]);
	return message.experimentalSubscribe(() => {
		const latest = fields.map(field => message[field]);
		// A change in other fields ends here without a redraw.
		if (latest.every((value, index) => Object.is(value, shown[index]))) return;
		shown = latest;
		onChange();
	});
}
