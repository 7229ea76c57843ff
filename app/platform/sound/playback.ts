import { type AudioStatus, createAudioPlayer } from 'expo-audio';
import { deleteFile } from '../files/files';
import { AUDIO_MODE, setAudioMode } from './audioModes';
import { makeSeekableCopy } from './seekableCopy';
import type { Sound, SoundStatus } from './soundTypes';

/** In milliseconds. */
const UPDATE_INTERVAL = 250;

/** A sound that is loaded and silent. Rejects when the device can't play it. */
export async function openSound(uri: string, onStatus: (status: SoundStatus) => void): Promise<Sound> {
	// What can't be copied can still be heard.
	const copy = await makeSeekableCopy(uri).catch(() => null);
	const player = createAudioPlayer(copy ?? uri, { updateInterval: UPDATE_INTERVAL, keepAudioSessionActive: true });
	const remove = () => {
		player.remove();
		if (copy) void deleteFile(copy).catch(() => {});
	};
	try {
		await new Promise<void>((resolve, reject) => {
			const settle = ({ isLoaded, error }: AudioStatus) => {
				if (error) reject(new Error(error));
				else if (isLoaded) resolve();
			};
			player.addListener('playbackStatusUpdate', settle);
			settle(player.currentStatus);
		});
	} catch (error) {
		remove();
		throw error;
	} finally {
		player.removeAllListeners('playbackStatusUpdate');
	}
	player.shouldCorrectPitch = true;
	player.addListener('playbackStatusUpdate', status => {
		// At its end it would have nothing left to play.
		if (status.didJustFinish) rewind();
		onStatus(statusOf(status));
	});
	const seek = (positionMillis: number) => void player.seekTo(positionMillis / 1000).catch(() => {});
	function rewind(): void {
		player.pause();
		seek(0);
	}

	let isWanted = false;
	return {
		async play() {
			isWanted = true;
			await setAudioMode(AUDIO_MODE);
			if (isWanted) player.play();
		},
		pause() {
			isWanted = false;
			player.pause();
		},
		seek,
		setRate: rate => player.setPlaybackRate(rate),
		status: () => ({ ...statusOf(player.currentStatus), didJustFinish: false }),
		unload() {
			isWanted = false;
			player.pause();
			remove();
		}
	};
}

const statusOf = ({ playing, currentTime, duration, didJustFinish }: AudioStatus): SoundStatus => ({
	isPlaying: playing && !didJustFinish,
	positionMillis: Math.round(currentTime * 1000),
	durationMillis: Math.round(duration * 1000) || 0,
	didJustFinish
});
