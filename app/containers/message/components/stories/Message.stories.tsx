/*
 * Gathers the stories of whole messages. The samples are lists of inputs kept in other modules;
 * column turns a list into a story that draws one row for each entry, once with Message and once
 * with MessageLargeFont. Most lists serve both sizes, so a change to one shows in two stories. The
 * shared decorators put navigation and a scrolling view around the rows and hand prepare to
 * withState for the store. Separators and editing need more than a list and are built by hand.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { MessageSeparator } from '@/containers/message/MessageSeparator';
import { MessageActionStoreContext } from '@/containers/room/messageActionStore';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { updateSettings } from '@/store/actions/settings';
import { BOT } from '@/stories/demoWorkspace';
import { InNavigation } from '@/stories/InNavigation';
import { mockedStore } from '@/stories/mockedStore';
import type { StoryDecorator, StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { defaultAuthor, editingActionStore, storyDate, storyEmojis } from './fixtures';
import * as cards from './samples/cards';
import { inlineKatexMessage, katexArrayMessage, katexBlockMessage } from './samples/formulas';
import * as media from './samples/media';
import { notices } from './samples/notices';
import * as people from './samples/people';
import * as quotes from './samples/quotes';
import * as states from './samples/states';
import * as texts from './samples/texts';
import * as threads from './samples/threads';
import { Message, MessageLargeFont, type StoryInputs } from './storyMessage';

/**
 * Sets what the samples rely on beyond their own inputs: the setting for embedded links and the
 * custom emojis. It dispatches to the imported mockedStore, not to a store made here, so whatever
 * else reads that store sees the same values.
 */
function prepare(): void {
	mockedStore.dispatch(updateSettings('API_Embed', true));
	mockedStore.dispatch(setCustomEmojis(storyEmojis));
}

const styles = StyleSheet.create({ fill: { flex: 1 } });

/**
 * A list of samples can be higher than the screen, so every story scrolls. The rows come back as a
 * bare array with no view of their own, and the scroll view is what holds them.
 */
export default {
	title: 'Message',
	decorators: [
		Story => (
			<InNavigation>
				<ScrollView style={styles.fill}>
					<Story />
				</ScrollView>
			</InNavigation>
		),
		withState(prepare)
	]
} satisfies StoryGroup;

/** Messages below each other that know nothing of each other. */
const column = (Row: typeof Message) => (messages: readonly StoryInputs[]) => () =>
	// biome-ignore lint/suspicious/noArrayIndexKey: they never change.
	messages.map((inputs, index) => <Row key={index} {...inputs} />);

/**
 * The first call to column picks the row, the second the list, and the function that comes back is
 * the story. For a list of three inputs, usual gives a story of three Message rows. The lists are
 * read at import, while the rows are made at each render.
 */
const usual = column(Message);
const large = column(MessageLargeFont);

/**
 * The component itself serves as a story, with no inputs from a list.
 */
export { Message };
export const Basic = usual(texts.basic);
export const BasicLargeFont = large(texts.basic);
export const GroupedMessages = usual(texts.grouped);
export const GroupedMessagesLargeFont = large(texts.grouped);
export const WithoutHeader = usual(texts.withoutHeader);
export const WithoutHeaderLargeFont = large(texts.withoutHeader);
export const WithAlias = usual(people.withAlias);
export const WithAliasLargeFont = large(people.withAlias);
export const Edited = usual(states.edited);
export const EditedLargeFont = large(states.edited);
export const Pinned = usual(states.pinned);
export const PinnedLargeFont = large(states.pinned);
export const Translated = usual(states.translated);
export const TranslatedLargeFont = large(states.translated);
export const Encrypted = usual(states.encrypted);
export const EncryptedLargeFont = large(states.encrypted);
export const BlockQuote = usual(texts.blockQuotes);
export const BlockQuoteLargeFont = large(texts.blockQuotes);
export const Lists = usual(texts.lists);
export const ListsLargeFont = large(texts.lists);
export const StaticAvatar = usual(people.staticAvatar);
export const StaticAvatarLargeFont = large(people.staticAvatar);
export const FullName = usual(people.fullName);
export const FullNameLargeFont = large(people.fullName);
/**
 * This one and Usernames are drawn at the usual size only.
 */
export const Names = usual(people.names);
export const Usernames = usual(people.usernames);
export const Mentions = usual(texts.mentions);
export const MentionsLargeFont = large(texts.mentions);
export const Emojis = usual(texts.emojis);
export const EmojisLargeFont = large(texts.emojis);
export const TimeFormat = usual(texts.otherTimeFormat);
export const TimeFormatLargeFont = large(texts.otherTimeFormat);
export const Reactions = usual(texts.reactions);
export const ReactionsLargeFont = large(texts.reactions);

/**
 * Rows run from the newest message to the oldest, with separators between them that cover a date
 * with the unread mark, the mark without a date, and a date alone. botNamedAuthor is declared
 * further down, which works because only the inner function reads it, at render. Reading it in the
 * outer function would throw, since separated is called after that line but could then no longer
 * be moved above it.
 */
const separated = (Row: typeof Message) => () => (
	<>
		<Row msg='Fourth message' author={botNamedAuthor} />
		<MessageSeparator ts={storyDate} unread />
		<Row msg='Third message' />
		<MessageSeparator ts={null} unread />
		<Row msg='Second message' author={botNamedAuthor} isHeader={false} />
		<Row msg='Second message' author={botNamedAuthor} />
		<MessageSeparator ts={storyDate} unread={false} />
		<Row msg='First message' />
	</>
);
/**
 * Keeps the id of defaultAuthor and replaces only the user name, so rows with and without it have
 * the same author id under two names.
 */
const botNamedAuthor = { ...defaultAuthor, username: BOT.username };
export const DateAndUnreadSeparators = separated(Message);
export const DateAndUnreadSeparatorsLargeFont = separated(MessageLargeFont);

export const WithImage = usual(media.images);
/**
 * Pictures, videos, sounds and files have separate lists for the large font, so a sample added to
 * media.images need not appear here.
 */
export const WithImageLargeFont = large(media.imagesLargeFont);
export const WithVideo = usual(media.videos);
export const WithVideoLargeFont = large(media.videosLargeFont);
export const WithAudio = usual(media.sounds);
export const WithAudioLargeFont = large(media.soundsLargeFont);
export const WithFile = usual(media.files);
export const WithFileLargeFont = large(media.filesLargeFont);
export const FileAttachmentsWithFilenames = usual(media.filesWithNames);
export const FileAttachmentsWithFilenamesLargeFont = large(media.filesWithNamesLargeFont);
export const MessageWithReply = usual(quotes.replies);
export const MessageWithReplyAndFile = usual(quotes.repliesWithFiles);
/**
 * Replies, with files or without, have separate lists for the large font too; the nested ones have
 * a story at the usual size only.
 */
export const MessageWithReplyLargeFont = large(quotes.repliesLargeFont);
export const MessageWithNestedReplyAndFile = usual(quotes.nestedReplies);
export const MessageWithReplyAndFileLargeFont = large(quotes.repliesWithFilesLargeFont);
export const MessageWithReadReceipt = usual(states.readReceipts);
export const MessageWithReadReceiptLargeFont = large(states.readReceipts);
export const MessageWithThread = usual(threads.thread);
export const MessageWithThreadLargeFont = large(threads.thread);
export const SequentialThreadMessagesFollowingThreadButton = usual(threads.repliesAfterButton);
export const SequentialThreadMessagesFollowingThreadButtonLargeFont = large(threads.repliesAfterButton);
export const SequentialThreadMessagesFollowingThreadReply = usual(threads.repliesAfterReply);
export const SequentialThreadMessagesFollowingThreadReplyLargeFont = large(threads.repliesAfterReply);
export const Discussion = usual(threads.discussions);
export const DiscussionLargeFont = large(threads.discussions);
/**
 * A constant called URL would hide the global URL in this whole module, so the story gets that
 * name only on export.
 */
const LinkUrl = usual(cards.links);

export { LinkUrl as URL };
export const URLLargeFont = large(cards.links);
export const URLImagePreview = usual(cards.linksToPictures);
export const URLImagePreviewLargeFont = large(cards.linksToPictures);
export const CustomFields = usual(cards.customFields);
export const CustomFieldsLargeFont = large(cards.customFields);
export const TwoShortCustomFieldsWithMarkdown = usual(cards.fieldsWithMarkdown);
export const TwoShortCustomFieldsWithMarkdownLargeFont = large(cards.fieldsWithMarkdown);
export const ColoredAttachments = usual(cards.coloured);
export const ColoredAttachmentsLargeFont = large(cards.coloured);
export const Broadcast = usual(states.inBroadcastRoom);
export const BroadcastLargeFont = large(states.inBroadcastRoom);
export const Archived = usual(states.inArchivedRoom);
export const ArchivedLargeFont = large(states.inArchivedRoom);
/**
 * Exported under another name for the same reason: the global Error stays within reach here.
 */
const SendError = usual(states.failed);

export { SendError as Error };
export const ErrorLargeFont = large(states.failed);
export const Temp = usual(states.unsent);
export const TempLargeFont = large(states.unsent);

/**
 * Puts a message action store around the story that is already in the state of editing the message
 * with the id 'editing-message'.
 */
const whileEditing: StoryDecorator = Story => (
	<MessageActionStoreContext value={editingActionStore}>
		<Story />
	</MessageActionStoreContext>
);
/**
 * Written as an object, because a plain function has no place for decorators of its own. The
 * editing state thus reaches these two stories and no others.
 */
export const Editing = { render: usual(states.beingEdited), decorators: [whileEditing] };
export const EditingLargeFont = { render: large(states.beingEdited), decorators: [whileEditing] };

/**
 * The notices are one list, imported by name, and not a group of lists like the other samples.
 */
export const SystemMessages = usual(notices);
export const SystemMessagesLargeFont = large(notices);
export const Ignored = usual(states.ignored);
export const IgnoredLargeFont = large(states.ignored);
export const ShowButtonAsAttachment = usual(cards.buttons);
export const ShowButtonAsAttachmentLargeFont = large(cards.buttons);
export const ThumbnailFromServer = usual(cards.thumbnail);
export const ThumbnailFromServerLargeFont = large(cards.thumbnail);
export const LongNameUser = usual(people.longName);
export const Avatar = usual(people.avatars);
export const LongNameUserLargeFont = large(people.longName);
export const CollapsedAttachments = usual(cards.collapsedFields);
export const CollapsedAttachmentsLargeFont = large(cards.collapsedFields);
export const CollapsibleAttachmentWithText = usual(cards.collapsedText);
export const CollapsibleAttachmentWithTextLargeFont = large(cards.collapsedText);
export const AttachmentWithTextAndLink = usual(cards.textAndLink);
export const AttachmentWithTextAndLinkLargeFont = large(cards.textAndLink);
/**
 * Each formula sample is a single message, so it is wrapped in an array for column to map over.
 */
export const Katex = usual([katexBlockMessage]);
export const KatexLargeFont = large([katexBlockMessage]);
export const KatexArray = usual([katexArrayMessage]);
export const KatexArrayLargeFont = large([katexArrayMessage]);
export const InlineKatex = usual([inlineKatexMessage]);
export const InlineKatexLargeFont = large([inlineKatexMessage]);
export const JitsiCall = usual(states.call);
export const JitsiCallLargeFont = large(states.call);
