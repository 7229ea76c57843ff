/**
 * A page has a camera, but no app for it. What the camera sees fills the window until the user has taken a photo or a
 * video, and it is switched off with the window at the latest.
 */
import { useEffect, useRef, useState } from 'react';
import { askInDialog } from '../../window/dialog.web';
import type { CameraOptions, CameraTexts, CropOptions } from '../pickerTypes';
import { CropPhoto } from './CropPhoto.web';
import { cameraStyle } from './cameraStyle.web';
import { recordVideo } from './recordVideo.web';

interface CameraProps {
	readonly texts: CameraTexts;
	/** Begins with the camera that looks at the user. */
	readonly isFront?: boolean;
	/** Undefined when the user gives up. */
	onDone(file?: File): void;
	onFailure(reason: unknown): void;
}

/** Undefined when the user gives up. Rejects when there is no camera, or it may not be used. */
export const takeWithCamera = ({ mediaType, cropping, quality, isFront, texts }: CameraOptions) =>
	askInDialog<File>({
		className: 'camera',
		label: texts.take,
		draw(onDone, onFailure) {
			const props: CameraProps = { texts, isFront, onDone, onFailure };
			return (
				<>
					<style>{cameraStyle}</style>
					{mediaType === 'video' ? (
						<VideoCamera {...props} />
					) : (
						<PhotoCamera {...props} cropping={cropping} quality={quality} />
					)}
				</>
			);
		}
	});

/** The part of a picture that the user wants; undefined when they give up. Rejects when the file is no picture. */
export async function cropPicture(file: Blob, { quality, texts }: CropOptions): Promise<File | undefined> {
	const picture = await createImageBitmap(file);
	const canvas = drawn(picture, picture.width, picture.height);
	picture.close();
	const part = await askInDialog<HTMLCanvasElement>({
		className: 'camera',
		label: texts.crop,
		draw: onDone => (
			<>
				<style>{cameraStyle}</style>
				<CropPhoto photo={canvas} texts={texts} onDone={onDone} />
			</>
		)
	});
	return part && savePhoto(part, quality);
}

function PhotoCamera({ cropping, quality, ...props }: CameraProps & Pick<CameraOptions, 'cropping' | 'quality'>) {
	const { texts, onDone, onFailure } = props;
	const [photo, setPhoto] = useState<HTMLCanvasElement>();
	const save = (part?: HTMLCanvasElement) =>
		void (part ? savePhoto(part, quality) : Promise.resolve(undefined)).then(onDone, onFailure);
	if (photo) return <CropPhoto photo={photo} texts={texts} onDone={save} />;

	function take(view: HTMLVideoElement): void {
		const canvas = drawn(view, view.videoWidth, view.videoHeight);
		if (cropping) setPhoto(canvas);
		else save(canvas);
	}
	return (
		<Viewfinder {...props}>
			{view => <button type='button' className='camera-shutter' aria-label={texts.take} onClick={() => take(view)} />}
		</Viewfinder>
	);
}

function drawn(source: CanvasImageSource, width: number, height: number): HTMLCanvasElement {
	const canvas = Object.assign(document.createElement('canvas'), { width, height });
	canvas.getContext('2d')?.drawImage(source, 0, 0);
	return canvas;
}

async function savePhoto(photo: HTMLCanvasElement, quality = 0.92): Promise<File> {
	const paper = photo.getContext('2d');
	if (paper) {
		// A JPEG knows no transparency and would show it black.
		Object.assign(paper, { globalCompositeOperation: 'destination-over', fillStyle: 'white' });
		paper.fillRect(0, 0, photo.width, photo.height);
	}
	const content = await new Promise<Blob | null>(resolve => photo.toBlob(resolve, 'image/jpeg', quality));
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
function Viewfinder({
	texts,
	isFront = false,
	onDone,
	onFailure,
	hasSound = false,
	isBusy = false,
	children
}: ViewfinderProps) {
	const video = useRef<HTMLVideoElement>(null);
	const [view, setView] = useState<HTMLVideoElement | null>(null);
	const [facingMode, setFacingMode] = useState<'environment' | 'user'>(isFront ? 'user' : 'environment');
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
