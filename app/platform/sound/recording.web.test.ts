/*
 * Runs the browser recorder against a fake MediaRecorder and microphone set on the globals. The
 * parts the fake hands over must end up joined in one file, and a recording without any bytes must
 * be rejected.
 */
import { getFileInfo } from '../files/files';
import { startRecording } from './recording';

/** Gives these parts of a sound when it is stopped. */
function standIn(...parts: string[]): void {
	class MediaRecorder {
		static isTypeSupported = () => true;
		state = 'recording';
		onstop = () => {};
		ondataavailable = (_: { data: Blob }) => {};
		start() {}
		stop() {
			this.state = 'inactive';
			for (const part of parts) this.ondataavailable({ data: new Blob([part]) });
			this.onstop();
		}
	}
	const getUserMedia = async () => ({ getTracks: () => [] });
	Object.assign(globalThis, { MediaRecorder });
	// Configurable, because the test calls this twice and the second define would throw otherwise.
	Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: { getUserMedia } });
}

const record = async () =>
	(await startRecording({ onDuration: () => {}, signal: new AbortController().signal })).stop();

test('what has been said is a file; where nothing was taken up there is none', async () => {
	standIn('some ', 'words');
	// "some " and "words" are 5 bytes each, so the joined file has 10.
	expect(await getFileInfo((await record()).uri)).toMatchObject({ exists: true, size: 10 });
	standIn('');
	await expect(record()).rejects.toThrow('Nothing has been recorded');
});
