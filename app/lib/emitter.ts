import { TypedEmitter } from './TypedEmitter';

/** Small signals between components: the navigator is ready, a download has finished, an audio has the focus. */
interface Signals {
	navigationReady: [];
	/** What has kept the layout as it was is over. */
	layoutReleased: [];
	sheetOpened: [];
	sheetClosed: [];
	/** The key of the audio that plays now, or "" when one has run to its end. */
	audioFocused: [key: string];
	addMarkdown: [{ style: 'bold' | 'italic' | 'strike' | 'code' | 'code-block' }];
	toolbarMention: [];
	/** Followed by the address of the download; carries the local file's URI. */
	[download: `downloadMedia${string}`]: [uri: string];
}

export const emitter = new TypedEmitter<Signals>();
