import { startRecording } from '@/platform/sound/recording';
import { type Recorder, RecorderNotCreated, type RecorderOptions } from '@/platform/sound/soundTypes';

const RETRIES = 6;

/** In milliseconds. */
const RETRY_AFTER = 100;

/** The app that had the microphone before may need a moment to let go of it. */
export async function startPatiently(options: RecorderOptions, retries = RETRIES): Promise<Recorder> {
	try {
		return await startRecording(options);
	} catch (error) {
		if (!(error instanceof RecorderNotCreated) || retries === 0) throw error;
		await new Promise(resolve => setTimeout(resolve, RETRY_AFTER));
		options.signal.throwIfAborted();
		return startPatiently(options, retries - 1);
	}
}
