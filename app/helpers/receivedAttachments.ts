import type { Attachment } from '@/database/models/values';
import { dateLib } from '@/i18n/dateLib';
import { getFilenameFromUri } from './fileNames';

/** With all that stand within others. Nobody reads more of them, and each is drawn in one go. */
const MOST_ATTACHMENTS = 100;

/** The attachments of a message from outside, as the database holds them and the screens read them. */
export function normalizeAttachments(attachments?: readonly Attachment[] | null): Attachment[] {
	let left = MOST_ATTACHMENTS;
	const normalize = (some?: readonly Attachment[] | null): Attachment[] =>
		(some ?? []).slice(0, left).flatMap(attachment => {
			if (left <= 0) return [];
			left -= 1;
			return {
				...asFileIfDrawing(withoutLocalFiles(attachment)),
				fields: attachment.fields ?? [],
				...(attachment.ts && { ts: dateLib(attachment.ts).toDate() }),
				attachments: normalize(attachment.attachments)
			};
		});
	return normalize(attachments);
}

const LINKS = ['title_link', 'image_url', 'audio_url', 'video_url', 'thumb_url'] as const;

/** Such a link stands for a copy that this device has made, so no sender may bring one along. */
function withoutLocalFiles(attachment: Attachment): Attachment {
	const forged = LINKS.filter(name => /^\s*file:/i.test(attachment[name] ?? ''));
	return forged.length ? { ...attachment, ...Object.fromEntries(forged.map(name => [name, undefined])) } : attachment;
}

/** A drawing (SVG) is never shown: a few of its letters can keep whoever draws it busy for good. It is there to be saved. */
function asFileIfDrawing(attachment: Attachment): Attachment {
	const { image_url, image_type, title, title_link } = attachment;
	if (!image_url || !isDrawing(image_type, image_url)) return attachment;
	const { image_url: _, ...file } = attachment;
	return { ...file, type: 'file', title: title || getFilenameFromUri(image_url), title_link: title_link || image_url };
}

export const isDrawing = (type: string | undefined, address = ''): boolean =>
	/^image\/svg/i.test(type ?? '') || /\.svgz?(?:$|[?#])/i.test(address);
