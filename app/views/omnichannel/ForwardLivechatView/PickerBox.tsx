/*
 * Draws a box that resembles a text field but is a single button. It is given no chosen value: the
 * placeholder is its whole text and its accessible name too.
 */
import { StyleSheet, Text } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface PickerBoxProps {
	placeholder: string;
	onPress: () => void;
	testID: string;
}

/** Looks like a field and leads to the options. */
export function PickerBox({ placeholder, onPress, testID }: PickerBoxProps) {
	const { colors } = useTheme();
	return (
		<Touch
			onPress={onPress}
			accessibilityLabel={placeholder}
			accessibilityRole='button'
			testID={testID}
			style={[styles.box, { borderColor: colors.strokeMedium, backgroundColor: colors.surfaceLight }]}
		>
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{placeholder}</Text>
			<CustomIcon name='chevron-down' size={22} />
		</Touch>
	);
}

/**
 * The text takes the spare width and so pushes the chevron to the far edge. A least height, not a
 * fixed one, lets the box grow with large type.
 */
const styles = StyleSheet.create({
	box: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 8,
		minHeight: 48,
		paddingHorizontal: 12,
		borderWidth: 1,
		borderRadius: 4
	},
	text: { ...sharedStyles.textRegular, flex: 1, fontSize: 16 }
});
