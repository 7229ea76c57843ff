import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { keepPicture } from './keptPictures.web';
import { useAttempts } from './missingPictures';
import type { SmallPictureProps } from './smallPictureTypes';

/**
 * A background, and no image element: a list of rows opens with many of them, and React sets the address of each twice and
 * hears when each has come. Here it hears nothing of it at all. Its place, too, stays empty until the picture has come.
 */
export function SmallPicture({ uri, mustBeRead, style }: SmallPictureProps) {
	const { attempt, tryAgainLater } = useAttempts();
	const place = useRef<HTMLDivElement>(null);
	// biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt asks for the picture again.
	useLayoutEffect(() => {
		const show = (source: string) => {
			if (place.current) place.current.style.backgroundImage = `url("${quotable(source)}")`;
		};
		return uri ? keepPicture(uri, show, { mustBeRead, onError: tryAgainLater }) : undefined;
	}, [uri, mustBeRead, attempt]);
	const { width, height, borderRadius } = style as CSSProperties;
	return <div key={uri} ref={place} style={{ ...filled, width, height, borderRadius }} />;
}

const filled: CSSProperties = { backgroundSize: 'cover', backgroundPosition: 'center' };

/** What would end the address, or the line. */
const quotable = (address: string): string => address.replace(/["\\\r\n\f]/g, encodeURIComponent);
