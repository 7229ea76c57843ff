import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { emitter } from '@/lib/signals/emitter';
import type { SoundStatus } from '@/platform/sound/soundTypes';
import { whenIdle } from '@/platform/whenIdle';
import { type AudioSource, audioManager, getAudioKey } from '@/services/media/audioManager';
import { usePlaybackSpeed } from './usePlaybackSpeed';

/** The sound of one player. An empty address stands for none. */
export function useSound(source: AudioSource) {
	const key = source.uri && getAudioKey(source);
	const [speed] = usePlaybackSpeed();
	const [paused, setPaused] = useState(true);
	const [focused, setFocused] = useState(false);
	// In seconds. They change all the time while the sound plays, and only the seek bar follows them.
	const duration = useSharedValue(0);
	const currentTime = useSharedValue(0);

	const show = useCallback(
		({ isPlaying, durationMillis, positionMillis, didJustFinish }: SoundStatus) => {
			setPaused(!isPlaying);
			duration.value = durationMillis / 1000;
			currentTime.value = didJustFinish ? 0 : Math.min(positionMillis, durationMillis || positionMillis) / 1000;
		},
		[duration, currentTime]
	);

	const load = useEffectEvent(async () => {
		try {
			await audioManager.loadAudio(source);
			audioManager.setRateAsync(key, speed);
		} catch {
			// Not every device plays every format. The next press tries again.
		}
	});

	// Of several players that show the same message, the one in front hears of its sound.
	useFocusEffect(
		useCallback(() => {
			if (!key) return;
			let isInFront = true;
			audioManager.addAudioRendered(key);
			whenIdle(async () => {
				if (isInFront) await load();
				if (isInFront) audioManager.setOnPlaybackStatusUpdate(key, show);
			});
			return () => {
				isInFront = false;
				audioManager.removeAudioRendered(key);
			};
		}, [key, show])
	);

	useEffect(() => {
		audioManager.setRateAsync(key, speed);
	}, [key, speed]);

	useEffect(() => emitter.on('audioFocused', playing => setFocused(playing !== '' && playing === key)), [key]);

	async function toggle(): Promise<void> {
		if (!paused) {
			audioManager.pauseAudio();
			return;
		}
		try {
			await audioManager.loadAudio(source);
			// Nobody has asked yet when the sound couldn't be loaded before.
			audioManager.setOnPlaybackStatusUpdate(key, show);
			await audioManager.playAudio(key);
		} catch {
			// The player goes on showing that nothing plays.
		}
	}

	return {
		paused,
		focused,
		duration,
		currentTime,
		toggle,
		onChangeTime: (millis: number) => audioManager.setPositionAsync(key, millis)
	};
}
