import { TypedEmitter } from './TypedEmitter';

/**
 * Small signals between components: the navigator is ready, an audio has the focus. Whatever is new belongs to
 * `EventEmitter`, where each feature declares its own.
 */
interface Signals {
	navigationReady: [];
	/** The key of the audio that plays now, or "" when one has run to its end. */
	audioFocused: [key: string];
	addMarkdown: [{ style: 'bold' | 'italic' | 'strike' | 'code' | 'code-block' }];
	toolbarMention: [];
}

export const emitter = new TypedEmitter<Signals>();
