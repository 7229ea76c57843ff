/*
 * Draws the password form and leaves its rules to useChangePassword, which supplies the values,
 * the validity, the mismatch text and submit. Which fields appear depends on that hook: the
 * current password and the confirmation are each optional. Leaving without a question goes through
 * one function, letGo, which has to run before the navigation that removes the screen. A second
 * hook here takes care of the stack when this screen is its first route.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { KeyboardView } from '@/containers/KeyboardView';
import { PasswordPolicies } from '@/containers/PasswordPolicies';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useChangePassword } from './useChangePassword';

/** A new password: one that the user wants, or one that the workspace demands before it lets them go on. */
export function ChangePasswordView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const navigation = useAppNavigation();
	const form = useChangePassword();
	const { values, needsCurrent, needsConfirmation, mismatch } = form;
	const isAllowed = useSetting('Accounts_AllowPasswordChange');
	// The lazy match ends at the first "://", so the title is the server's address without its
	// scheme. An address that has no "://" stays whole.
	useTitle(useAppSelector(state => state.server.server).replace(/^.*?:\/\//, ''));
	useWayForProfile(form.letGo);

	// Spread first into each field, so what a field sets itself wins. Sending from the keyboard
	// works in any of them and goes to the same submit as the button, which therefore has to do
	// its own checks.
	const common: FormTextInputProps = {
		secureTextEntry: true,
		required: true,
		editable: isAllowed !== false && !form.isSaving,
		containerStyle: [styles.field, !isAllowed && styles.dimmed],
		returnKeyType: 'send',
		onSubmitEditing: form.submit
	};
	return (
		<KeyboardView>
			<SafeAreaContainer testID='change-password-view' style={{ backgroundColor: colors.surfaceRoom }}>
				<ScrollView
					contentContainerStyle={[styles.content, { paddingBottom: 24 + bottom }]}
					testID='change-password-view-list'
					{...scrollViewKeyboardProps}
				>
					<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
						{i18n.t('Create_new_password')}
					</Text>
					<View style={styles.fields}>
						{needsCurrent && (
							<FormTextInput
								{...common}
								label={i18n.t('Current_password')}
								value={values.currentPassword}
								onChangeText={text => form.change('currentPassword', text)}
								autoComplete='current-password'
								testID='change-password-view-current-password'
							/>
						)}
						<FormTextInput
							{...common}
							label={i18n.t('New_Password')}
							value={values.newPassword}
							onChangeText={text => form.change('newPassword', text)}
							error={mismatch}
							showErrorMessage={false}
							autoComplete='new-password'
							testID='change-password-view-new-password'
						/>
						{needsConfirmation && (
							<FormTextInput
								{...common}
								accessibilityLabel={i18n.t('Confirm_your_password')}
								placeholder={i18n.t('Confirm_your_password')}
								value={values.confirmNewPassword}
								onChangeText={text => form.change('confirmNewPassword', text)}
								error={mismatch}
								autoComplete='new-password'
								testID='change-password-view-confirm-new-password'
							/>
						)}
					</View>
					{!!form.passwordPolicies?.length && (
						<PasswordPolicies policies={form.passwordPolicies} isDirty={form.isDirty} password={values.newPassword} />
					)}
					<View>
						<Button
							title={i18n.t('Cancel')}
							type='secondary'
							onPress={() => {
								// Cancelling is already a decision to discard. Were goBack to come
								// first, the guard would still hold and ask about the text that
								// was typed.
								form.letGo();
								navigation.goBack();
							}}
							testID='change-password-view-cancel-button'
						/>
						<Button
							title={i18n.t('Set_new_password')}
							loading={form.isSaving}
							disabled={!form.isValid}
							onPress={form.submit}
							testID='change-password-view-set-new-password-button'
						/>
					</View>
				</ScrollView>
			</SafeAreaContainer>
		</KeyboardView>
	);
}

/** The screen may have been opened by itself. The profile's part of the app mustn't begin with it the next time. */
function useWayForProfile(letGo: () => void): void {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	// The form hands out a new letGo at every render. The stable handler lets the effect depend on
	// leave without removing and adding its listener each time.
	const { leave } = useStableHandlers({
		leave() {
			// Replacing the route removes this screen, so the guard has to be released beforehand
			// or it would hold the replacement back.
			letGo();
			navigation.replace('ProfileView');
		}
	});
	useEffect(() => {
		// With the profile below, the routes are ProfileView and then ChangePasswordView, and
		// nothing needs to be done. Only when ChangePasswordView itself is at index 0 does losing
		// focus swap it for the profile.
		const isFirst = navigation.getState().routes[0]?.name === 'ChangePasswordView';
		if (isMasterDetail || !isFirst) return undefined;
		// The returned function unsubscribes, so the effect's cleanup takes the listener away on
		// unmount or when a dependency changes.
		return navigation.addListener('blur', leave);
	}, [navigation, isMasterDetail, leave]);
}

const styles = StyleSheet.create({
	content: { gap: 24, paddingHorizontal: 16, paddingTop: 32 },
	title: { ...sharedStyles.textBold, fontSize: 24, lineHeight: 32 },
	fields: { gap: 12 },
	field: { marginBottom: 0 },
	dimmed: { opacity: 0.3 }
});
