/*
 * Gives a view the source of a kept picture: in the first render if it is already there, else once
 * the effect has asked for it and set the state.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { keepPicture, keptSource } from './keptPictures.web';

/** Undefined until the picture has been read, and when there is none. */
export function usePictureSource(
	address: string | undefined,
	mustBeRead?: boolean,
	onError?: () => void
): string | undefined {
	const [found, setFound] = useState(() => ({ address, source: keptSource(address) }));
	const fail = useEffectEvent(() => onError?.());
	useEffect(() => {
		if (!address) return undefined;
		const show = (source: string) =>
			setFound(before => (before.address === address && before.source === source ? before : { address, source }));
		return keepPicture(address, show, { mustBeRead, onError: fail });
	}, [address, mustBeRead]);
	// Just after a change of address the state still holds the former picture, which must not
	// stand for the new one.
	return found.address === address ? found.source : undefined;
}
