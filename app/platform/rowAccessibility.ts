/** For rows of a list that are one button to a screen reader and hold further buttons. */
import type {
	AccessibilityActionEvent,
	AccessibilityActionInfo,
	AccessibilityRole,
	GestureResponderEvent
} from 'react-native';

export const rowButtonRole: AccessibilityRole = 'button';

/** What the screen reader offers on the row beside a press. */
export const rowActions = (
	actions: AccessibilityActionInfo[] | undefined,
	onAction: (name: string) => void
): object => ({
	accessibilityActions: actions,
	onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) => onAction(nativeEvent.actionName)
});

/** A press without a pointer. Devices don't tell, and their screen readers offer the actions by themselves. */
export const isKeyPress = (_event: GestureResponderEvent): boolean => false;

/** Has a text spoken as one of the given language. */
export const spokenIn = (language: string | undefined): object => ({ accessibilityLanguage: language });
