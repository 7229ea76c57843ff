import { type ColorValue, StyleSheet, Text } from 'react-native';
import { farSide } from '@/platform/window/readingSide';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ListItem, type ListItemOptions, type ListItemTexts } from './ListItem';

export type ListValueProps = ListItemTexts &
	Omit<ListItemOptions, 'right' | 'rightContainerStyle' | 'additionalAccessibilityLabel'> & {
		/** Comes translated. */
		value: string | undefined;
		valueColor?: ColorValue;
	};

/** A row that shows at its end what is chosen. */
export function ListValue({ value, valueColor, ...rest }: ListValueProps) {
	const { colors } = useTheme();
	return (
		<ListItem
			{...rest}
			right={() => <Text style={[styles.value, { color: valueColor ?? colors.fontHint }]}>{value}</Text>}
			rightContainerStyle={styles.end}
			additionalAccessibilityLabel={value}
		/>
	);
}

const styles = StyleSheet.create({
	// A long value takes several lines and leaves room for the title.
	end: { flexShrink: 1, maxWidth: '60%' },
	value: { ...sharedStyles.textRegular, flexShrink: 1, minWidth: 0, fontSize: 16, textAlign: farSide }
});
