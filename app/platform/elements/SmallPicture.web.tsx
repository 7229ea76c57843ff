import { type CSSProperties, useEffect } from 'react';
import { keepPicture } from './keptPictures.web';
import type { SmallPictureProps } from './smallPictureTypes';

/**
 * A background, and no image element: a list of rows opens with many of them, and React sets the address of each twice and
 * hears when each has come. One that can't be loaded leaves its place empty, too.
 */
export function SmallPicture({ uri, style }: SmallPictureProps) {
	useEffect(() => {
		if (uri) keepPicture(uri);
	}, [uri]);
	const { width, height, borderRadius } = style as CSSProperties;
	return <div style={{ ...filled, width, height, borderRadius, backgroundImage: uri && `url("${quotable(uri)}")` }} />;
}

const filled: CSSProperties = { backgroundSize: 'cover', backgroundPosition: 'center' };

/** What would end the address, or the line. */
const quotable = (address: string): string => address.replace(/["\\\r\n\f]/g, encodeURIComponent);
