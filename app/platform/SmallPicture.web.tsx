import type { CSSProperties } from 'react';
import type { SmallPictureProps } from './smallPictureTypes';

/** The network may be back by then. After the last one the picture counts as missing. */
const WAITS = [5_000, 30_000, 180_000];

/** React Native's own image view loads each picture twice here and measures its place, which a long list can feel. */
export function SmallPicture({ uri, style }: SmallPictureProps) {
	const { width, height, borderRadius } = style as CSSProperties;
	return (
		<img
			src={uri}
			alt=''
			draggable={false}
			decoding='async'
			// One that can't be loaded would show as a torn picture.
			onError={({ currentTarget }) => {
				currentTarget.style.visibility = 'hidden';
				loadLater(currentTarget);
			}}
			onLoad={({ currentTarget }) => {
				currentTarget.style.visibility = 'visible';
			}}
			style={{ display: 'block', objectFit: 'cover', width, height, borderRadius }}
		/>
	);
}

function loadLater(picture: HTMLImageElement): void {
	const { src, dataset } = picture;
	const tries = Number(dataset.tries ?? 0);
	if (tries === WAITS.length) return;
	dataset.tries = String(tries + 1);
	setTimeout(() => {
		// Meanwhile the row may show somebody else.
		if (picture.isConnected && picture.src === src) picture.src = src;
	}, WAITS[tries]);
}
