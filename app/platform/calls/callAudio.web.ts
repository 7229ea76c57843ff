/** A page has no say in where its sound goes, unless a test brings a device that has. */
import { getTestDouble } from '../testDoubles';

interface CallAudio {
	startCallAudio(): void;
	stopCallAudio(): void;
	setSpeaker(on: boolean): void;
}

const device = () => getTestDouble<CallAudio>('callAudio');

export const hasSpeakerSwitch: boolean = false;
export const isCallAudioOn = (): boolean => false;

export const startCallAudio = (): void => device()?.startCallAudio?.();
export const stopCallAudio = (): void => device()?.stopCallAudio?.();
export const setSpeaker = (on: boolean, _callId: string): void => device()?.setSpeaker?.(on);
