/** Whether the user moves through the screens by other means than touch. */
import { useEffect, useState } from 'react';
import { isScreenReaderEnabled, onScreenReaderChange } from '@/platform/accessibility';
import { isKeyboardInUse } from '@/platform/externalKeyboard';

export function useIsScreenReaderEnabled(): boolean {
	const [isOn, setIsOn] = useState(false);
	useEffect(() => {
		let hasChanged = false;
		const stopListening = onScreenReaderChange(on => {
			hasChanged = true;
			setIsOn(on);
		});
		isScreenReaderEnabled().then(on => !hasChanged && setIsOn(on));
		return () => {
			hasChanged = true;
			stopListening();
		};
	}, []);
	return isOn;
}

/** Nothing tells when a keyboard comes into use: it is asked for whenever the caller redraws. */
export function useIsAccessibilityNavigationEnabled(): boolean {
	return useIsScreenReaderEnabled() || isKeyboardInUse();
}
