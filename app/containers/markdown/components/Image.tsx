/*
 * Shows a picture within a text, playing by itself unless the preference says otherwise. A failure
 * to load is kept in state, so the picture then gives up its place and isn't asked for again on
 * the next render.
 */
import { useState } from 'react';
import { useUserPreferences } from '@/database/useUserPreferences';
import { encodeAddress } from '@/lib/addresses/addresses';
import { AUTOPLAY_GIFS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { Picture } from '@/platform/elements/Picture';
import styles from '../styles';

export function Image({ url }: { url: string }) {
	const [autoplay] = useUserPreferences(AUTOPLAY_GIFS_PREFERENCES_KEY, true);
	const [hasFailed, setFailed] = useState(false);
	if (hasFailed) return null;
	return (
		<Picture
			uri={encodeAddress(url)}
			fit='contain'
			autoplay={autoplay}
			onError={() => setFailed(true)}
			style={styles.inlineImage}
		/>
	);
}
