import type { ScrollViewProps } from 'react-native';

/** For whatever scrolls and holds fields: a tap reaches the control under it, and a drag down closes the keyboard. */
export const scrollViewKeyboardProps = {
	keyboardShouldPersistTaps: 'handled',
	keyboardDismissMode: 'interactive'
} as const satisfies ScrollViewProps;
