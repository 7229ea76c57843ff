/*
 * Puts a form's fields into a safe area with a keyboard-aware scroller inside, both in the same
 * background colour. The bottom inset is added to the padding of the scrolled content: with an
 * inset of 34 the space below the last field is 16 + 34 = 50.
 */
import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import { useTheme } from '@/theme/ThemeContext';

/** The frame of the forms for new rooms: it scrolls, and keeps the focused field above the keyboard. */
export function FormFrame({ children, testID }: { children: ReactNode; testID: string }) {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const background = { backgroundColor: colors.surfaceRoom };
	return (
		<SafeAreaContainer testID={testID} style={background}>
			<KeyboardAwareScrollView
				bottomOffset={20}
				style={background}
				contentContainerStyle={{ padding: PADDING, paddingBottom: PADDING + bottom }}
				{...scrollViewKeyboardProps}
			>
				{children}
			</KeyboardAwareScrollView>
		</SafeAreaContainer>
	);
}

/**
 * Declared below its use, which works because it is read only when the component renders.
 */
const PADDING = 16;
