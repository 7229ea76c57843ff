/*
 * Chooses the parts of a full message and stacks them in one column. Layout reads the row once and
 * picks a form by content and type; whatever is neither blocks, a call nor a discussion gets the
 * standard form, and a preview is that form with thread, reactions and broadcast switched off.
 * ContentLayout then orders the body: quotes, text, other attachments, the file notice and links.
 */
import { StyleSheet } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { CALL_STARTED } from '@/helpers/messageText';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { Box } from '@/platform/elements/Box';
import { isQuoteAttachment } from '../attachmentKinds';
import type { MessageItem } from '../messageItem';
import { isUnsent, useInRow } from '../messageStore';
import styles from '../styles';
import { Attachments } from './Attachments';
import { Blocks } from './Blocks';
import { Broadcast, CallButton } from './buttons';
import { Content } from './Content';
import { Discussion } from './Discussion';
import { MessageTime } from './MessageTime';
import { OpenFileNotice } from './OpenFileNotice';
import { Quote } from './Quote';
import { Reactions } from './Reactions';
import { Thread } from './Thread';
import { User } from './User';
import { Urls } from './urls';
import { useIsTimeBelow } from './useIsTimeBelow';

interface LayoutProps {
	isPreview?: boolean;
	isHeader: boolean;
}

interface TimedLayoutProps {
	/** There is no room for the time beside the author. */
	showTimeLarge: boolean;
}

interface HeadProps extends TimedLayoutProps {
	isHeader: boolean;
	/** No text comes first, but a frame. */
	startsWithCard: boolean;
}

/** What a full message is made of, from top to bottom: one column beside the author's picture. */
export function Layout({ isPreview, isHeader }: LayoutProps) {
	const isTimeBelow = useIsTimeBelow();
	// The rest, `parts`, holds just the three flags that StandardLayout takes beyond the head, so
	// a flag added here ends up in its props.
	const { hasBlocks, t, startsWithCard, ...parts } = useInRow((item, room) => ({
		hasBlocks: !!item.blocks?.length,
		t: item.t,
		startsWithCard: isCardFirst(item),
		hasThread: !!item.tlm,
		hasReactions: !!item.reactions?.length,
		isBroadcast: !!room.broadcast
	}));
	// Only the first row of a group can get a separate line for the time.
	const showTimeLarge = isTimeBelow && isHeader;
	// Blocks win over the type, so a call or discussion that brings blocks is drawn from them.
	// These three forms return before isPreview is looked at.
	if (hasBlocks) return <BlocksLayout showTimeLarge={showTimeLarge} />;
	if (t === CALL_STARTED) return <JitsiLayout showTimeLarge={showTimeLarge} />;
	if (t === 'discussion-created') return <DiscussionLayout showTimeLarge={showTimeLarge} />;
	const head = { isHeader, showTimeLarge, startsWithCard };
	return isPreview ? <PreviewLayout {...head} /> : <StandardLayout {...head} {...parts} />;
}

/**
 * True if a quote stands above the text, or if there is no text and an attachment or link opens
 * the message. "Hi" with a plain picture gives false, as the picture comes below; the same picture
 * without "Hi" gives true.
 */
const isCardFirst = ({ msg, attachments, urls }: MessageItem): boolean =>
	!!attachments?.some(isQuoteAttachment) || (!msg && !!(attachments?.length || urls?.length));

interface StandardLayoutProps extends HeadProps {
	hasThread: boolean;
	hasReactions: boolean;
	isBroadcast: boolean;
}

/** The parts keep apart from each other. Most messages have few of them, and what is surely absent isn't even asked. */
function StandardLayout({ isHeader, showTimeLarge, startsWithCard, ...parts }: StandardLayoutProps) {
	const { hasThread, hasReactions, isBroadcast } = parts;
	// A text has room of its own above it.
	const lastLine = !startsWithCard && ownStyles.close;
	// The last line of the head takes lastLine. With the time below, that is the time, and the
	// name always closes up to it; otherwise it is the name.
	return (
		<Box style={[styles.messageContent, ownStyles.parts]}>
			{isHeader && <User style={showTimeLarge ? ownStyles.close : lastLine} />}
			{showTimeLarge && <MessageTime style={lastLine} />}
			<ContentLayout />
			{hasThread && <Thread />}
			{hasReactions && <Reactions />}
			{isBroadcast && <Broadcast />}
		</Box>
	);
}

/**
 * Thread and Reactions are placed here without the flags that guard them in StandardLayout, so it
 * is left to them whether to draw.
 */
function BlocksLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<Box style={styles.messageContent}>
			<User />
			<Blocks />
			<Thread />
			<Reactions />
			{showTimeLarge && <MessageTime />}
		</Box>
	);
}

/**
 * Passing isInfo settles the kind in Content before the type is asked, so the text is drawn as a
 * system notice.
 */
function JitsiLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<Box style={[styles.messageContent, ownStyles.parts]}>
			<User style={ownStyles.close} />
			<Content isInfo />
			<CallButton />
			{showTimeLarge && <MessageTime />}
		</Box>
	);
}

function DiscussionLayout({ showTimeLarge }: TimedLayoutProps) {
	return (
		<Box style={styles.messageContent}>
			<User />
			{showTimeLarge && <MessageTime />}
			<Discussion />
		</Box>
	);
}

const PreviewLayout = (head: HeadProps) => (
	<StandardLayout {...head} hasThread={false} hasReactions={false} isBroadcast={false} />
);

function ContentLayout() {
	// The file notice needs all three: the encrypted message type, a message that is no longer
	// unsent, and at least one file without encryption data. One such file among several is
	// enough.
	const { hasAttachments, hasOpenFile, hasLinks } = useInRow(item => ({
		hasAttachments: !!item.attachments?.length,
		hasOpenFile: item.t === E2E_MESSAGE_TYPE && !isUnsent(item) && !!item.attachments?.some(isOpenFile),
		hasLinks: !!item.urls?.length
	}));
	return (
		<>
			{hasAttachments && <Quote />}
			<Content />
			{hasAttachments && <Attachments />}
			{hasOpenFile && <OpenFileNotice />}
			{hasLinks && <Urls />}
		</>
	);
}

const isOpenFile = ({ type, encryption }: Attachment): boolean => type === 'file' && !encryption;

const GAP = 4;

/**
 * The negative margin cancels the gap after a part: 4 - 4 leaves 0, so the next part follows
 * directly, while the other parts keep their distance.
 */
const ownStyles = StyleSheet.create({ parts: { gap: GAP }, close: { marginBottom: -GAP } });
