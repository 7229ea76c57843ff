import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { LocalAuthConstants } from '@/services/session/localAuthentication';
import { useTheme } from '@/theme/ThemeContext';
import { keypadRow } from './keypadRow';

const { PASSCODE_LENGTH } = LocalAuthConstants;
const positions = Array.from({ length: PASSCODE_LENGTH }, (_, index) => index);

interface PasscodeDotsProps {
	/** What a screen reader calls the entry. */
	label: string;
	/** How many digits have been entered. */
	filled: number;
	style: Animated.WithAnimatedValue<StyleProp<ViewStyle>>;
}

export function PasscodeDots({ label, filled, style }: PasscodeDotsProps) {
	const { colors } = useTheme();
	return (
		<Animated.View
			accessible
			accessibilityRole='progressbar'
			accessibilityLabel={label}
			aria-valuemin={0}
			aria-valuemax={PASSCODE_LENGTH}
			aria-valuenow={Math.min(filled, PASSCODE_LENGTH)}
			style={[keypadRow, styles.dots, style]}
		>
			{positions.map(position => (
				<View
					key={position}
					style={
						position < filled
							? [styles.filled, { backgroundColor: colors.fontHint }]
							: [styles.empty, { backgroundColor: colors.strokeLight, borderColor: colors.fontHint }]
					}
				/>
			))}
		</Animated.View>
	);
}

const styles = StyleSheet.create({
	dots: { height: 16, marginTop: 24, marginBottom: 40 },
	// Both take the same width, so that the row stays where it is while it fills.
	filled: { width: 16, height: 16, borderRadius: 8, marginHorizontal: 8 },
	// In dark themes the places would show too little without their edge.
	empty: { width: 12, height: 12, borderRadius: 6, borderWidth: 1, marginHorizontal: 10 }
});
