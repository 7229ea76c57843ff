/** The files that people have sent, with their content. */

import { randomId } from './ids';
import type { Author, Message } from './messages';
import { smallPreview } from './pictures';

export interface StoredFile {
	_id: string;
	name: string;
	type: string;
	size: number;
	/** The room to which it was sent; its members may read it. */
	rid: string;
	u: Author;
	uploadedAt: Date;
	/** What the file holds, in words that only the room's members can read. */
	content?: unknown;
	data: Uint8Array;
	/** In pixels, of a picture. */
	width?: number;
	height?: number;
}

export class Files {
	private readonly byId = new Map<string, StoredFile>();

	find(id: string): StoredFile | undefined {
		return this.byId.get(id);
	}

	/** The latest first. */
	of(rid: string): StoredFile[] {
		return [...this.byId.values()]
			.filter(file => file.rid === rid)
			.sort((one, other) => Number(other.uploadedAt) - Number(one.uploadedAt));
	}

	add(
		file: Omit<StoredFile, '_id' | 'size' | 'uploadedAt'> & Partial<Pick<StoredFile, '_id' | 'uploadedAt'>>
	): StoredFile {
		const stored = { _id: randomId(), size: file.data.length, uploadedAt: new Date(), ...file };
		this.byId.set(stored._id, stored);
		return stored;
	}

	remove(id: string): void {
		this.byId.delete(id);
	}
}

export const addressOf = ({ _id, name }: StoredFile) => `/file-upload/${_id}/${encodeURIComponent(name)}`;

/** How a message shows the file. */
export function messageWith(
	file: StoredFile,
	description?: string
): Pick<Message, 'file' | 'files'> & Required<Pick<Message, 'attachments'>> {
	const { _id, name, type, size } = file;
	const url = addressOf(file);
	const common = { title: name, title_link: url, title_link_download: true, type: 'file', description };
	return {
		file: { _id, name, type },
		files: [{ _id, name, type, size }],
		attachments: [withMedia(common, file, url)]
	};
}

function withMedia(common: Record<string, unknown>, file: StoredFile, url: string): Record<string, unknown> {
	const { name, type, size, data, width, height } = file;
	const [kind] = type.split('/');
	if (kind === 'image') {
		return {
			...common,
			image_url: url,
			image_type: type,
			image_size: size,
			...(width && height && { image_dimensions: { width, height } }),
			// Made for the first who reads the message: few workspaces of a test ever show their pictures.
			get image_preview() {
				return smallPreview(type, data);
			}
		};
	}
	if (kind === 'audio') return { ...common, audio_url: url, audio_type: type, audio_size: size };
	if (kind === 'video') return { ...common, video_url: url, video_type: type, video_size: size };
	return { ...common, size, format: name.split('.').at(-1)?.toUpperCase() };
}
