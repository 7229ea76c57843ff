/*
 * Records the microphone with the browser's MediaRecorder, in the first listed format that it
 * supports. The data gathers in memory and becomes one file when the caller stops. A stop, an
 * abort and a recorder that ends by itself all go through the same closing step, which also frees
 * the microphone.
 */
import { addFile } from '../files/files.web';
import { type MicrophoneAccess, type Recorder, RecorderNotCreated, type RecorderOptions } from './soundTypes';

/** What most clients can play comes first. No browser records the bare AAC stream of a device. */
const FORMATS = [
	{ mimeType: 'audio/mp4;codecs=mp4a.40.2', type: 'audio/mp4', extension: '.m4a' },
	{ mimeType: 'audio/mp4;codecs=opus', type: 'audio/mp4', extension: '.m4a' },
	{ mimeType: 'audio/webm;codecs=opus', type: 'audio/webm', extension: '.webm' },
	{ mimeType: 'audio/ogg;codecs=opus', type: 'audio/ogg', extension: '.ogg' }
];

/** In bits a second. */
const BIT_RATE = 64_000;

/** In milliseconds. */
const UPDATE_INTERVAL = 250;

export async function askForMicrophone(): Promise<MicrophoneAccess> {
	const state = await microphonePermission();
	if (state === 'granted') return 'granted';
	if (state === 'denied') return 'blocked';
	try {
		// Opening is what makes the browser ask. Only the answer matters here, so the tracks are
		// stopped at once.
		closeMicrophone(await openMicrophone());
		return 'granted';
	} catch (error) {
		// Any other failure is told when the recording starts.
		return error instanceof DOMException && error.name === 'NotAllowedError' ? 'refused' : 'granted';
	}
}

/** Not every browser tells. */
async function microphonePermission(): Promise<PermissionState> {
	try {
		return (await navigator.permissions.query({ name: 'microphone' as PermissionName })).state;
	} catch {
		// Sends askForMicrophone on to try the microphone itself.
		return 'prompt';
	}
}

export async function startRecording({ onDuration, signal }: RecorderOptions): Promise<Recorder> {
	const format = FORMATS.find(({ mimeType }) => MediaRecorder.isTypeSupported(mimeType));
	if (!format) throw new Error('This browser can’t record');
	const microphone = await openMicrophone();
	const parts: Blob[] = [];
	try {
		// The signal may have been aborted while the browser was still asking; the catch below
		// then closes the microphone that was just opened.
		signal.throwIfAborted();
		const recorder = new MediaRecorder(microphone, { mimeType: format.mimeType, audioBitsPerSecond: BIT_RATE });
		const stopped = new Promise<void>(resolve => {
			recorder.onstop = () => resolve();
		});
		recorder.ondataavailable = ({ data }) => parts.push(data);
		recorder.start();

		const startedAt = performance.now();
		const timer = setInterval(() => onDuration(performance.now() - startedAt), UPDATE_INTERVAL);
		// Can run more than once: on a stop or an abort, and again after onstop has fired. Hence
		// the check of the state; the other steps do no harm when repeated.
		const end = () => {
			signal.removeEventListener('abort', end);
			clearInterval(timer);
			if (recorder.state !== 'inactive') recorder.stop();
			closeMicrophone(microphone);
		};
		signal.addEventListener('abort', end);
		// It also stops by itself, as when the microphone is pulled out.
		void stopped.then(end);
		return {
			async stop() {
				end();
				// The recorder delivers its last data before onstop, so the parts are complete
				// only after this wait.
				await stopped;
				const { type, extension } = format;
				const sound = new Blob(parts, { type });
				// A busy computer may have taken up nothing by then.
				if (!sound.size) throw new Error('Nothing has been recorded');
				return { uri: addFile(sound, `recording${extension}`), type, extension };
			}
		};
	} catch (error) {
		closeMicrophone(microphone);
		throw error;
	}
}

async function openMicrophone(): Promise<MediaStream> {
	try {
		return await navigator.mediaDevices.getUserMedia({ audio: true });
	} catch (error) {
		// Only a microphone that can't be read becomes RecorderNotCreated. A refusal passes
		// through unchanged, since askForMicrophone looks for its name.
		const isTaken = error instanceof DOMException && error.name === 'NotReadableError';
		throw isTaken ? new RecorderNotCreated('The microphone is in use', { cause: error }) : error;
	}
}

function closeMicrophone(microphone: MediaStream): void {
	for (const track of microphone.getTracks()) track.stop();
}
