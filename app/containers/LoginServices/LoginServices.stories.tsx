/*
 * Shows the parts of the login services as stories: the separator, the single buttons and the
 * whole list, both folded and unfolded. The services are fixed samples and the presses do nothing,
 * so the stories need no login.
 */
import { Text, View } from 'react-native';
import i18n from '@/i18n';
import type { LoginService } from '@/store/types';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { InTheme } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { themes } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';
import { ButtonService } from './ButtonService';
import { ServiceList } from './ServiceList';
import { ServicesSeparator } from './ServicesSeparator';

export default {
	title: 'Login Services',
	// As on the screens that have them.
	decorators: [
		Story => (
			<View style={{ padding: 16 }}>
				<Story />
			</View>
		)
	]
} satisfies StoryGroup;

/**
 * The name also serves as the id, which the button story uses as its React key, so names have to
 * differ.
 */
const oauth = (name: string): LoginService => ({
	_id: name,
	name,
	clientId: `${name}-123`,
	buttonLabelText: '',
	buttonColor: '',
	buttonLabelColor: '',
	custom: false,
	authType: 'oauth'
});

/**
 * For `apple`, the overrides have to follow the spread, or the `oauth` type of the helper would
 * win. There are four services, matching the `totalServices` given to the separators.
 */
const services: LoginService[] = [
	oauth('github'),
	oauth('gitlab'),
	oauth('google'),
	{
		...oauth('apple'),
		buttonLabelText: 'Sign in with Apple',
		buttonColor: '#000',
		buttonLabelColor: '#FFF',
		authType: 'apple'
	}
];

const nothing = () => {};

/**
 * Both states of the separator, one above the other, to compare how it offers to unfold and to
 * fold up.
 */
export const Separators = () => (
	<>
		<ServicesSeparator separator collapsed totalServices={4} onPress={nothing} />
		<ServicesSeparator separator collapsed={false} totalServices={4} onPress={nothing} />
	</>
);

/** Their ground is that of the light theme. */
export const ServicesList = () => (
	<InTheme theme='light'>
		{services.map(({ _id, name, authType }) => (
			<ButtonService
				key={_id}
				authType={authType}
				icon={`${name}-monochromatic`}
				backgroundColor={themes.light.surfaceTint}
				buttonText={<Text style={sharedStyles.textSemibold}>{`${i18n.t('Continue_with')} ${name}`}</Text>}
				accessibilityLabel={name}
				onPress={nothing}
			/>
		))}
	</InTheme>
);

/**
 * The settings of the workspace that both list stories share, with CAS turned off.
 */
const workspace = { server: DEMO_WORKSPACE, CAS_enabled: false, CAS_login_url: '', Gitlab_URL: '' };

/**
 * The list starts folded here and unfolded in the next story. Everything else is the same, so a
 * difference between the two comes from `collapsed`.
 */
export const ServiceListCollapsed = () => (
	<ServiceList {...workspace} services={services} collapsed showLoginOnWebButton />
);

export const ServiceListUncollapsed = () => (
	<ServiceList {...workspace} services={services} collapsed={false} showLoginOnWebButton />
);
