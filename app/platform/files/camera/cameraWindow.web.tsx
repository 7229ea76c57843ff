/**
 * A page has a camera, but no app for it. What the camera sees fills the window until the user has taken a photo or a
 * video, and it is switched off with the window at the latest.
 */
import { useEffect, useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import type { CameraOptions, CameraTexts } from '../pickerTypes';
import { CropPhoto } from './CropPhoto.web';
import { cameraStyle } from './cameraStyle';
import { recordVideo } from './recordVideo.web';

interface CameraProps {
	readonly texts: CameraTexts;
	/** Undefined when the user gives up. */
	onDone(file?: File): void;
	onFailure(reason: unknown): void;
}

/** Undefined when the user gives up. Rejects when there is no camera, or it may not be used. */
export async function takeWithCamera({ mediaType, cropping, texts }: CameraOptions): Promise<File | undefined> {
	const dialog = document.createElement('dialog');
	dialog.className = 'camera';
	dialog.setAttribute('aria-label', texts.take);
	document.body.append(dialog);
	const root = createRoot(dialog);
	const closing = new AbortController();
	try {
		return await new Promise<File | undefined>((onDone, onFailure) => {
			// Before anybody else in the page, so that the screen below doesn't close along with the camera.
			const closeOnEscape = (event: KeyboardEvent) => {
				if (event.key !== 'Escape') return;
				event.preventDefault();
				event.stopImmediatePropagation();
				if (event.type === 'keyup') onDone(undefined);
			};
			const listening = { capture: true, signal: closing.signal };
			window.addEventListener('keydown', closeOnEscape, listening);
			window.addEventListener('keyup', closeOnEscape, listening);
			const props: CameraProps = { texts, onDone, onFailure };
			root.render(
				<>
					<style>{cameraStyle}</style>
					{mediaType === 'video' ? <VideoCamera {...props} /> : <PhotoCamera {...props} cropping={cropping} />}
				</>
			);
			dialog.showModal();
		});
	} finally {
		closing.abort();
		root.unmount();
		// Gives the focus back to where it was.
		dialog.close();
		dialog.remove();
	}
}

function PhotoCamera({ cropping, ...props }: CameraProps & { cropping?: boolean }) {
	const { texts, onDone, onFailure } = props;
	const [photo, setPhoto] = useState<HTMLCanvasElement>();
	if (photo) return <CropPhoto photo={photo} texts={texts} onDone={part => savePhoto(part).then(onDone, onFailure)} />;

	async function take(view: HTMLVideoElement): Promise<void> {
		const canvas = Object.assign(document.createElement('canvas'), {
			width: view.videoWidth,
			height: view.videoHeight
		});
		canvas.getContext('2d')?.drawImage(view, 0, 0);
		if (cropping) setPhoto(canvas);
		else onDone(await savePhoto(canvas));
	}
	return (
		<Viewfinder {...props}>
			{view => (
				<button
					type='button'
					className='camera-shutter'
					aria-label={texts.take}
					onClick={() => void take(view).catch(onFailure)}
				/>
			)}
		</Viewfinder>
	);
}

async function savePhoto(photo?: HTMLCanvasElement): Promise<File | undefined> {
	if (!photo) return undefined;
	const content = await new Promise<Blob | null>(resolve => photo.toBlob(resolve, 'image/jpeg', 0.92));
	if (!content) throw new Error('The photo could not be stored');
	return new File([content], `IMG_${Date.now()}.jpg`, { type: content.type });
}

function VideoCamera(props: CameraProps) {
	const { texts, onDone, onFailure } = props;
	const [recording, setRecording] = useState<ReturnType<typeof recordVideo>>();
	function begin(stream: MediaProvider | null): void {
		if (!(stream instanceof MediaStream)) return;
		const begun = recordVideo(stream);
		begun.finished.then(onDone, onFailure);
		setRecording(begun);
	}
	return (
		<Viewfinder {...props} isBusy={!!recording} hasSound>
			{view => (
				<>
					{recording && <Clock />}
					<button
						type='button'
						className={recording ? 'camera-shutter camera-stop' : 'camera-shutter camera-record'}
						aria-label={recording ? texts.stop : texts.take}
						onClick={() => (recording ? recording.stop() : begin(view.srcObject))}
					/>
				</>
			)}
		</Viewfinder>
	);
}

function Clock() {
	const [seconds, setSeconds] = useState(0);
	useEffect(() => {
		const timer = setInterval(() => setSeconds(before => before + 1), 1000);
		return () => clearInterval(timer);
	}, []);
	const time = [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':');
	return (
		<span className='camera-clock' role='timer'>
			{time}
		</span>
	);
}

interface ViewfinderProps extends CameraProps {
	hasSound?: boolean;
	/** The camera can't be changed now. */
	isBusy?: boolean;
	children(view: HTMLVideoElement): React.ReactNode;
}

/** What the camera sees, and the controls below it once it sees something. */
function Viewfinder({ texts, onDone, onFailure, hasSound = false, isBusy = false, children }: ViewfinderProps) {
	const video = useRef<HTMLVideoElement>(null);
	const [view, setView] = useState<HTMLVideoElement | null>(null);
	const [facingMode, setFacingMode] = useState<'environment' | 'user'>('environment');
	const canSwitch = useHasSeveralCameras(view);
	const fail = useRef(onFailure);

	useEffect(() => {
		let isOpen = true;
		const opening = openStream(facingMode, hasSound);
		opening.then(
			stream => {
				if (isOpen && video.current) video.current.srcObject = stream;
			},
			error => isOpen && fail.current(error)
		);
		return () => {
			isOpen = false;
			opening.then(switchOff, () => {});
		};
	}, [facingMode, hasSound]);

	return (
		<>
			<video
				ref={video}
				className={facingMode === 'user' ? 'camera-view camera-mirror' : 'camera-view'}
				autoPlay
				playsInline
				muted
				onLoadedMetadata={event => setView(event.currentTarget)}
			/>
			<div className='camera-controls'>
				<button type='button' className='camera-cancel' onClick={() => onDone(undefined)}>
					{texts.cancel}
				</button>
				<div className='camera-middle'>{view && children(view)}</div>
				{canSwitch && !isBusy ? (
					<button
						type='button'
						className='camera-switch'
						onClick={() => setFacingMode(facingMode === 'user' ? 'environment' : 'user')}
					>
						{texts.switchCamera}
					</button>
				) : (
					<span />
				)}
			</div>
		</>
	);
}

/** A browser tells of its cameras only once one of them is in use. */
function useHasSeveralCameras(view: HTMLVideoElement | null): boolean {
	const [count, setCount] = useState(0);
	useEffect(() => {
		if (!view) return;
		navigator.mediaDevices.enumerateDevices().then(
			devices => setCount(devices.filter(({ kind }) => kind === 'videoinput').length),
			() => {}
		);
	}, [view]);
	return count > 1;
}

async function openStream(facingMode: string, hasSound: boolean): Promise<MediaStream> {
	const video = { facingMode, width: { ideal: 1920 }, height: { ideal: 1080 } };
	if (!hasSound) return navigator.mediaDevices.getUserMedia({ video });
	try {
		return await navigator.mediaDevices.getUserMedia({ video, audio: true });
	} catch {
		// A silent video is better than none where there is no microphone.
		return navigator.mediaDevices.getUserMedia({ video });
	}
}

function switchOff(stream: MediaStream): void {
	for (const track of stream.getTracks()) track.stop();
}
