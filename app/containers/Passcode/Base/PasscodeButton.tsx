import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export const KEY_MARGIN = 12;

export interface KeySize {
	readonly width: number;
	readonly height: number;
}

interface PasscodeButtonProps {
	/** The digit of the key. */
	text?: string;
	icon?: IconName;
	/** What a screen reader calls an icon. */
	label?: string;
	size: KeySize;
	onPress?: () => void;
	testID?: string;
}

/** A key of the keypad. With neither text nor icon it is the room of a key. */
export function PasscodeButton({ text, icon, label, size, onPress, testID }: PasscodeButtonProps) {
	const { colors } = useTheme();
	if (!text && !icon) return <View style={[styles.key, size]} />;
	return (
		<Touch
			style={[styles.key, size]}
			underlayColor={colors.buttonBackgroundSecondaryDefault}
			rippleColor={colors.buttonBackgroundSecondaryPress}
			accessibilityLabel={label}
			onPress={onPress}
			testID={testID ?? `passcode-button-${text}`}
		>
			{icon ? (
				<CustomIcon name={icon} size={36} />
			) : (
				<Text style={[sharedStyles.textRegular, styles.digit, { color: colors.fontDefault }]}>{text}</Text>
			)}
		</Touch>
	);
}

const styles = StyleSheet.create({
	key: {
		marginHorizontal: KEY_MARGIN,
		borderRadius: 4,
		alignItems: 'center',
		justifyContent: 'center',
		backgroundColor: 'transparent'
	},
	digit: { fontSize: 28 }
});
