import type { AudioStatus } from 'expo-audio';
import { deleteFile } from '../files/files';
import { AUDIO_MODE, setAudioMode } from './audioModes';
import { openPlayer } from './player';
import { makeSeekableCopy } from './seekableCopy';
import type { Sound, SoundStatus } from './soundTypes';

/**
 * A sound that is silent at first. Rejects when the device can't play it. A room may show hundreds of sounds, so each has a
 * player only for the moment in which its length is read, and while it plays.
 */
export async function openSound(uri: string, onStatus: (status: SoundStatus) => void): Promise<Sound> {
	// What can't be copied can still be heard.
	const copy = await makeSeekableCopy(uri).catch(() => null);
	const source = copy ?? uri;
	const removeCopy = () => {
		if (copy) void deleteFile(copy).catch(() => {});
	};
	let durationMillis = await readDuration(source).catch(error => {
		removeCopy();
		throw error;
	});

	let current: ReturnType<typeof openPlayer> | undefined;
	let positionMillis = 0;
	let rate = 1;
	/** Counts the presses, so that a start that has been overtaken comes to nothing. */
	let turn = 0;

	const status = (didJustFinish = false): SoundStatus => ({
		isPlaying: current?.player.playing ?? false,
		positionMillis: current ? millis(current.player.currentTime) : positionMillis,
		durationMillis,
		didJustFinish
	});

	function release(position: number): void {
		positionMillis = position;
		current?.close();
		current = undefined;
	}

	function follow({ playing, currentTime, duration, didJustFinish, error }: AudioStatus): void {
		durationMillis = millis(duration) || durationMillis;
		// At its end it would have nothing left to play.
		if (didJustFinish || error) release(didJustFinish ? 0 : millis(currentTime));
		onStatus({
			isPlaying: playing && !!current,
			positionMillis: current ? millis(currentTime) : positionMillis,
			durationMillis,
			didJustFinish
		});
	}

	return {
		async play() {
			turn += 1;
			const own = turn;
			await setAudioMode(AUDIO_MODE);
			if (own !== turn) return;
			if (!current) {
				current = openPlayer(source, follow);
				const { player } = current;
				player.shouldCorrectPitch = true;
				player.setPlaybackRate(rate);
				if (positionMillis) await player.seekTo(positionMillis / 1000).catch(() => {});
				if (own !== turn) return;
			}
			current.player.play();
		},
		pause() {
			turn += 1;
			if (!current) return;
			release(millis(current.player.currentTime));
			onStatus(status());
		},
		seek(to) {
			positionMillis = to;
			if (current) current.player.seekTo(to / 1000).catch(() => {});
			else onStatus(status());
		},
		setRate(to) {
			rate = to;
			current?.player.setPlaybackRate(to);
		},
		status,
		unload() {
			turn += 1;
			release(0);
			removeCopy();
		}
	};
}

async function readDuration(source: string): Promise<number> {
	let settle = (_: AudioStatus) => {};
	const { player, close } = openPlayer(source, status => settle(status));
	try {
		return await new Promise<number>((resolve, reject) => {
			settle = ({ isLoaded, duration, error }) => {
				if (error) reject(new Error(error));
				else if (isLoaded) resolve(millis(duration));
			};
			settle(player.currentStatus);
		});
	} finally {
		close();
	}
}

const millis = (seconds: number): number => Math.round(seconds * 1000) || 0;
