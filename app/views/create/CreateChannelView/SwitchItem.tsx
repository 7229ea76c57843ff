import { StyleSheet, Text, View } from 'react-native';
import { Switch } from '@/containers/Switch';
import i18n, { type MessageKey } from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface SwitchItemProps {
	id: 'type' | 'broadcast' | 'readonly' | 'encrypted';
	label: MessageKey;
	hint: MessageKey;
	value: boolean;
	onValueChange: (value: boolean) => void;
	disabled?: boolean;
}

/** A switch with its name, and what it means for the room. */
export function SwitchItem({ id, label, hint, value, onValueChange, disabled = false }: SwitchItemProps) {
	const { colors } = useTheme();
	const testID = `create-channel-${id}`;
	return (
		<View style={styles.row}>
			<View accessible accessibilityLabel={`${i18n.t(label)}, ${i18n.t(hint)}`} style={styles.texts}>
				<Text style={[styles.label, { color: colors.fontTitlesLabels }]}>{i18n.t(label)}</Text>
				<Text testID={`${testID}-hint`} style={[styles.hint, { color: colors.fontSecondaryInfo }]}>
					{i18n.t(hint)}
				</Text>
			</View>
			<Switch
				value={value}
				onValueChange={onValueChange}
				disabled={disabled}
				accessibilityLabel={i18n.t(label)}
				testID={testID}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 8 },
	texts: { flex: 1, gap: 2 },
	label: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22 },
	hint: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20 }
});
