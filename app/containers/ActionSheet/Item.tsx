/*
 * Draws one row of an action sheet and decides what a press on it does. An enabled row hides the
 * sheet and runs its action, while a disabled one shows a message and leaves the sheet open.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { showToast } from '@/lib/signals/toast';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useActionSheetItemHeight } from './detents';
import type { ActionSheetItem } from './options';

interface ItemProps {
	item: ActionSheetItem;
	hide: () => void;
}

export function Item({ item, hide }: ItemProps) {
	const { colors } = useTheme();
	const height = useActionSheetItemHeight();
	const { title, subtitle, icon, danger, enabled = true, right, testID } = item;
	// Being disabled goes before danger, so a disabled destructive row isn't red.
	const color = enabled ? (danger ? colors.fontDanger : colors.fontDefault) : colors.fontDisabled;

	function press(): void {
		// The row isn't disabled for the touch component, since it has to receive the press in
		// order to explain itself.
		if (!enabled) {
			showToast(item.disabledReason || i18n.t('You_dont_have_permission_to_perform_this_action'));
			return;
		}
		// The action may open something else, which must find the sheet on its way out.
		hide();
		// Runs within the same press, without waiting for the exit animation.
		item.onPress();
	}

	// Without a label of its own, a row is read as title and subtitle, such as "Pin. For
	// everybody".
	return (
		<Touch
			onPress={press}
			accessible
			accessibilityRole='button'
			accessibilityLabel={item.accessibilityLabel ?? joinTexts('sentences', title, subtitle)}
			testID={testID}
			style={[styles.row, { height, backgroundColor: colors.surfaceLight }]}
		>
			{icon && <CustomIcon name={icon} size={24} color={color} />}
			<View style={styles.text}>
				<Text numberOfLines={1} style={[styles.title, { color }]}>
					{title}
				</Text>
				{!!subtitle && (
					<Text numberOfLines={1} style={[styles.subtitle, { color: colors.fontSecondaryInfo }]}>
						{subtitle}
					</Text>
				)}
			</View>
			{right && <View style={styles.right}>{right()}</View>}
		</Touch>
	);
}

/**
 * Lines of 22 and 20 make 42, which fits the 48 of a row at normal text size.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, gap: 16 },
	text: { flex: 1 },
	// Some scripts reach out of their line, and a single line is cut off at its box.
	title: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22, paddingVertical: 4, marginVertical: -4 },
	subtitle: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20 },
	right: { marginStart: -4 }
});
