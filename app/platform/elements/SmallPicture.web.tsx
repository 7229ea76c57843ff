import { type CSSProperties, useEffect } from 'react';
import { keepPicture } from './keptPictures.web';
import { useAttempts } from './missingPictures';
import type { SmallPictureProps } from './smallPictureTypes';

/**
 * A background, and no image element: a list of rows opens with many of them, and React sets the address of each twice and
 * hears when each has come. Its place, too, stays empty until the picture can be loaded.
 */
export function SmallPicture({ uri, style }: SmallPictureProps) {
	const { attempt, tryAgainLater } = useAttempts();
	// biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt asks for the picture again.
	useEffect(() => (uri ? keepPicture(uri, tryAgainLater) : undefined), [uri, attempt]);
	const { width, height, borderRadius } = style as CSSProperties;
	const backgroundImage = uri && `url("${quotable(uri)}")`;
	return <div key={attempt} style={{ ...filled, width, height, borderRadius, backgroundImage }} />;
}

const filled: CSSProperties = { backgroundSize: 'cover', backgroundPosition: 'center' };

/** What would end the address, or the line. */
const quotable = (address: string): string => address.replace(/["\\\r\n\f]/g, encodeURIComponent);
