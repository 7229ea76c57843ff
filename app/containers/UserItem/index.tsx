import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { SafePart } from '@/containers/SafePart';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { roundToPixel } from '@/platform/window/windowMetrics';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface UserItemProps {
	name: string;
	username: string;
	onPress?: () => void;
	onLongPress?: () => void;
	/** Shows whether the user is picked. */
	icon?: IconName | null;
	iconColor?: string;
	isChecked?: boolean;
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

/** Somebody in a list of people. */
export const UserItem = (props: UserItemProps) => (
	<SafePart shown={props.username} style={styles.broken}>
		<Row {...props} />
	</SafePart>
);

function Row(props: UserItemProps) {
	const { name, username, onPress, onLongPress, icon, iconColor, isChecked, style, testID } = props;
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	return (
		<Touch
			testID={testID}
			accessibilityLabel={icon ? joinTexts('words', name, i18n.t(isChecked ? 'Selected' : 'Unselected')) : name}
			onPress={onPress}
			onLongPress={onLongPress}
			style={[styles.row, { height: roundToPixel(ROW_HEIGHT * fontScale) }, style]}
		>
			<Avatar text={username} size={30} accessible={false} />
			<Text numberOfLines={1} style={[styles.name, { color: colors.fontDefault }]}>
				{name}
			</Text>
			{icon && <CustomIcon name={icon} size={22} color={iconColor ?? colors.fontHint} />}
		</Touch>
	);
}

const ROW_HEIGHT = 54;

const styles = StyleSheet.create({
	broken: { padding: 16 },
	row: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16 },
	name: { ...sharedStyles.textMedium, flex: 1, fontSize: 16 }
});
