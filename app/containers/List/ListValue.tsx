import { type ColorValue, StyleSheet, Text } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ListItem, type ListItemOptions, type ListItemTexts } from './ListItem';

export type ListValueProps = ListItemTexts &
	Omit<ListItemOptions, 'right' | 'additionalAccessibilityLabel'> & {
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
			additionalAccessibilityLabel={value}
		/>
	);
}

const styles = StyleSheet.create({ value: { ...sharedStyles.textRegular, fontSize: 16 } });
