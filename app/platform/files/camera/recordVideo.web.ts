/** The first that the browser can record. Almost everything plays the first two. */
const TYPES = ['video/mp4;codecs=avc1.42E01E,mp4a.40.2', 'video/mp4', 'video/webm'];

/** Records until `stop` is called. */
export function recordVideo(stream: MediaStream): { readonly finished: Promise<File>; stop(): void } {
	const mimeType = TYPES.find(type => MediaRecorder.isTypeSupported(type));
	const recorder = new MediaRecorder(stream, { mimeType });
	const parts: Blob[] = [];
	const finished = new Promise<File>((resolve, reject) => {
		recorder.ondataavailable = ({ data }) => parts.push(data);
		recorder.onerror = reject;
		recorder.onstop = () => {
			const [type = ''] = recorder.mimeType.split(';');
			resolve(new File(parts, `VID_${Date.now()}.${type === 'video/mp4' ? 'mp4' : 'webm'}`, { type }));
		};
	});
	// In parts, which the browser may put on the disk.
	recorder.start(1000);
	return { finished, stop: () => recorder.stop() };
}
