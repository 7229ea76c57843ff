/** What other apps share with this one. It comes as a link to the app, like all that is opened from outside. */
import { pathSegment, withoutHalves } from './files/pathSegment';
import { fetchShared, sharedFolder } from './files/sharedFolder';
import { findNativeModule } from './nativeModule';

interface SharedContent {
	readonly text?: string | null;
	/** Without an address for a file that may not be read. */
	readonly files: readonly { readonly uri?: string | null; readonly name: string }[];
}

/** Our own module in `modules/shared-content`. */
interface SharedContentModule {
	/** Hands it over once. */
	take(): Promise<SharedContent | null>;
	addListener(event: 'onShared', listener: () => void): { remove(): void };
}

const nativeModule = findNativeModule<SharedContentModule>('SharedContent');

/** Null when the app was opened for something else. The files are still on their way then. */
export async function takeSharedContent(): Promise<string | null> {
	const content = await nativeModule?.take().catch(() => null);
	if (!content) return null;
	const files = content.files.map(copyHere);
	const parts = [content.text && `text=${encodeURIComponent(withoutHalves(content.text))}`];
	if (files.length) parts.push(`mediaUris=${encodeURIComponent(files.join())}`);
	return `sorvel://shareextension?${parts.filter(Boolean).join('&')}`;
}

export function onSharedContent(listener: () => void): () => void {
	const subscription = nativeModule?.addListener('onShared', listener);
	return () => subscription?.remove();
}

/**
 * The other app lets this one read its file for a while only. One that can't be read keeps its address here, where nothing
 * stands: the user is told of it by its name.
 */
function copyHere({ uri, name }: SharedContent['files'][number], index: number): string {
	const place = `${sharedFolder}${Date.now()}-${index}/${pathSegment(shortened(withoutHalves(name)))}`;
	if (uri) fetchShared(uri, place);
	return place;
}

/** In bytes; devices take no longer names. */
const LONGEST_NAME = 255;

/** The ending stays. */
function shortened(name: string): string {
	const [ending = ''] = /\.[^.]{1,20}$/.exec(name) ?? [];
	const letters = [...name.slice(0, name.length - ending.length)].slice(0, LONGEST_NAME);
	while (letters.length && bytesOf(letters.join('') + ending) > LONGEST_NAME) letters.pop();
	return letters.join('') + ending;
}

const bytesOf = (text: string): number => encodeURIComponent(text).replace(/%../g, '.').length;
