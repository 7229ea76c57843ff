import { useEffect, useRef } from 'react';
import { startRinging } from '@/platform/calls/ringing';
import { startTone } from '@/platform/sound/tones';
import { audioManager } from '@/services/media/audioManager';

export enum ERingerSounds {
	/** The one who is called hasn't answered yet. */
	DIALTONE = 'dialtone',
	/** Somebody calls. */
	RINGTONE = 'ringtone'
}

const tones = {
	// The device's own would sound in the earpiece, and whoever is about to be seen holds the phone before them.
	[ERingerSounds.DIALTONE]: () => startTone(require('../../static/sounds/ringback.wav'), { isLooping: true }),
	[ERingerSounds.RINGTONE]: startRinging
};

/** Sounds as long as it is there, with the tone that it came with. */
export function Ringer({ ringer }: { ringer: ERingerSounds }) {
	const { current: start } = useRef(tones[ringer]);
	useEffect(() => {
		// Nobody would hear who calls through a voice message.
		audioManager.pauseAudio();
		return start();
	}, [start]);
	return null;
}
