export interface SoundStatus {
	readonly isPlaying: boolean;
	readonly positionMillis: number;
	/** 0 while nobody knows it. */
	readonly durationMillis: number;
	/** Told once, when the sound has run to its end by itself. */
	readonly didJustFinish: boolean;
}

export interface Sound {
	/** Goes on where it was paused. Rejects when the sound can't be played. */
	play(): Promise<void>;
	pause(): void;
	seek(positionMillis: number): void;
	/** The voices keep their pitch. */
	setRate(rate: number): void;
	status(): SoundStatus;
	/** Silences the sound and gives back all that it holds. */
	unload(): void;
}

export interface Recording {
	readonly uri: string;
	/** What the file truly is. */
	readonly type: string;
	readonly extension: string;
}

export interface Recorder {
	/** Switches the microphone off. */
	stop(): Promise<Recording>;
}

export interface RecorderOptions {
	/** Told a few times a second. */
	readonly onDuration: (millis: number) => void;
	/** Switches the microphone off and keeps nothing, also while the recorder is still starting. */
	readonly signal: AbortSignal;
}

/** Another app has the microphone at this moment. It may be free right after. */
export class RecorderNotCreated extends Error {}

/** "blocked": the user has refused for good, and can't be asked again. */
export type MicrophoneAccess = 'granted' | 'refused' | 'blocked';
