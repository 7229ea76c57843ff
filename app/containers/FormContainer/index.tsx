/*
 * Lays out forms: an outer part that scrolls and keeps clear of the keyboard and the system's
 * bars, and an inner part that limits the width on tablets. A screen puts the inner one into the
 * outer one as its child, and the version of the app follows below unless it is turned off.
 */
import type { ReactNode } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { isTablet } from '@/platform/device';
import { KeyboardAwareScrollView } from '@/platform/input/KeyboardAwareScrollView';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { AppVersion } from './AppVersion';

/**
 * Other scroll view props are spread after the ones set here and win over them. A
 * contentContainerStyle from the caller therefore replaces the whole style, with its padding at
 * the bottom, and isn't merged with it.
 */
interface FormContainerProps extends ScrollViewProps {
	children: ReactNode;
	testID?: string;
	showAppVersion?: boolean;
}

/** The frame of the screens before the login: it scrolls, and keeps the focused field above the keyboard. */
export function FormContainer({ children, testID, showAppVersion = true, ...rest }: FormContainerProps) {
	const { colors } = useTheme();
	// The space at the bottom is the larger of this inset and 24, not their sum: an inset of 34
	// gives 34, and none gives 24.
	const { bottom } = useSafeAreaInsets();
	const background = { backgroundColor: colors.surfaceRoom };
	return (
		<KeyboardAwareScrollView
			bottomOffset={20}
			style={[sharedStyles.container, background]}
			contentContainerStyle={[
				sharedStyles.containerScrollView,
				styles.content,
				{ paddingBottom: Math.max(SMALLEST_FOOT, bottom) }
			]}
			{...scrollViewKeyboardProps}
			{...rest}
		>
			<SafeAreaContainer testID={testID} style={background}>
				{children}
				{showAppVersion && <AppVersion />}
			</SafeAreaContainer>
		</KeyboardAwareScrollView>
	);
}

interface FormContainerInnerProps {
	children: ReactNode;
	accessibilityLabel?: string;
}

/** The form itself: a narrower column in the middle of a tablet. */
export function FormContainerInner({ children, accessibilityLabel }: FormContainerInnerProps) {
	return (
		<View
			accessibilityLabel={accessibilityLabel}
			style={[sharedStyles.container, isTablet && [sharedStyles.tabletScreenContent, styles.column]]}
		>
			{children}
		</View>
	);
}

const SMALLEST_FOOT = 24;

/**
 * With flexGrow a short form still fills the height of the screen, while a long one can grow
 * beyond it and scroll.
 */
const styles = StyleSheet.create({
	content: { flexGrow: 1 },
	column: { alignSelf: 'center', alignItems: 'stretch' }
});
