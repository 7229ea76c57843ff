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

/** The row whose content shows beside the list. */
export const shownBeside = (isShown: boolean): object => ({ accessibilityState: { selected: isShown } });

/** A press without a pointer. Devices don't tell, and their screen readers offer the actions by themselves. */
export const isKeyPress = (_event: GestureResponderEvent): boolean => false;

/** The screen readers of devices speak their own language, whatever the text is in. */
export const spokenIn = (_language: string | undefined): object => ({});
