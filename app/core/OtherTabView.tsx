/*
 * Offers one button that moves the app over to this tab. A press first asks `singleTab` what the
 * other tab is busy with, and depending on the answer either shows a question or moves at once.
 * Both ways end in `move`, which locks the button and hands over to the caller through
 * `onTakeOver`.
 */
import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import i18n, { type MessageKey } from '@/i18n';
import { useLanguage } from '@/i18n/useLanguage';
import { Pressable } from '@/platform/elements/Pressable';
import { isOtherTabInCall, isOtherTabNeeded } from '@/platform/storage/singleTab';
import { alert } from '@/platform/window/alert';
import logo from '@/static/images/splash_logo.png';
import { themes } from '@/theme/colors';
import { getTheme, initialTheme } from '@/theme/preferences';
import sharedStyles from '@/theme/sharedStyles';

/** Shown where the app is open in another tab already. Of the app's own parts only the texts are loaded yet. */
export function OtherTabView({ onTakeOver }: { onTakeOver: () => void }) {
	const [isMoving, setMoving] = useState(false);
	// Launch draws this view without a theme provider above it, so the colours come straight from
	// the preferences and not from useTheme.
	const colors = themes[getTheme(initialTheme())];
	useLanguage();

	function move(): void {
		// Set before the handover, so that the button is disabled while it runs. Nothing here sets
		// it back: the view counts on its caller to replace it, as AfterTakeOver does once
		// `takeOver` has resolved.
		setMoving(true);
		onTakeOver();
	}

	// The order matters: a tab that is in a call and also has unsaved changes leads to the
	// question about the call alone. Only when both answers are no does the move go ahead without
	// consent.
	async function askToMove(): Promise<void> {
		if (await isOtherTabInCall()) ask('End_call', 'VoIP_Already_In_Call', 'End_call');
		else if (await isOtherTabNeeded()) ask('Discard_changes', 'Discard_changes_description', 'Discard');
		else move();
	}

	// Cancel has no handler, so it leaves everything as it was and the button can be pressed
	// again. Only the consenting button runs `move`.
	function ask(title: MessageKey, message: MessageKey, consent: MessageKey): void {
		alert(i18n.t(title), i18n.t(message), [
			{ text: i18n.t('Cancel'), style: 'cancel' },
			{ text: i18n.t(consent), style: 'destructive', onPress: move }
		]);
	}

	return (
		<View style={[styles.container, { backgroundColor: colors.surfaceRoom }]}>
			<Image source={logo} style={styles.logo} accessibilityIgnoresInvertColors />
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t('Open_in_another_tab')}
			</Text>
			<Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>
				{i18n.t('Open_in_another_tab_description')}
			</Text>
			<Pressable
				role='button'
				testID='other-tab-view-use-here'
				disabled={isMoving}
				onPress={() => void askToMove()}
				style={[
					styles.button,
					{ backgroundColor: isMoving ? colors.buttonBackgroundPrimaryDisabled : colors.buttonBackgroundPrimaryDefault }
				]}
			>
				<Text style={[styles.label, { color: colors.buttonFontPrimary }]}>{i18n.t('Use_here')}</Text>
			</Pressable>
		</View>
	);
}

const styles = StyleSheet.create({
	container: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
	logo: { width: 96, height: 96, borderRadius: 20, marginBottom: 24 },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 20, lineHeight: 28 },
	text: {
		...sharedStyles.textRegular,
		...sharedStyles.textAlignCenter,
		fontSize: 16,
		lineHeight: 24,
		marginVertical: 12
	},
	button: { minWidth: 200, alignItems: 'center', borderRadius: 4, paddingVertical: 14, paddingHorizontal: 24 },
	label: { ...sharedStyles.textMedium, fontSize: 16 }
});
