import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import { useTheme } from '@/theme/ThemeContext';

/** The frame of the forms for new rooms: it scrolls, and keeps the focused field above the keyboard. */
export function FormFrame({ children, testID }: { children: ReactNode; testID: string }) {
	const { colors } = useTheme();
	const background = { backgroundColor: colors.surfaceRoom };
	return (
		<SafeAreaContainer testID={testID} style={background}>
			<KeyboardAwareScrollView
				bottomOffset={20}
				style={background}
				contentContainerStyle={styles.content}
				{...scrollViewKeyboardProps}
			>
				{children}
			</KeyboardAwareScrollView>
		</SafeAreaContainer>
	);
}

const styles = StyleSheet.create({ content: { padding: 16 } });
