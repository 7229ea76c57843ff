import {
	AudioModule,
	AudioQuality,
	getRecordingPermissionsAsync,
	IOSOutputFormat,
	type RecordingOptions,
	RecordingPresets,
	requestNotificationPermissionsAsync,
	requestRecordingPermissionsAsync
} from 'expo-audio';
import { deleteFile, getFileInfo } from '../files/files';
import { AUDIO_MODE, RECORDING_MODE, setAudioMode } from './audioModes';
import { type MicrophoneAccess, type Recorder, RecorderNotCreated, type RecorderOptions } from './soundTypes';

const RECORDING_EXTENSION = '.aac';

const { sampleRate, numberOfChannels, bitRate, ios, web } = RecordingPresets.LOW_QUALITY;

const RECORDING_SETTINGS: RecordingOptions = {
	extension: RECORDING_EXTENSION,
	sampleRate,
	numberOfChannels,
	bitRate,
	android: { outputFormat: 'aac_adts', audioEncoder: 'aac' },
	ios: { ...ios, outputFormat: IOSOutputFormat.MPEG4AAC, audioQuality: AudioQuality.MEDIUM },
	web
};

/** In milliseconds. */
const UPDATE_INTERVAL = 250;

/** Asks the user unless they have answered for good. */
export async function askForMicrophone(): Promise<MicrophoneAccess> {
	const { granted, canAskAgain, status } = await getRecordingPermissionsAsync();
	if (granted) return 'granted';
	if (status !== 'undetermined' && !canAskAgain) return 'blocked';
	return (await requestRecordingPermissionsAsync()).granted ? 'granted' : 'refused';
}

/** Switches the microphone on. */
export async function startRecording({ onDuration, signal }: RecorderOptions): Promise<Recorder> {
	// Android lets nobody record in the background without a notification that says so.
	const { granted } = await requestNotificationPermissionsAsync();
	await setAudioMode({ ...RECORDING_MODE, allowsBackgroundRecording: granted });
	signal.throwIfAborted();
	const recorder = new AudioModule.AudioRecorder({ extension: RECORDING_EXTENSION });
	let timer: ReturnType<typeof setInterval> | undefined;
	const finish = async () => {
		signal.removeEventListener('abort', discard);
		clearInterval(timer);
		try {
			await recorder.stop();
			return recorder.uri;
		} finally {
			recorder.release();
			await setAudioMode(AUDIO_MODE);
		}
	};
	let ending: Promise<string | null> | undefined;
	// It can be asked for the file only once, and people press twice.
	const end = () => {
		ending ??= finish();
		return ending;
	};
	const discard = async () => {
		const uri = await end().catch(() => null);
		if (uri) await deleteFile(uri);
	};
	try {
		await recorder.prepareToRecordAsync(RECORDING_SETTINGS);
		signal.throwIfAborted();
		recorder.record();
	} catch (error) {
		void discard();
		signal.throwIfAborted();
		// The system has many words for a microphone that another app still holds.
		throw new RecorderNotCreated('The microphone can’t be had', { cause: error });
	}
	timer = setInterval(() => onDuration(recorder.getStatus().durationMillis), UPDATE_INTERVAL);
	signal.addEventListener('abort', discard);
	return {
		async stop() {
			const uri = await end();
			// Nothing is written of a recording that ends as soon as it has begun.
			if (!uri || !(await getFileInfo(uri)).size) throw new Error('The recorder has written no sound');
			return { uri, type: 'audio/aac', extension: RECORDING_EXTENSION };
		}
	};
}
