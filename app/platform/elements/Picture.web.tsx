/*
 * Shows a picture on a page, as an img element or, when it must not move, as a canvas with one
 * frame drawn on it. The address goes through useLocalSource first; a blob address is shown
 * directly, and any other goes through usePictureSource. Until there is an address, nothing is
 * rendered.
 */
import { type CSSProperties, useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useLocalSource } from '../files/localSource.web';
import { usePictureSource } from './pictureSource';
import type { PictureProps } from './pictureTypes';

/** One element of the page: a long list of pictures can feel each further one. */
export function Picture({ uri, fit = 'cover', autoplay = true, onLoad, onError, style }: PictureProps) {
	const local = useLocalSource(uri);
	const isOwn = !!local?.startsWith('blob:');
	// Hooks have to run in every render, so a blob address passes undefined here instead of
	// skipping the call.
	const copy = usePictureSource(isOwn ? undefined : local, false, onError);
	const address = isOwn ? local : copy;
	if (!address) return null;
	const css = { display: 'block', objectFit: fit, ...(StyleSheet.flatten(style) as CSSProperties) };
	if (!autoplay) return <StillPicture address={address} onLoad={onLoad} onError={onError} css={css} />;
	return (
		<img
			src={address}
			alt=''
			draggable={false}
			decoding='async'
			onLoad={({ currentTarget }) => onLoad?.(sizeOf(currentTarget))}
			onError={onError}
			style={css}
		/>
	);
}

interface StillPictureProps extends Pick<PictureProps, 'onLoad' | 'onError'> {
	address: string;
	css: CSSProperties;
}

/** In pixels. A copy takes memory by its size, not by the file's. */
const LARGEST_COPY = 1600;

/** No page can stop an animated picture, but it can draw its first frame. */
function StillPicture({ address, onLoad, onError, css }: StillPictureProps) {
	const canvas = useRef<HTMLCanvasElement>(null);
	// Holds the handlers of the latest render. The effect can then depend on the address alone,
	// and new functions from the parent don't load the picture again.
	const told = useRef({ onLoad, onError });
	told.current = { onLoad, onError };
	useEffect(() => {
		const picture = new Image();
		picture.onload = () => {
			const size = sizeOf(picture);
			// Never enlarges: 3200 × 800 gets the scale 0.5 and a canvas of 1600 × 400, while 800
			// × 600 keeps its size. The handler is still told the full size.
			const scale = Math.min(1, LARGEST_COPY / Math.max(size.width, size.height));
			if (!canvas.current) return;
			// Setting a canvas's width or height clears it, so both come before the drawing.
			canvas.current.width = size.width * scale;
			canvas.current.height = size.height * scale;
			canvas.current.getContext('2d')?.drawImage(picture, 0, 0, canvas.current.width, canvas.current.height);
			told.current.onLoad?.(size);
		};
		picture.onerror = () => told.current.onError?.();
		picture.src = address;
		// Without this, a picture that loads late could be drawn over the one for a newer address.
		return () => {
			picture.onload = null;
			picture.onerror = null;
		};
	}, [address]);
	return <canvas ref={canvas} style={css} />;
}

const sizeOf = ({ naturalWidth: width, naturalHeight: height }: HTMLImageElement) => ({ width, height });
