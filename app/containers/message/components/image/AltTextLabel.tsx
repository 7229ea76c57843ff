/*
 * Puts a small button in the lower end corner of whatever holds it, and a press opens an action
 * sheet with the full description. The sheet's content is an element made at the press, so it
 * carries the text as it was then.
 */
import { StyleSheet, Text, View } from 'react-native';
import { showActionSheetRef } from '@/containers/ActionSheet';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import sharedStyles from '@/theme/sharedStyles';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';

interface AltTextLabelProps {
	altText?: string;
	testID?: string;
}

/** Opens what a picture shows, in words. */
export function AltTextLabel({ altText, testID }: AltTextLabelProps) {
	const { colors } = useTheme();
	// A missing or empty description gives no button, so a press can't open an empty sheet.
	if (!altText) return null;
	return (
		<Pressable
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Alt_text')}
			onPress={() => showActionSheetRef({ name: i18n.t('Alt_text'), children: <AltTextSheet altText={altText} /> })}
			hitSlop={BUTTON_HIT_SLOP}
			style={[styles.badge, { backgroundColor: colors.surfaceNeutral }]}
			testID={testID}
		>
			<Text style={[styles.badgeText, { color: colors.fontTitlesLabels }]}>{i18n.t('Alt')}</Text>
		</Pressable>
	);
}
AltTextLabel.displayName = 'AltTextLabel';

/**
 * Reads the theme itself, as it is drawn in the action sheet and not within the label.
 */
function AltTextSheet({ altText }: { altText: string }) {
	const { colors } = useTheme();
	return (
		<View style={sharedStyles.containerScrollView}>
			<Text style={[styles.title, { color: colors.fontTitlesLabels }]}>{i18n.t('Alt_text')}</Text>
			<Text style={[styles.text, { color: colors.fontDefault }]}>{altText}</Text>
		</View>
	);
}

/**
 * The badge is placed against its parent, and `end` puts it on the left in right-to-left layouts.
 * Its least height equals the line height of 20, so it can grow with larger text.
 */
const styles = StyleSheet.create({
	badge: {
		position: 'absolute',
		bottom: 12,
		end: 12,
		minHeight: 20,
		paddingHorizontal: 4,
		borderRadius: 4,
		justifyContent: 'center'
	},
	badgeText: { ...sharedStyles.textBold, fontSize: 14, lineHeight: 20 },
	title: { ...sharedStyles.textSemibold, fontSize: 16, lineHeight: 24, marginBottom: 12 },
	text: { ...sharedStyles.textRegular, fontSize: 16, lineHeight: 24 }
});
