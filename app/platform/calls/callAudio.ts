/** What a device does with its sound during a call: other apps fall silent, and a voice comes to the ear. */
import InCallManager from 'react-native-incall-manager';

/** Whether the user can choose between the ear and the loudspeaker. */
export const hasSpeakerSwitch: boolean = true;

export function startCallAudio(): void {
	InCallManager.start({ media: 'audio' });
}

export function stopCallAudio(): void {
	InCallManager.stop();
}

export function setSpeaker(on: boolean): void {
	InCallManager.setForceSpeakerphoneOn(on);
}
