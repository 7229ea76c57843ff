/*
 * Shows the generated password of the current workspace, lets the user copy it, and forgets it
 * once they confirm that they have saved it. The password is read from the preferences on opening
 * and kept in state from then on. Copying and reading the explanation change nothing that is
 * stored; only finish does, and it also clears the banner and leaves the screen.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import UserPreferences from '@/database/userPreferences';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { E2E_RANDOM_PASSWORD_KEY } from '@/lib/storageKeys';
import { useWorkspace } from '@/server/useWorkspace';
import { encryptionSetBanner } from '@/store/actions/encryption';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { copyPassword } from '../copyPassword';

/** The password that this device has made for the user's keys. It offers it until the user says that they have saved it. */
export function E2ESaveYourPasswordView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const navigation = useAppNavigation();
	const dispatch = useDispatch();
	// The server is part of the key, so that the passwords of several workspaces don't overwrite
	// each other.
	const key = `${useWorkspace().server}-${E2E_RANDOM_PASSWORD_KEY}`;
	// Read once, on the first render. finish deletes the stored entry while the screen is still
	// up, and a fresh read would blank the text as it closes. A missing entry gives an empty
	// string, which copyPassword ignores.
	const [password] = useState(() => UserPreferences.getString(key) ?? '');
	useSheetHeader({
		title: i18n.t('Save_Your_E2E_Password'),
		closes: true,
		closeTestID: 'e2e-save-your-password-view-close'
	});

	function copy(): void {
		logEvent(events.E2E_SAVE_PW_COPY);
		copyPassword(password);
	}
	function explain(): void {
		logEvent(events.E2E_SAVE_PW_HOW_IT_WORKS);
		navigation.navigate('E2EHowItWorksView');
	}
	function finish(): void {
		logEvent(events.E2E_SAVE_PW_SAVED);
		// The screen can't offer the password again after this, so it hangs on the user's own
		// confirmation and not on copying.
		UserPreferences.removeItem(key);
		// Without an argument the action empties the banner; encryption itself stays enabled.
		dispatch(encryptionSetBanner());
		navigation.goBack();
	}

	return (
		<SafeAreaContainer testID='e2e-save-password-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<ScrollView contentContainerStyle={[styles.content, { paddingBottom: 12 + bottom }]} {...scrollViewKeyboardProps}>
				<View style={styles.group}>
					<Text style={[styles.warning, { color: colors.fontDanger }]}>
						{i18n.t('Save_Your_Encryption_Password_warning')}
					</Text>
					<View style={styles.passwordBlock}>
						<Text style={[styles.text, { color: colors.fontDefault }]}>{i18n.t('Your_password_is')}</Text>
						<Text
							selectable
							style={[styles.password, { color: colors.fontTitlesLabels, backgroundColor: colors.surfaceNeutral }]}
						>
							{password}
						</Text>
						<Button small type='secondary' title={i18n.t('Copy')} onPress={copy} />
					</View>
					<Text style={[styles.text, { color: colors.fontDefault }]}>
						{i18n.t('Save_Your_Encryption_Password_info')}
					</Text>
				</View>
				<View>
					<Button
						type='secondary'
						title={i18n.t('How_It_Works')}
						onPress={explain}
						testID='e2e-save-password-view-how-it-works'
					/>
					<Button
						title={i18n.t('I_Saved_My_E2E_Password')}
						onPress={finish}
						testID='e2e-save-password-view-saved-password'
					/>
				</View>
			</ScrollView>
		</SafeAreaContainer>
	);
}

/**
 * flexGrow lets the content fill a tall screen, where space-between pushes the buttons to the
 * bottom. If the content is taller than the screen it scrolls instead, and the gap of 24 still
 * parts the two groups.
 */
const styles = StyleSheet.create({
	content: { flexGrow: 1, justifyContent: 'space-between', gap: 24, paddingHorizontal: 16, paddingTop: 24 },
	group: { gap: 24 },
	warning: { ...sharedStyles.textSemibold, ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 24 },
	passwordBlock: { alignItems: 'center', gap: 12 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14, lineHeight: 20 },
	password: {
		...sharedStyles.textAlignCenter,
		fontFamily: 'monospace',
		fontSize: 24,
		lineHeight: 32,
		paddingHorizontal: 12,
		paddingVertical: 8,
		borderRadius: 4
	}
});
