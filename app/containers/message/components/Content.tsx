/*
 * Draws the words of a message in one of five forms: system notice, ignored, encrypted, one-line
 * preview or full markdown. Content reads the shown text and the kind together from the row, then
 * hands the text to the form that fits; the forms fetch what else they need themselves. All but
 * the system notice go through ContentWrapper, which dims a message that is still on its way.
 */
import { memo, type ReactNode } from 'react';
import { Text } from 'react-native';
import { Markdown, MarkdownPreview } from '@/containers/markdown';
import { type MessageRoomStore, useAutoTranslate, useMessageUser, useNavToRoomInfo } from '@/containers/room/roomStore';
import {
	getInfoMessage,
	getPreviewMessageFromAttachment,
	messageHaveAuthorName,
	withoutAuthor
} from '@/helpers/messageText';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { Box } from '@/platform/elements/Box';
import { useTheme } from '@/theme/ThemeContext';
import { isThreadReplyInRoom, startsGroup } from '../grouping';
import { isInfoMessage, type MessageItem } from '../messageItem';
import {
	isEncrypted,
	isHidden,
	isOnItsWay,
	type MessageStore,
	useAttachments,
	useInRow,
	useMessageField
} from '../messageStore';
import { useOnLinkPress } from '../presses';
import styles from '../styles';
import { shownTextOf } from '../useMessageText';
import { User } from './User';

interface ContentProps {
	/** Whether the message speaks as the system; by itself its type decides. */
	isInfo?: boolean;
}

/** What a message says, or what stands in its place. */
export const Content = memo(({ isInfo }: ContentProps) => {
	// The kind is split off so that the rest is exactly ShownText and can be spread into whichever
	// form is chosen.
	const { kind, ...text } = useInRow((item, room, row) => ({
		...shownTextOf(item, room),
		kind: kindOf(item, room, row, isInfo)
	}));
	switch (kind) {
		case 'info':
			return <InfoContent {...text} />;
		case 'ignored':
			return <IgnoredContent {...text} />;
		case 'encrypted':
			return <EncryptedContent {...text} />;
		case 'preview':
			return <PreviewContent {...text} />;
		default:
			// A message without text, such as a lone picture, draws nothing here.
			return text.messageText ? <MarkdownContent {...text} /> : null;
	}
});
Content.displayName = 'Content';

/**
 * The order is the precedence: a system message stays readable even if its author is ignored, and
 * an encrypted reply gets the notice instead of a preview. The default for isInfo applies only to
 * undefined, so an explicit true or false overrules the type.
 */
function kindOf(item: MessageItem, room: MessageRoomStore, row: MessageStore, isInfo = isInfoMessage(item)) {
	if (isInfo) return 'info';
	if (isHidden(row)) return 'ignored';
	if (isEncrypted(item)) return 'encrypted';
	return isThreadReplyInRoom(item, room) ? 'preview' : 'text';
}

type ShownText = ReturnType<typeof shownTextOf>;

function InfoContent({ messageText }: ShownText) {
	const { colors } = useTheme();
	const { t, comment, u, role, isHeader } = useInRow((item, room, row) => ({
		t: item.t,
		comment: item.comment,
		u: item.u,
		role: item.role,
		isHeader: startsGroup(item, room, row)
	}));
	// The sentence is cut to length before withoutAuthor sees it, so the limit counts the author's
	// name too.
	const text = beginningOf(getInfoMessage({ type: t, role, msg: messageText, author: u, comment }), LONGEST_TITLE);
	const style = [styles.textInfo, { color: colors.fontSecondaryInfo }];
	// Types without an author's name in their sentence are done here. For the others, the first
	// row of a group puts the pressable User before the sentence, while later rows draw no User
	// and pass the sentence through withoutAuthor.
	if (!messageHaveAuthorName(t)) return <Text style={style}>{text}</Text>;
	return (
		<Text style={style}>
			{isHeader && (
				<>
					<User />{' '}
				</>
			)}
			{isHeader ? text : withoutAuthor(text)}
		</Text>
	);
}

function IgnoredContent({ messageText }: ShownText) {
	return (
		<Notice
			messageText={messageText}
			text={i18n.t('Message_Ignored')}
			testID={`message-ignored-${messageText ?? ''}`}
		/>
	);
}

function EncryptedContent({ messageText }: ShownText) {
	return <Notice messageText={messageText} text={i18n.t('Encrypted_message')} testID='message-encrypted' />;
}

interface NoticeProps extends Pick<ShownText, 'messageText'> {
	text: string;
	testID: string;
}

/**
 * What is seen is `text`; messageText only goes on to the wrapper for its testID.
 */
function Notice({ text, messageText, testID }: NoticeProps) {
	const { colors } = useTheme();
	return (
		<ContentWrapper messageText={messageText}>
			<Text style={[styles.textInfo, { color: colors.fontSecondaryInfo }]} testID={testID}>
				{text}
			</Text>
		</ContentWrapper>
	);
}

/** A reply of a thread takes one line in the room. */
function PreviewContent({ messageText }: ShownText) {
	// Only the first attachment counts: a reply with three pictures and no text is summed up by
	// the first. The empty list keeps the destructuring from failing when there are none.
	const [attachment] = useAttachments() ?? [];
	const { autoTranslateLanguage } = useAutoTranslate();
	// The attachment is asked only when the message has no text of its own; if it yields nothing
	// either, the line is left out.
	const text = messageText || (attachment && getPreviewMessageFromAttachment(attachment, autoTranslateLanguage));
	if (!text) return null;
	return (
		<ContentWrapper messageText={messageText}>
			<MarkdownPreview msg={text} testID={`message-preview-${text}`} />
		</ContentWrapper>
	);
}

function MarkdownContent({ messageText, isTranslated }: ShownText) {
	const { md, mentions, channels, useRealName } = useInRow((item, room) => ({
		// The workspace has parsed the encrypted text.
		md: item.t === E2E_MESSAGE_TYPE ? undefined : item.md,
		mentions: item.mentions,
		channels: item.channels,
		useRealName: room.useRealName
	}));
	const username = useMessageUser()?.username;
	const navToRoomInfo = useNavToRoomInfo();
	const onLinkPress = useOnLinkPress();
	return (
		<ContentWrapper messageText={messageText}>
			<Markdown
				msg={messageText}
				md={md}
				isTranslated={isTranslated}
				username={username}
				mentions={mentions}
				channels={channels}
				useRealName={useRealName}
				navToRoomInfo={navToRoomInfo}
				onLinkPress={onLinkPress}
			/>
		</ContentWrapper>
	);
}

interface ContentWrapperProps extends Pick<ShownText, 'messageText'> {
	children: ReactNode;
}

/** Dims a message on its way. Of one that couldn't be sent its author has to read what to send again. */
function ContentWrapper({ messageText, children }: ContentWrapperProps) {
	// The hook is called inside the JSX, yet it runs at every render because nothing returns
	// before it. An early return above it would break the order of hooks. When it gives false, the
	// style is simply ignored.
	return (
		<Box style={useMessageField(isOnItsWay) && styles.temp} testID={`message-content-${messageText ?? ''}`}>
			{children}
		</Box>
	);
}
