import type { Attachment } from '@/database/models/values';
import { dateLib } from '@/i18n/dateLib';

/** The attachments of a message from outside, as the database holds them and the screens read them. */
export const normalizeAttachments = (attachments?: readonly Attachment[] | null): Attachment[] =>
	(attachments ?? []).map(attachment => ({
		...withoutLocalFiles(attachment),
		fields: attachment.fields ?? [],
		...(attachment.ts && { ts: dateLib(attachment.ts).toDate() }),
		attachments: normalizeAttachments(attachment.attachments)
	}));

const LINKS = ['title_link', 'image_url', 'audio_url', 'video_url', 'thumb_url'] as const;

/** Such a link stands for a copy that this device has made, so no sender may bring one along. */
function withoutLocalFiles(attachment: Attachment): Attachment {
	const forged = LINKS.filter(name => /^\s*file:/i.test(attachment[name] ?? ''));
	return forged.length ? { ...attachment, ...Object.fromEntries(forged.map(name => [name, undefined])) } : attachment;
}
