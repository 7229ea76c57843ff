import { openLocalSource } from '../files/localSource.web';
import type { Sound, SoundStatus } from './soundTypes';

/**
 * A browser allows a page only some dozens of media elements with content, and a room may show hundreds of sounds. So
 * each has one for the moment in which its length is read, and while it plays.
 */
export async function openSound(uri: string, onStatus: (status: SoundStatus) => void): Promise<Sound> {
	const first = await openElement(uri);
	let durationMillis = millis(first.audio.duration);
	first.close();

	let element: Element | undefined;
	let positionMillis = 0;
	let rate = 1;
	/** Counts the presses, so that a start that has been overtaken comes to nothing. */
	let turn = 0;

	const status = (didJustFinish = false): SoundStatus => ({
		isPlaying: !!element && !element.audio.paused,
		positionMillis: element ? millis(element.audio.currentTime) : positionMillis,
		durationMillis,
		didJustFinish
	});

	function release(): void {
		if (!element) return;
		positionMillis = millis(element.audio.currentTime);
		element.close();
		element = undefined;
	}

	function pause(): void {
		turn += 1;
		if (!element) return;
		release();
		onStatus(status());
	}

	function listen({ audio }: Element): void {
		const tell = () => element?.audio === audio && onStatus(status());
		audio.ontimeupdate = tell;
		audio.onplay = tell;
		// The browser pauses by itself too, as when the headphones are pulled out.
		audio.onpause = () => element?.audio === audio && !audio.ended && pause();
		audio.ondurationchange = () => {
			durationMillis = millis(audio.duration) || durationMillis;
		};
		audio.onended = () => {
			if (element?.audio !== audio) return;
			release();
			positionMillis = 0;
			onStatus(status(true));
		};
	}

	return {
		async play() {
			turn += 1;
			const own = turn;
			const opened = await openElement(uri);
			if (own !== turn) {
				opened.close();
				return;
			}
			release();
			element = opened;
			opened.audio.currentTime = positionMillis / 1000;
			opened.audio.playbackRate = rate;
			listen(opened);
			try {
				await opened.audio.play();
			} catch (error) {
				if (own !== turn) return;
				pause();
				throw error;
			}
		},
		pause,
		seek(to) {
			positionMillis = to;
			if (element) element.audio.currentTime = to / 1000;
			onStatus(status());
		},
		setRate(to) {
			rate = to;
			if (element) element.audio.playbackRate = to;
		},
		status,
		unload() {
			turn += 1;
			release();
		}
	};
}

interface Element {
	readonly audio: HTMLAudioElement;
	close(): void;
}

/** Resolves once the length is known. */
async function openElement(uri: string): Promise<Element> {
	const source = await openLocalSource(uri);
	const audio = new Audio();
	const close = () => {
		for (const event of ['ontimeupdate', 'onplay', 'onpause', 'ondurationchange', 'onended'] as const) {
			audio[event] = null;
		}
		audio.pause();
		// Only then does the browser let go of the content.
		audio.removeAttribute('src');
		audio.load();
		source.close();
	};
	try {
		await new Promise<void>((resolve, reject) => {
			audio.onloadedmetadata = () => resolve();
			audio.onerror = () => reject(new Error('The sound can’t be played', { cause: audio.error }));
			audio.preload = 'metadata';
			audio.src = source.address;
		});
	} catch (error) {
		close();
		throw error;
	} finally {
		audio.onerror = null;
		audio.onloadedmetadata = null;
	}
	return { audio, close };
}

/** A live stream, and what some recorders write, has no end. */
const millis = (seconds: number): number => (Number.isFinite(seconds) ? Math.round(seconds * 1000) : 0);
