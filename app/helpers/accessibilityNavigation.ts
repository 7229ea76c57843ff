/** Whether the user moves through the screens by other means than touch. */
import { useEffect, useMemo, useState } from 'react';
import { isScreenReaderEnabled, onScreenReaderChange } from '@/platform/accessibility';
import { isKeyboardInUse } from '@/platform/input/externalKeyboard';

export function useIsScreenReaderEnabled(): boolean {
	const [isOn, setIsOn] = useState(false);
	useEffect(() => {
		let isSettled = false;
		const stopListening = onScreenReaderChange(on => {
			isSettled = true;
			setIsOn(on);
		});
		isScreenReaderEnabled().then(on => !isSettled && setIsOn(on));
		return () => {
			isSettled = true;
			stopListening();
		};
	}, []);
	return isOn;
}

/** The answer of when a screen opens holds for it: a keyboard used later on must not move the focus. */
export function useIsAccessibilityNavigationEnabled(): boolean {
	const hasScreenReader = useIsScreenReaderEnabled();
	return useMemo(() => hasScreenReader || isKeyboardInUse(), [hasScreenReader]);
}
