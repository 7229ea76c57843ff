/*
 * Lists messages from one room, page by page, for screens that decide themselves what a press on a
 * row does. The caller's paging state supplies the rows and the end of the list, while
 * MessageRoomProvider hands the messages below it the user, the server and the handlers for names,
 * attachments and links. Leaving the screen pauses the audio.
 */
import { useEffect } from 'react';
import { FlatList } from 'react-native';
import { MessageContainer } from '@/containers/message';
import type { MessageItem } from '@/containers/message/messageItem';
import { endOfPages } from '@/containers/PageFooter';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import type { Attachment } from '@/database/models/values';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import { datePattern } from '@/i18n/dateLib';
import { parseAddress } from '@/lib/addresses/addresses';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import type { usePages } from '@/lib/react/usePages';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { audioManager } from '@/services/media/audioManager';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { RoomInfoViewParams } from '../params';
import { useJumpFromList } from './useJumpFromList';

/** A message, or what shows as one. */
type ListedItem = MessageItem & { readonly _id: string };

/**
 * A function, so the pattern is worked out at each render and not fixed once when the module
 * loads.
 */
const timeFormat = () => datePattern('MMM Do YYYY, h:mm:ss a', 'll LTS');

interface MessageRowsProps<Item extends ListedItem> {
	rid: string;
	/**
	 * The whole result of usePages, not just its rows, because the end of the list depends on the
	 * paging state.
	 */
	list: ReturnType<typeof usePages<Item>>;
	onPress: (item: Item) => void;
	/**
	 * Where it is left out, the rows get no long-press handler at all, rather than one that does
	 * nothing.
	 */
	onLongPress?: (item: Item) => void;
	/** Nothing opens when the user presses their own name. */
	ignoresOwnName?: boolean;
}

/** Messages picked out of a room, each with its whole date, since its neighbours say nothing about it. */
export function MessageRows<Item extends ListedItem>({
	rid,
	list,
	onPress,
	onLongPress,
	ignoresOwnName = false
}: MessageRowsProps<Item>) {
	const { items } = list;
	const navigation = useAppNavigation();
	const user = useAppSelector(getUserSelector);
	const baseUrl = useAppSelector(({ server }) => server.server);
	const openInfo = useOpenScreen('RoomInfoView');
	const jumpToMessage = useJumpFromList();
	// These go to the provider as props, so they keep their identity between renders; new
	// functions each time would give the messages below a reason to render again.
	const handlers = useStableHandlers({
		// For a person, rid holds the person's id, which is why it can be compared with the user's
		// own.
		navToRoomInfo(target: RoomInfoViewParams) {
			if (!ignoresOwnName || target.rid !== user.id) openInfo?.(target);
		},
		showAttachment: (attachment: Attachment) => navigation.navigate('AttachmentView', { attachment }),
		// A link ending in "?msg=abc" jumps to "abc"; one that can't be parsed or names no message
		// does nothing. The call inside reaches the function from useJumpFromList, not this
		// method.
		jumpToMessage(link: string) {
			const messageId = parseAddress(link)?.searchParams.get('msg');
			if (messageId) jumpToMessage(messageId);
		}
	});
	// The empty dependencies make the cleanup run only when the list goes away. Without it, audio
	// started from a row could play on after its controls are gone.
	useEffect(() => () => audioManager.pauseAudio(), []);
	return (
		<MessageRoomProvider {...handlers} rid={rid} user={user} baseUrl={baseUrl} isThreadRoom timeFormat={timeFormat()}>
			<FlatList
				data={items}
				keyExtractor={({ _id }) => _id}
				renderItem={({ item }) => (
					<MessageContainer
						item={item}
						onPress={() => onPress(item)}
						onLongPress={onLongPress && (() => onLongPress(item))}
					/>
				)}
				{...endOfPages(list)}
				{...scrollViewKeyboardProps}
			/>
		</MessageRoomProvider>
	);
}
