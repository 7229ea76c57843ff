import { type AudioPlayer, type AudioSource, type AudioStatus, createAudioPlayer } from 'expo-audio';

/** In milliseconds. */
const UPDATE_INTERVAL = 250;

interface OpenPlayer {
	readonly player: AudioPlayer;
	/** Nothing may touch the player after that. */
	close(): void;
}

/** The system gives an app some forty players in all, so whoever opens one has to close it. */
export function openPlayer(source: AudioSource, onStatus: (status: AudioStatus) => void = () => {}): OpenPlayer {
	const player = createAudioPlayer(source, { updateInterval: UPDATE_INTERVAL, keepAudioSessionActive: true });
	player.addListener('playbackStatusUpdate', onStatus);
	let isOpen = true;
	return {
		player,
		close() {
			if (!isOpen) return;
			isOpen = false;
			player.removeAllListeners('playbackStatusUpdate');
			// Other apps may sound again.
			player.pause();
			player.remove();
			player.release();
		}
	};
}
