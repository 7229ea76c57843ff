export interface ToneOptions {
	readonly isLooping?: boolean;
	/** Called once, however it ends. */
	readonly onEnd?: () => void;
}

/** A sound that is kept ready, to be played again and again. */
export interface Tone {
	/** From its start. */
	play(): void;
	release(): void;
}
