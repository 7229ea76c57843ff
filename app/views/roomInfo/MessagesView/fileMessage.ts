/** A file of the room's list, in the form in which messages show theirs. */
import type { MessageItem } from '@/containers/message/messageItem';
import type { Attachment } from '@/database/models/values';
import { isDrawing } from '@/helpers/receivedAttachments';
import type { RoomFile } from '@/server/calls/messages';

export interface FileMessage extends MessageItem {
	readonly _id: string;
	readonly file: RoomFile;
}

export function toFileMessage(file: RoomFile): FileMessage {
	const { _id, name, description, user, ts, uploadedAt } = file;
	const attachment = { title: name, description, ...file, ...mediaFields(file) } as Attachment;
	return { _id, id: _id, u: user, ts: ts ?? uploadedAt, attachments: [attachment], file };
}

/** By which a message's attachment tells what kind of file it is. */
export function mediaFields({ type = '', url }: Pick<RoomFile, 'type' | 'url'>): Partial<Attachment> {
	if (type.includes('image') && !isDrawing(type)) return { image_url: url, image_type: type };
	if (type.includes('audio')) return { audio_url: url, audio_type: type };
	if (type.includes('video')) return { video_url: url, video_type: type };
	return { title_link: url, type: 'file' };
}
