import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Switch } from '@/containers/Switch';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface RoomSettingSwitchProps {
	value: boolean;
	disabled?: boolean;
	onValueChange: (value: boolean) => void;
	/** What the switch turns on. */
	leftLabelPrimary: string;
	/** What the present position means for the room. */
	leftLabelSecondary?: string;
	/** What the position lets the user choose. */
	children?: ReactNode;
	testID: string;
}

export function RoomSettingSwitch(props: RoomSettingSwitchProps) {
	const { value, disabled, onValueChange, leftLabelPrimary, leftLabelSecondary = '', children, testID } = props;
	const { colors } = useTheme();
	return (
		<View style={!!children && styles.withMore}>
			<View style={styles.row}>
				<View accessible accessibilityLabel={`${leftLabelPrimary}. ${leftLabelSecondary}. `} style={styles.labels}>
					<Text style={[styles.primary, { color: colors.fontTitlesLabels }]}>{leftLabelPrimary}</Text>
					{!!leftLabelSecondary && (
						<Text style={[styles.secondary, { color: colors.fontSecondaryInfo }]}>{leftLabelSecondary}</Text>
					)}
				</View>
				<Switch
					value={value}
					disabled={disabled}
					onValueChange={onValueChange}
					accessibilityLabel={leftLabelPrimary}
					testID={testID}
				/>
			</View>
			{children}
		</View>
	);
}

const styles = StyleSheet.create({
	withMore: { marginBottom: 16 },
	row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 8 },
	labels: { flex: 1, gap: 2 },
	primary: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22 },
	secondary: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20 }
});
