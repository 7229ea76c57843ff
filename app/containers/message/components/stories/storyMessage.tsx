/** Messages made of a few inputs, each in a room of its own, for the stories of whole messages. */
import { MessageContainer } from '@/containers/message';
import type { MessageItem } from '@/containers/message/messageItem';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import type { MessageRoomStore } from '@/containers/room/roomStore';
import { messagesStatus } from '@/services/messages/status';
import { updateSettings } from '@/store/actions/settings';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { fixedLayout } from '@/stories/fixedLayout';
import { mockedStore } from '@/stories/mockedStore';
import { Prepared } from '@/stories/withState';
import { themes } from '@/theme/colors';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { FONT_SCALE_LIMIT } from '@/theme/sizes';
import { defaultAuthor, editedByUser, otherUser, storyDate, storyRoomUser } from './fixtures';

type Fields = Partial<MessageItem>;
type MadeByInputs = 'u' | 't' | 'editedBy' | 'autoTranslate' | 'translations';

interface ItemInputs extends Omit<Fields, MadeByInputs> {
	author?: MessageItem['u'];
	type?: string;
	hasError?: boolean;
	isEdited?: boolean;
	/** The text is the English translation of what the author wrote. */
	isTranslated?: boolean;
}

type RoomInputs = Pick<
	MessageRoomStore,
	'broadcast' | 'archived' | 'isReadReceiptEnabled' | 'autoTranslateRoom' | 'autoTranslateLanguage'
>;

export interface StoryInputs extends ItemInputs, RoomInputs {
	/** False puts the message under another one of its author. */
	isHeader?: boolean;
	isThreadReply?: boolean;
	previousItem?: MessageItem;
	/** Null for that of the workspace. */
	timeFormat?: string | null;
	useRealName?: boolean;
	isIgnored?: boolean;
}

const LAYOUT_WIDTH = 350;
const LAYOUT_HEIGHT = 800;

export const Message = (inputs: StoryInputs) => renderMessageStory(1, inputs);

/** For the stories that show the same at the largest size of icons and avatars. */
export const MessageLargeFont = (inputs: StoryInputs) => renderMessageStory(FONT_SCALE_LIMIT, inputs);

function renderMessageStory(fontScale: number, inputs: StoryInputs) {
	const { isHeader, isThreadReply, previousItem, isIgnored, useRealName, ...rest } = inputs;
	const { broadcast, archived, isReadReceiptEnabled, timeFormat = 'LT', ...translatable } = rest;
	const { isTranslated, autoTranslateRoom, autoTranslateLanguage, ...fields } = translatable;
	const item = buildItem({ ...fields, isTranslated });
	return (
		<Prepared prepare={useRealName ? showNames : showUserNames}>
			<ResponsiveLayoutContext.Provider value={responsiveLayoutProviderLargeFontValue(fontScale)}>
				<MessageRoomProvider
					{...roomInputs}
					broadcast={broadcast}
					archived={archived}
					isReadReceiptEnabled={isReadReceiptEnabled}
					timeFormat={timeFormat}
					autoTranslateRoom={autoTranslateRoom ?? (isTranslated || undefined)}
					autoTranslateLanguage={autoTranslateLanguage ?? (isTranslated ? 'en' : undefined)}
				>
					<MessageContainer
						{...containerInputs}
						item={item}
						previousItem={previousItem ?? resolvePreviousItem(item, isHeader, isThreadReply)}
						isIgnored={isIgnored}
					/>
				</MessageRoomProvider>
			</ResponsiveLayoutContext.Provider>
		</Prepared>
	);
}

export const responsiveLayoutProviderLargeFontValue = (fontScale: number) =>
	fixedLayout(fontScale, LAYOUT_WIDTH, LAYOUT_HEIGHT);

/** One setting for all that is on the screen, so all messages of a story agree on it. */
const showNames = () => setRealNames(true);
const showUserNames = () => setRealNames(false);

function setRealNames(areShown: boolean): void {
	if (mockedStore.getState().settings.UI_Use_Real_Name === areShown) return;
	mockedStore.dispatch(updateSettings('UI_Use_Real_Name', areShown));
}

const nothing = () => {};

const containerInputs = {
	onPress: nothing,
	onLongPress: nothing,
	threadBadgeColor: themes.light.badgeBackgroundLevel1
};

const roomInputs: MessageRoomStore = {
	rid: 'GENERAL',
	user: storyRoomUser,
	baseUrl: DEMO_WORKSPACE,
	Message_GroupingPeriod: 300,
	reactionInit: nothing,
	replyBroadcast: nothing,
	onReactionPress: nothing,
	onEncryptedPress: nothing,
	onDiscussionPress: nothing,
	onThreadPress: nothing,
	onReactionLongPress: nothing,
	onAnswerButtonPress: nothing,
	jumpToMessage: nothing,
	navToRoomInfo: nothing,
	// What leads nowhere isn't shown.
	handleEnterCall: nothing,
	toggleFollowThread: nothing
};

/** The message that these inputs describe. */
export function buildItem(inputs: ItemInputs): MessageItem {
	const { author, type, hasError, status, isEdited, isTranslated, msg, ...rest } = inputs;
	return buildMessage({
		...rest,
		// A translation is shown of others' messages alone, and the usual author has the reader's user name.
		u: author === undefined && isTranslated ? otherUser : author,
		t: type,
		status: status === undefined && hasError ? messagesStatus.ERROR : status,
		editedBy: isEdited ? editedByUser : undefined,
		msg: isTranslated ? 'Untranslated message' : msg,
		autoTranslate: isTranslated || undefined,
		translations: isTranslated ? [{ _id: 'translation-1', language: 'en', value: msg ?? 'Message' }] : undefined
	});
}

let storyMessageCounter = 0;

/** A message with these fields. One that is undefined keeps its usual value, one that is null replaces it. */
export function buildMessage(fields: Fields = {}): MessageItem {
	storyMessageCounter += 1;
	const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));
	return {
		id: `story-message-${storyMessageCounter}`,
		ts: storyDate,
		u: defaultAuthor,
		groupable: true,
		...given
	};
}

export function resolvePreviousItem(
	item: MessageItem,
	isHeader?: boolean,
	isThreadReply?: boolean
): MessageItem | undefined {
	if (isHeader === false) return buildGroupedPreviousItem(item);
	return isThreadReply ? buildThreadReplyPreviousItem(item) : undefined;
}

function buildGroupedPreviousItem(item: MessageItem): MessageItem {
	const { id, u, ts, tmid, t, groupable, status } = item;
	return buildMessage({ id: `${id}-prev`, u, ts, tmid, t, groupable, status });
}

/** By somebody else, and in the room itself. */
const buildThreadReplyPreviousItem = ({ id, ts }: MessageItem): MessageItem =>
	buildMessage({ id: `${id}-prev`, u: otherUser, ts });
