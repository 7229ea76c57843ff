/*
 * Lays out the registration screen: login services first, then the form, then a way to the login
 * for those who have an account. It holds no form state of its own; the fields and the sending
 * belong to RegisterForm. The workspace's domain serves as a fallback for the title, and the store
 * decides whether the login button is shown.
 */
import { useLayoutEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { LoginServices } from '@/containers/LoginServices';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { getShowLoginButton } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useWorkspaceDomain } from '@/store/useWorkspaceDomain';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { RegisterForm } from './RegisterForm';

/** Creates an account on the current workspace, or leads to signing in with one from elsewhere. */
export function RegisterView() {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const { params } = useAppRoute<'RegisterView'>();
	const domain = useWorkspaceDomain();
	// Only a missing title falls back to the domain; an empty string would be kept.
	const title = params?.title ?? domain;
	const showLoginButton = useAppSelector(getShowLoginButton);

	// A layout effect sets the options before the screen is painted, so the header doesn't first
	// appear with another title. It runs again when the title changes, as the domain may.
	useLayoutEffect(() => {
		navigation.setOptions({
			title,
			headerRight: () => (
				<HeaderButton.Legal navigation={navigation} accessibilityLabel={i18n.t('Legal')} testID='register-view-more' />
			)
		});
	}, [navigation, title]);

	// The login screen is given the domain as its title, even if this screen was opened with a
	// title of its own.
	return (
		<FormContainer testID='register-view'>
			<FormContainerInner accessibilityLabel={i18n.t('Sign_Up')}>
				<LoginServices separator />
				<Text role='heading' style={[styles.heading, { color: colors.fontTitlesLabels }]}>
					{i18n.t('Sign_Up')}
				</Text>
				<RegisterForm />
				{showLoginButton && (
					<View style={styles.login}>
						<Text style={[styles.caption, { color: colors.fontSecondaryInfo }]}>
							{i18n.t('Already_have_an_account')}
						</Text>
						<Button
							type='secondary'
							title={i18n.t('Login')}
							onPress={() => navigation.navigate('LoginView', { title: domain })}
							style={styles.button}
							testID='register-view-login'
						/>
					</View>
				)}
			</FormContainerInner>
		</FormContainer>
	);
}

const styles = StyleSheet.create({
	heading: { ...sharedStyles.textBold, fontSize: 24, lineHeight: 36 },
	login: { gap: 12, marginBottom: 32 },
	caption: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 14, lineHeight: 22 },
	button: { marginBottom: 0 }
});
