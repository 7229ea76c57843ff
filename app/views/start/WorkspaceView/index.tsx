/*
 * Introduces the workspace by icon, name and address, and offers login and registration as far as
 * its settings allow. The settings come from the store, and what the navigator can reach decides
 * as well whether registration is offered. An enabled iframe login changes both ways: login goes
 * to a web page, and registration counts as closed here.
 */
import { StyleSheet, Text, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import { useTitle } from '@/containers/Header/useTitle';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import { getIsRegistrationOpen, getShowLoginButton } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useWorkspaceDomain } from '@/store/useWorkspaceDomain';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { RegisterDisabledComponent } from './RegisterDisabledComponent';
import { ServerAvatar } from './ServerAvatar';

/** The name may come a moment later, and mustn't push the buttons from under a finger. */
const EMPTY_LINE = '\u00a0';

/** Where a workspace introduces itself and offers the ways in that it allows. */
export function WorkspaceView() {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const title = useWorkspaceDomain();
	// The selector builds a new object on each run. Comparing it field by field keeps unrelated
	// changes in the store from drawing the screen again.
	const { server, name, address, icon, hasWebLogin } = useAppSelector(
		({ server, settings }) => ({
			server: server.server,
			name: settings.Site_Name,
			address: settings.Site_Url,
			icon: settings.Assets_favicon_512?.url || settings.Assets_favicon_512?.defaultUrl,
			hasWebLogin: settings.Accounts_iframe_enabled
		}),
		shallowEqual
	);
	const showLoginButton = useAppSelector(getShowLoginButton);
	// With the web login this is false whatever the registration setting says. The replacement
	// component is then mounted, but draws nothing in that case either.
	const isRegistrationOpen = useAppSelector(getIsRegistrationOpen) && !hasWebLogin;
	// When registration is open but this navigator has no such screen, neither the button nor the
	// replacement text appears.
	const canRegister = getReachableRoutes(navigation).has('RegisterView');

	useTitle(title);

	// The web page needs the server's address to open; the native form gets the title for its
	// header.
	function login(): void {
		if (hasWebLogin) navigation.navigate('AuthenticationWebView', { url: server, authType: 'iframe' });
		else navigation.navigate('LoginView', { title });
	}

	return (
		<FormContainer testID='workspace-view'>
			<FormContainerInner>
				<View>
					<ServerAvatar url={server} image={icon} />
					<Text style={[styles.name, { color: colors.fontTitlesLabels }]}>{name || EMPTY_LINE}</Text>
					<Text style={[styles.address, { color: colors.fontSecondaryInfo }]}>{address}</Text>
				</View>
				{showLoginButton && <Button title={i18n.t('Login')} onPress={login} testID='workspace-view-login' />}
				{isRegistrationOpen ? (
					canRegister && (
						<Button
							type='secondary'
							title={i18n.t('Create_account')}
							onPress={() => navigation.navigate('RegisterView', { title })}
							testID='workspace-view-register'
						/>
					)
				) : (
					<RegisterDisabledComponent />
				)}
			</FormContainerInner>
		</FormContainer>
	);
}

const styles = StyleSheet.create({
	name: { ...sharedStyles.textSemibold, ...sharedStyles.textAlignCenter, fontSize: 16, marginBottom: 4 },
	address: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14, marginBottom: 24 }
});
