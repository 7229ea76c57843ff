/*
 * Keeps the attachments that hold media, buttons or further attachments, and picks a component for
 * each. The list comes from the props or, without them, from the message in the row. A card with
 * attachments of its own draws Quote and Attachments again over the nested list, so deeper levels
 * are reached by recursion and each gets its list from the card above it.
 */
import { StyleSheet, View } from 'react-native';
import { useShowAttachment } from '@/containers/room/roomStore';
import type { Attachment } from '@/database/models/values';
import { getMessageFromAttachment } from '@/helpers/messageText';
import { getAttachmentKey, isContentAttachment } from '../attachmentKinds';
import { useAttachments, useInRow } from '../messageStore';
import { useTranslateLanguage } from '../useMessageText';
import { AttachedActions } from './cards/AttachedActions';
import { CollapsibleQuote } from './cards/CollapsibleQuote';
import { Reply } from './cards/Reply';
import { ImageContainer } from './image';
import { MessageAudio } from './MessageAudio';
import { Quote } from './Quote';
import { Video } from './Video';

interface AttachmentsProps {
	/** The message's own when absent. */
	attachments?: readonly Attachment[];
}

/** Below the text of a message: its media, and the cards that hold more than a text. */
export function Attachments({ attachments }: AttachmentsProps) {
	const own = useAttachments();
	const shown = (attachments ?? own)?.filter(isContentAttachment);
	return shown?.length ? <Column attachments={shown} /> : null;
}

function Column({ attachments }: Required<AttachmentsProps>) {
	const language = useTranslateLanguage();
	return (
		<View style={styles.column}>
			{attachments.map((attachment, index) => (
				<Content
					key={keyOf(attachment, index)}
					attachment={attachment}
					text={getMessageFromAttachment(attachment, language)}
				/>
			))}
		</View>
	);
}

/** The link of a medium changes when it has been downloaded, and it must not begin anew then. */
function keyOf(attachment: Attachment, index: number): string {
	// The index tells repeated links apart: "a.png" attached twice gives "a.png-0" and "a.png-1".
	// The media are tried in the same order as in Content.
	const address = attachment.image_url || attachment.audio_url || attachment.video_url;
	return address ? `${address}-${index}` : getAttachmentKey(attachment, 'content', index);
}

interface ContentProps {
	attachment: Attachment;
	text?: string;
}

/**
 * The first match wins, so an image that also has buttons is drawn as an image and its buttons are
 * left out.
 */
function Content({ attachment, text }: ContentProps) {
	const author = useInRow(({ u }) => u);
	const showAttachment = useShowAttachment();
	if (attachment.image_url) {
		return (
			<ImageContainer
				file={attachment}
				showAttachment={showAttachment}
				author={author}
				msg={text}
				imagePreview={attachment.image_preview}
				imageType={attachment.image_type}
			/>
		);
	}
	if (attachment.audio_url) return <MessageAudio file={attachment} author={author} msg={text} />;
	if (attachment.video_url) {
		return <Video file={attachment} showAttachment={showAttachment} author={author} msg={text} />;
	}
	if (attachment.actions?.length) return <AttachedActions attachment={attachment} />;
	// Compared with undefined on purpose of the type: a card whose collapsed is false is a
	// CollapsibleQuote too, and only one without the field goes on to Reply.
	if (attachment.collapsed !== undefined) return <CollapsibleQuote attachment={attachment} />;
	// The empty default matters to the recursion: given undefined, Attachments would fall back to
	// the message's own list, which can hold this very card, and nest without end.
	const { attachments: nested = [] } = attachment;
	return (
		<Reply attachment={attachment} msg={text}>
			<Quote attachments={nested} />
			<Attachments attachments={nested} />
		</Reply>
	);
}

const styles = StyleSheet.create({ column: { gap: 4 } });
