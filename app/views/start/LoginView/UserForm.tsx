/*
 * Draws the form for signing in by name and password and turns a filled-in submission into a login
 * request for the store. The answer comes back by the same way: the login state drives the
 * button's spinner, while useLoginFailure reports a refusal and asks the form for the name as it
 * stands at that moment. Below the form, the ways to a new password or a new account depend on
 * both the workspace's settings and the screens that the navigator can reach.
 */
import { useEffect } from 'react';
import { useForm } from 'react-hook-form';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { ControlledFormTextInput, focusField } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { giveUpLogin } from '@/services/session/login';
import { loginRequest } from '@/store/actions/login';
import { getIsRegistrationOpen } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useWorkspaceDomain } from '@/store/useWorkspaceDomain';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useLoginFailure } from './useLoginFailure';

/** Signs in by name and password, and leads on those who can't. */
export function UserForm({ initialUser = '' }: { initialUser?: string }) {
	const { colors } = useTheme();
	const dispatch = useDispatch();
	const navigation = useAppNavigation();
	const reachable = getReachableRoutes(navigation);
	const title = useWorkspaceDomain();
	const settings = useAppSelector(state => state.settings);
	// A moment passes between the login and the first screen behind it.
	const isSigningIn = useAppSelector(({ login }) => login.isFetching || login.isAuthenticated);
	const isRegistrationOpen = useAppSelector(getIsRegistrationOpen);
	// Checking on every change keeps isValid current while somebody types, and the submit button
	// depends on it. The default values count for the first render, so an initialUser that changes
	// later doesn't reach the field.
	const { control, formState, getValues, handleSubmit } = useForm({
		mode: 'onChange',
		defaultValues: { user: initialUser, password: '' }
	});
	// A function rather than the name itself, because the name is wanted when the failure arrives,
	// perhaps long after this render.
	useLoginFailure(() => getValues('user'));
	// The effect does nothing on mounting. It returns giveUpLogin as its cleanup, which therefore
	// runs when the form goes away.
	useEffect(() => giveUpLogin, []);

	// The callback runs after both required fields have passed validation. The keyboard's send key
	// gets here too, whatever the state of the button, so a login under way has to be checked for
	// here or a second request would go out.
	const submit = handleSubmit(({ user, password }) => {
		if (isSigningIn) return;
		dismissKeyboard();
		dispatch(loginRequest({ user, password }));
	});
	const caption = [styles.caption, { color: colors.fontSecondaryInfo }];

	// With registration open but RegisterView out of reach, neither the link nor the replacement
	// text shows. The text belongs to closed registration alone.
	return (
		<>
			<Text role='heading' style={[styles.heading, { color: colors.fontTitlesLabels }]}>
				{i18n.t('Login')}
			</Text>
			<ControlledFormTextInput
				control={control}
				name='user'
				rules={{ required: true }}
				label={i18n.t('Username_or_email')}
				placeholder={settings.Accounts_EmailOrUsernamePlaceholder}
				keyboardType='email-address'
				textContentType='username'
				autoComplete='username'
				returnKeyType='next'
				submitBehavior='submit'
				onSubmitEditing={() => focusField(control, 'password')}
				testID='login-view-email'
			/>
			<ControlledFormTextInput
				control={control}
				name='password'
				rules={{ required: true }}
				label={i18n.t('Password')}
				placeholder={settings.Accounts_PasswordPlaceholder}
				secureTextEntry
				textContentType='password'
				autoComplete='password'
				importantForAutofill='yes'
				returnKeyType='send'
				onSubmitEditing={submit}
				testID='login-view-password'
			/>
			<Button
				title={i18n.t('Login')}
				style={styles.submit}
				disabled={!formState.isValid}
				loading={isSigningIn}
				onPress={submit}
				testID='login-view-submit'
			/>

			<View style={styles.otherWays}>
				{settings.Accounts_PasswordReset && reachable.has('ForgotPasswordView') && (
					<View>
						<Text style={caption}>{i18n.t('Forgot_password')}</Text>
						<Button
							type='secondary'
							title={i18n.t('Reset_password')}
							onPress={() => navigation.navigate('ForgotPasswordView', { title })}
							testID='login-view-forgot-password'
						/>
					</View>
				)}
				{isRegistrationOpen ? (
					reachable.has('RegisterView') && (
						<View>
							<Text style={caption}>{i18n.t('You_dont_have_account')}</Text>
							<Button
								type='secondary'
								title={i18n.t('Create_account')}
								onPress={() => navigation.navigate('RegisterView', { title })}
								testID='login-view-register'
							/>
						</View>
					)
				) : (
					<Text style={[styles.registrationText, { color: colors.fontSecondaryInfo }]}>
						{settings.Accounts_RegistrationForm_LinkReplacementText}
					</Text>
				)}
			</View>
		</>
	);
}

/**
 * The shared text styles are spread first, so that the sizes and margins after them win.
 */
const styles = StyleSheet.create({
	heading: { ...sharedStyles.textBold, fontSize: 22, lineHeight: 28, marginBottom: 24 },
	submit: { marginTop: 12, marginBottom: 0 },
	otherWays: { marginTop: 32, gap: 20 },
	caption: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 14, marginBottom: 12 },
	registrationText: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 }
});
