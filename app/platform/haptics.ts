/*
 * Starts a vibration and returns at once: the exported functions hand their promise to one helper
 * that swallows a rejection, so callers have nothing to await or catch.
 */
import { ImpactFeedbackStyle, impactAsync, NotificationFeedbackType, notificationAsync } from 'expo-haptics';

export function impact(strength: 'light' | 'medium' = 'light'): void {
	play(impactAsync(strength === 'medium' ? ImpactFeedbackStyle.Medium : ImpactFeedbackStyle.Light));
}

export function notifySuccess(): void {
	play(notificationAsync(NotificationFeedbackType.Success));
}

export function notifyError(): void {
	play(notificationAsync(NotificationFeedbackType.Error));
}

export function notifyWarning(): void {
	play(notificationAsync(NotificationFeedbackType.Warning));
}

/**
 * Without the catch a failure would surface as an unhandled rejection, since no caller sees the
 * promise.
 */
function play(feedback: Promise<void>): void {
	// Not every device can vibrate, and nothing depends on it.
	feedback.catch(() => {});
}
