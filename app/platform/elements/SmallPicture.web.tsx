import type { CSSProperties } from 'react';
import type { SmallPictureProps } from './smallPictureTypes';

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
			}}
			onLoad={({ currentTarget }) => {
				currentTarget.style.visibility = 'visible';
			}}
			style={{ display: 'block', objectFit: 'cover', width, height, borderRadius }}
		/>
	);
}
