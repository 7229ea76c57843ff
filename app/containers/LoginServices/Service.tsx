/*
 * Draws the sign-in button of one service and starts that service's login when it is pressed.
 * Service works out the icon, colour and text from the service's record; a press then goes through
 * the signInWith table, which picks the handler by authType. The workspace's options travel along
 * with the press, and each handler takes from them what it needs.
 */
import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { capitalize } from '@/lib/text';
import {
	onPressAppleLogin,
	onPressCas,
	onPressCustomOAuth,
	onPressSaml,
	providers
} from '@/services/session/externalLogin';
import { giveUpLogin } from '@/services/session/login';
import type { LoginService } from '@/store/types';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ButtonService } from './ButtonService';

/** What the workspace has set for its services. */
export interface ServiceOptions {
	/** The workspace's address. */
	server: string;
	/**
	 * Reaches the provider as urlOption for every service of type oauth, not just for GitLab.
	 */
	Gitlab_URL?: string;
	/**
	 * Decides only how the button is worded. A press signs in by authType, whatever this says.
	 */
	CAS_enabled?: boolean;
	CAS_login_url?: string;
}

interface ServiceProps extends ServiceOptions {
	service: LoginService;
}

export function Service({ service, ...options }: ServiceProps) {
	const { colors } = useTheme();
	// Only for show: the icon of 'meteor-developer' becomes `meteor-monochromatic`, while the
	// lookup in providers still goes by the unchanged service.name.
	const name = service.name === 'meteor-developer' ? 'meteor' : service.name;
	const isSaml = service.service === 'saml';
	// Both belong to the organisation itself, whose people know them by their names.
	const isOwnLogin = isSaml || (service.service === 'cas' && options.CAS_enabled);
	const title = <Text style={[styles.name, isSaml && { color: service.buttonLabelColor }]}>{capitalize(name)}</Text>;
	return (
		<ButtonService
			authType={service.authType}
			icon={`${name}-monochromatic`}
			backgroundColor={(isSaml && service.buttonColor) || colors.buttonBackgroundSecondaryDefault}
			buttonText={
				isOwnLogin ? (
					title
				) : (
					<Text>
						{i18n.t('Continue_with').trimEnd()} {title}
					</Text>
				)
			}
			accessibilityLabel={joinTexts('words', i18n.t('Continue_with'), capitalize(name))}
			onPress={() => {
				// Comes before the handler, so that a login begun earlier is given up first and
				// the new one is not.
				giveUpLogin();
				signInWith[service.authType](service, options);
			}}
		/>
	);
}

/**
 * Being a Record over authType, it doesn't compile while a type lacks its handler. It may stand
 * below Service because it is read only at a press, when the module has long been evaluated.
 */
const signInWith: Record<LoginService['authType'], (service: LoginService, options: ServiceOptions) => void> = {
	oauth: (service, { server, Gitlab_URL }) => {
		// One without a name goes by the text of its button.
		const signIn = providers.get(service.name) ?? providers.get(service.service ?? '');
		// A service that has no provider under either key starts nothing here.
		signIn?.({ service, server, urlOption: Gitlab_URL });
	},
	oauth_custom: (loginService, { server }) => onPressCustomOAuth({ loginService, server }),
	saml: (loginService, { server }) => onPressSaml({ loginService, server }),
	cas: (_, { server, CAS_login_url = '' }) => onPressCas({ casLoginUrl: CAS_login_url, server }),
	apple: () => void onPressAppleLogin()
};

const styles = StyleSheet.create({ name: sharedStyles.textSemibold });
