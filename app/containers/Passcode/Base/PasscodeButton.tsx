import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface PasscodeButtonProps {
	/** The digit of the key. */
	text?: string;
	icon?: IconName;
	/** What a screen reader calls an icon. */
	label?: string;
	height: number;
	onPress?: () => void;
	testID?: string;
}

/** A key of the keypad. With neither text nor icon it is the room of a key. */
export function PasscodeButton({ text, icon, label, height, onPress, testID }: PasscodeButtonProps) {
	const { colors } = useTheme();
	if (!text && !icon) return <View style={[styles.key, { height }]} />;
	return (
		<Touch
			style={[styles.key, { height }]}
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
		width: 78,
		marginHorizontal: 12,
		borderRadius: 4,
		alignItems: 'center',
		justifyContent: 'center',
		backgroundColor: 'transparent'
	},
	digit: { fontSize: 28 }
});
