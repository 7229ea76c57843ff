/** What a message has attached: quotes stand above its text, everything else below. */
import type { Attachment } from '@/database/models/values';

export const hasOwnMedia = ({ image_url, audio_url, video_url }: Attachment): boolean =>
	!!(image_url || audio_url || video_url);

/** Media, buttons, and whatever holds attachments of its own. */
export const isContentAttachment = (attachment?: Attachment): attachment is Attachment =>
	!!attachment &&
	(hasOwnMedia(attachment) || !!attachment.collapsed || hasButtons(attachment) || !!attachment.attachments?.length);

/** A quoted message, a card, or a file that the app can't show. Media with a text or a colour are a card as well. */
export function isQuoteAttachment(attachment?: Attachment): attachment is Attachment {
	if (!attachment || attachment.collapsed || attachment.attachments?.length || hasButtons(attachment)) return false;
	return !hasOwnMedia(attachment) || !!(attachment.color || attachment.text);
}

/** Links may repeat within a message, so the position belongs to each key. */
export const getAttachmentKey = (attachment: Attachment, kind: string, index: number): string =>
	`${attachment.title_link || attachment.message_link || kind}-${index}`;

const hasButtons = ({ actions }: Attachment) => Array.isArray(actions) && actions.length > 0;
