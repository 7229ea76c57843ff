/** The names of files that other people, servers and apps have sent: as the user reads them, and as the device stores them. */
import mime from 'mime';
import { sanitizeLikeString } from '@/database/nameSearch';

export type MediaType = 'image' | 'audio' | 'video';

const DEFAULT_EXTENSIONS: Readonly<Record<MediaType, string>> = { audio: 'mp3', image: 'jpg', video: 'mp4' };

const USUAL_EXTENSIONS: Readonly<Record<string, string>> = {
	'audio/mpeg': 'mp3',
	'audio/aac': 'aac',
	'video/quicktime': 'mov'
};

/** In characters. A file system takes 255 bytes, and a letter may need four. */
const LONGEST_STORED_NAME = 60;

interface NamedMedia {
	readonly title?: string;
	/** Without its query. */
	readonly url: string;
	readonly type: MediaType;
	readonly mimeType?: string;
}

/** The name that a medium has, or should have, with the extension that belongs to its type. */
export function getFilename({ title, url, type, mimeType }: NamedMedia): string {
	const extension = getExtension(type, mimeType, url);
	const fromTitle = title && withExtension(shownFileName(title), extension, mimeType);
	if (fromTitle) return fromTitle;
	const name = getFilenameFromUri(url) ?? 'file';
	return withExtension(name, extension, mimeType) ?? `${name}.${extension}`;
}

/** Nothing for a name that tells no type by itself. */
function withExtension(name: string, extension: string, mimeType?: string): string | undefined {
	const ownType = mime.getType(name);
	if (!ownType) return undefined;
	return ownType === mimeType ? name : `${name.replace(/\.\w+$/, '')}.${extension}`;
}

function getExtension(type: MediaType, mimeType: string | undefined, url: string): string {
	const end = url.slice(url.lastIndexOf('.') + 1);
	if (end === 'gif') return end;
	if (!mimeType) return DEFAULT_EXTENSIONS[type];
	if (end === 'm4a') return end;
	return USUAL_EXTENSIONS[mimeType] ?? mime.getExtension(mimeType) ?? DEFAULT_EXTENSIONS[type];
}

/** One segment of a path, whatever the name holds. */
export function sanitizeFileName(name: string): string {
	const dot = name.lastIndexOf('.');
	const clean = (part: string) => [...sanitizeLikeString(part)].slice(0, LONGEST_STORED_NAME).join('');
	const base = clean(dot < 0 ? name : name.slice(0, dot));
	if (dot < 0) return base || '_';
	return `${base || '_'}.${clean(name.slice(dot + 1))}`;
}

const ESCAPE = /%[\da-f]{2}/i;
const ESCAPE_BEYOND_ASCII = /%[89a-f][\da-f]/i;

/** They turn the order of the letters round: a program could look like a picture. */
const TURNS = /[\u202a-\u202e\u2066-\u2069]/g;

/** As people read it. */
export const shownFileName = (name: string): string => decodePercentEncoded(name).replace(TURNS, '');

/** Some servers and apps send names as they stand in addresses. A name that only looks like one stays as it is. */
function decodePercentEncoded(name: string): string {
	if (!ESCAPE.test(name)) return name;
	const decoded = decodeOrNothing(name);
	if (!decoded || decoded === name) return name;
	if (!ESCAPE_BEYOND_ASCII.test(name) && encodeURIComponent(decoded) !== name) return name;
	const clean = decoded
		.replace(/[/\\]/g, '_')
		// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what has to go.
		.replace(/[\u0000-\u001f\u007f]/g, '')
		.trim();
	return ['', '.', '..'].includes(clean) ? name : clean;
}

export function getFilenameFromUri(uri: string | null | undefined): string | undefined {
	const name = uri
		?.replace(/[?#].*/s, '')
		.split('/')
		.pop();
	return name ? (decodeOrNothing(name) ?? name) : undefined;
}

export function decodeOrNothing(text: string): string | undefined {
	try {
		return decodeURIComponent(text);
	} catch {
		return undefined;
	}
}
