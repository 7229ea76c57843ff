import { createContext, type ReactNode, useContext, useEffect, useMemo, useRef } from 'react';
import { loadTone, type Tone } from '@/platform/sound/tones';

/** The recordings, which sound as the far end hears them. */
const TONES = {
	'0': require('../Ringer/dtmf/digit-0.wav'),
	'1': require('../Ringer/dtmf/digit-1.wav'),
	'2': require('../Ringer/dtmf/digit-2.wav'),
	'3': require('../Ringer/dtmf/digit-3.wav'),
	'4': require('../Ringer/dtmf/digit-4.wav'),
	'5': require('../Ringer/dtmf/digit-5.wav'),
	'6': require('../Ringer/dtmf/digit-6.wav'),
	'7': require('../Ringer/dtmf/digit-7.wav'),
	'8': require('../Ringer/dtmf/digit-8.wav'),
	'9': require('../Ringer/dtmf/digit-9.wav'),
	'*': require('../Ringer/dtmf/digit-star.wav'),
	'#': require('../Ringer/dtmf/digit-pound.wav')
} as const;

export type DialpadKey = keyof typeof TONES;

interface DialpadAudio {
	/** From its start, also when it still sounds. */
	playTone(key: DialpadKey): void;
}

const DialpadContext = createContext<DialpadAudio>({ playTone() {} });

export const useDialpadAudio = (): DialpadAudio => useContext(DialpadContext);

/**
 * Holds the tones ready while the keys are shown. Where they are heard is left as it is: it is the call's, and the device
 * would put the voice on the loudspeaker.
 */
export function DialpadProvider({ children }: { children: ReactNode }) {
	const tones = useRef(new Map<string, Tone>());
	useEffect(() => {
		const loaded = tones.current;
		for (const [key, file] of Object.entries(TONES)) loaded.set(key, loadTone(file));
		return () => {
			for (const tone of loaded.values()) tone.release();
			loaded.clear();
		};
	}, []);
	const audio = useMemo(() => ({ playTone: (key: DialpadKey) => tones.current.get(key)?.play() }), []);
	return <DialpadContext value={audio}>{children}</DialpadContext>;
}
