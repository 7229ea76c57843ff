/** What a device does with its sound during a call: other apps fall silent, and a voice comes to the ear. */
import CallKeep from 'react-native-callkeep';
import InCallManager from 'react-native-incall-manager';

/** Whether the user can choose between the ear and the loudspeaker. */
export const hasSpeakerSwitch: boolean = true;

let isOn = false;

/** Whoever changes how the device plays sounds now would put the voice on the loudspeaker. */
export const isCallAudioOn = (): boolean => isOn;

export function startCallAudio(): void {
	isOn = true;
	InCallManager.start({ media: 'audio' });
}

export function stopCallAudio(): void {
	isOn = false;
	InCallManager.stop();
}

/** Without the loudspeaker a headset comes first again. */
export function setSpeaker(on: boolean, callId: string): void {
	// The library takes "false" for the ear, headset or not.
	InCallManager.setForceSpeakerphoneOn((on || undefined) as boolean);
	// Where a call has rung, the system decides. It passes over calls that haven't, and over what isn't connected.
	for (const route of on ? ['Speaker'] : ['Phone', 'Bluetooth']) {
		CallKeep.setAudioRoute(callId, route).catch(() => {});
	}
}
