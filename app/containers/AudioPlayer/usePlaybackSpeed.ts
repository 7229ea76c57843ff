import { useUserPreferences } from '@/database/useUserPreferences';

const AUDIO_PLAYBACK_SPEED = 'audioPlaybackSpeed';

const AVAILABLE_SPEEDS = [0.5, 1, 1.5, 2];

/** One speed for all players, and how to go on to the next. */
export function usePlaybackSpeed(): [speed: number, goOn: () => void] {
	const [speed, setSpeed] = useUserPreferences(AUDIO_PLAYBACK_SPEED, 1);
	const next = AVAILABLE_SPEEDS[AVAILABLE_SPEEDS.indexOf(speed) + 1] ?? AVAILABLE_SPEEDS[0];
	return [speed, () => setSpeed(next)];
}
