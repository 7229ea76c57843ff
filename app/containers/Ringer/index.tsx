import { useEffect, useRef } from 'react';
import { startRingback, startRinging } from '@/platform/calls/ringing';

export enum ERingerSounds {
	/** The one who is called hasn't answered yet. */
	DIALTONE = 'dialtone',
	/** Somebody calls. */
	RINGTONE = 'ringtone'
}

const tones = { [ERingerSounds.DIALTONE]: startRingback, [ERingerSounds.RINGTONE]: startRinging };

/** Sounds as long as it is there, with the tone that it came with. */
export function Ringer({ ringer }: { ringer: ERingerSounds }) {
	const { current: start } = useRef(tones[ringer]);
	useEffect(() => start(), [start]);
	return null;
}
