import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { keepPicture } from './keptPictures';
import type { SmallPictureProps } from './smallPictureTypes';

/** React Native's own image view loads each picture twice here and measures its place, which a long list can feel. */
export function SmallPicture({ uri, style }: SmallPictureProps) {
	const image = useRef<HTMLImageElement>(null);
	// As a property React would set the address twice, and with it begin to load twice.
	useLayoutEffect(() => {
		if (uri) image.current?.setAttribute('src', uri);
		else image.current?.removeAttribute('src');
	}, [uri]);
	const { width, height, borderRadius } = style as CSSProperties;
	return (
		<img
			ref={image}
			alt=''
			draggable={false}
			decoding='async'
			// One that can't be loaded would show as a torn picture.
			onError={({ currentTarget }) => {
				currentTarget.style.visibility = 'hidden';
			}}
			onLoad={({ currentTarget }) => {
				currentTarget.style.visibility = 'visible';
				keepPicture(currentTarget);
			}}
			style={{ display: 'block', objectFit: 'cover', width, height, borderRadius }}
		/>
	);
}
