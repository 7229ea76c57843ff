import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Markdown, MarkdownPreview } from '@/containers/markdown';
import { useAutoTranslate, useIsThreadRoom, useMessageUser, useNavToRoomInfo } from '@/containers/room/roomStore';
import { getInfoMessage, getPreviewMessageFromAttachment, messageHaveAuthorName } from '@/helpers/messageText';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageGrouping } from '../grouping';
import {
	useAttachments,
	useInfoData,
	useIsEncrypted,
	useIsInfoMessage,
	useMarkdownData,
	useMessageAuthor,
	useMessageField,
	useMessageIgnored,
	useMessageStatus
} from '../messageStore';
import { useOnLinkPress } from '../presses';
import styles from '../styles';
import { useMessageText } from '../useMessageText';
import { User } from './User';

interface ContentProps {
	/** Whether the message speaks as the system; by itself its type decides. */
	isInfo?: boolean;
}

/** What a message says, or what stands in its place. */
export const Content = memo(({ isInfo }: ContentProps) => {
	const isInfoByType = useIsInfoMessage();
	const isIgnored = useMessageIgnored();
	const isEncrypted = useIsEncrypted();
	const isReply = useMessageField(({ tmid }) => !!tmid);
	const isThreadRoom = useIsThreadRoom();
	const text = useMessageText();

	if (isInfo ?? isInfoByType) return <InfoContent {...text} />;
	if (isIgnored) return <IgnoredContent {...text} />;
	if (isEncrypted) return <EncryptedContent {...text} />;
	if (isReply && !isThreadRoom) return <PreviewContent {...text} />;
	return text.messageText ? <MarkdownContent {...text} /> : null;
});
Content.displayName = 'Content';

type ShownText = ReturnType<typeof useMessageText>;

function InfoContent({ messageText }: ShownText) {
	const { colors } = useTheme();
	const { t, comment } = useInfoData();
	const { u, role } = useMessageAuthor();
	const isHeader = useMessageGrouping();
	const text = beginningOf(getInfoMessage({ type: t, role, msg: messageText, author: u, comment }), LONGEST_TITLE);
	const style = [styles.textInfo, { color: colors.fontSecondaryInfo }];
	if (!messageHaveAuthorName(t)) return <Text style={style}>{text}</Text>;
	return (
		<Text style={style}>
			{isHeader && (
				<>
					<User />{' '}
				</>
			)}
			{text}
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
	const [attachment] = useAttachments() ?? [];
	const { autoTranslateLanguage } = useAutoTranslate();
	const text = messageText || (attachment && getPreviewMessageFromAttachment(attachment, autoTranslateLanguage));
	if (!text) return null;
	return (
		<ContentWrapper messageText={messageText}>
			<MarkdownPreview msg={text} testID={`message-preview-${text}`} />
		</ContentWrapper>
	);
}

function MarkdownContent({ messageText, isTranslated }: ShownText) {
	const { md, mentions, channels, t } = useMarkdownData();
	const username = useMessageUser()?.username;
	const navToRoomInfo = useNavToRoomInfo();
	const useRealName = useSetting('UI_Use_Real_Name');
	const onLinkPress = useOnLinkPress();
	return (
		<ContentWrapper messageText={messageText}>
			<Markdown
				msg={messageText}
				// The workspace has parsed the encrypted text.
				md={t === E2E_MESSAGE_TYPE ? undefined : md}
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

/** Dims a message that has not reached the workspace yet. */
function ContentWrapper({ messageText, children }: ContentWrapperProps) {
	const { isTemp } = useMessageStatus();
	return (
		<View style={isTemp && styles.temp} testID={`message-content-${messageText ?? ''}`}>
			{children}
		</View>
	);
}
