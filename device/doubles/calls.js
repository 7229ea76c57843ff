/** What a phone knows of voice calls: its own list of them, where the sound goes, and the connections that carry it. */
const { NativeModules } = require('react-native');
const { provide } = require('./expoModules');
const { require: node } = global.__node;

/** That of the app's latest start. */
const tell = (event, body) => global.__rctDeviceEventEmitter.emit(event, body);
const { module, openMicrophones, heard } = require('./peerConnections')(node('werift'), tell);
NativeModules.WebRTCModule = module;
NativeModules.PermissionsAndroid = { checkPermission: async () => true, requestPermission: async () => 'granted' };

/** By the calls' ids. The system tells of what the user does on its call screen, on a headset or in a car. */
const known = new Map();
const calls = {
	known,
	openMicrophones,
	heard,
	taken: null,
	/** The sound of the device: a ringtone, the tone for the caller, a call. */
	sounds: new Set(),
	/** The calls that keep the microphone open while the app is out of sight. */
	kept: new Set(),
	answer: callUUID => tell('RNCallKeepPerformAnswerCallAction', { callUUID }),
	end(callUUID) {
		known.delete(callUUID);
		tell('RNCallKeepPerformEndCallAction', { callUUID });
	}
};
global.__device.calls = calls;

const { sounds, kept } = calls;

NativeModules.RNCallKeep = {
	setup() {},
	setAvailable() {},
	canMakeMultipleCalls() {},
	displayIncomingCall: (callId, _handle, name) => void known.set(callId, { name, state: 'ringing' }),
	// It knows only the calls that have rung.
	setCurrentCallActive: callId => known.has(callId) && Object.assign(known.get(callId), { state: 'active' }),
	// Also when the app itself ends the call, it tells of that.
	endCall: callId => known.has(callId) && setTimeout(() => calls.end(callId), 0),
	// Of a call that it doesn't know, one never hears again.
	setAudioRoute: (callId, route) =>
		new Promise(resolve => {
			if (!known.has(callId)) return;
			const output = route.toUpperCase();
			if (route !== 'Bluetooth') tell('RNCallKeepDidChangeAudioRoute', { callUUID: callId, output });
			resolve(true);
		}),
	reportEndCallWithUUID: callId => void known.delete(callId),
	addListener() {},
	removeListeners() {}
};

NativeModules.InCallManager = {
	start() {
		sounds.delete('ringtone');
		sounds.add('call');
	},
	// A call's end takes the caller's tone with it, but no ringtone.
	stop: () => void ['call', 'ringback'].map(sound => sounds.delete(sound)),
	setForceSpeakerphoneOn() {},
	startRingtoneWithVibration: () => void sounds.add('ringtone'),
	stopRingtone: () => void sounds.delete('ringtone'),
	startRingback: () => void sounds.add('ringback'),
	stopRingback: () => void sounds.delete('ringback'),
	addListener() {},
	removeListeners() {}
};

provide({
	VoipModule: {
		getInitialEvents: () => calls.taken,
		clearInitialEvents() {
			calls.taken = null;
		},
		startVoipCallService: async callId => void kept.add(callId),
		stopVoipCallService: callId => void kept.delete(callId)
	}
});
