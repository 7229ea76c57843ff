import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Has the screen reader speak a text that nothing on the screen holds. */
export function announce(text: string): void {
	AccessibilityInfo.announceForAccessibility(text);
}

export function isScreenReaderEnabled(): Promise<boolean> {
	return AccessibilityInfo.isScreenReaderEnabled();
}

export function onScreenReaderChange(listener: (on: boolean) => void): () => void {
	const subscription = AccessibilityInfo.addEventListener('screenReaderChanged', listener);
	return () => subscription.remove();
}

/** Moves the screen reader to a component, given by its ref's value. One that is gone meanwhile does no harm. */
export function focusForScreenReader(target: unknown): void {
	if (target) AccessibilityInfo.sendAccessibilityEvent(target as HostInstance, 'focus');
}
