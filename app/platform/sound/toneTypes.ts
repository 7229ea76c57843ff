export interface ToneOptions {
	readonly isLooping?: boolean;
	/** Called once, however it ends. */
	readonly onEnd?: () => void;
}
