/** What other apps share with this one. It comes as a link to the app, like all that is opened from outside. */
import { copyFile } from './files/files';
import { pathSegment } from './files/pathSegment';
import { sharedFolder } from './files/sharedFolder';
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

/** Null when the app was opened for something else. */
export async function takeSharedContent(): Promise<string | null> {
	const content = await nativeModule?.take().catch(() => null);
	if (!content) return null;
	const files = await Promise.all(content.files.map(copyHere));
	const parts = [content.text && `text=${encodeURIComponent(content.text)}`];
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
async function copyHere({ uri, name }: SharedContent['files'][number], index: number): Promise<string> {
	const place = `${sharedFolder}${Date.now()}-${index}/${pathSegment(name)}`;
	if (uri) await copyFile(uri, place).catch(() => {});
	return place;
}
