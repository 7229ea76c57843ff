/*
 * Renders the login services against a real store filled through its actions, then reads the
 * buttons as a user would meet them. Covered are which services appear, when they fold, how they
 * are named and whether the known providers have icons.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { providers } from '@/services/session/externalLogin';
import { setLoginServices } from '@/store/actions/login';
import { addSettings } from '@/store/actions/settings';
import { rootReducer } from '@/store/rootReducer';
import type { LoginService } from '@/store/types';
import { hasIcon } from '../CustomIcon/IconSet';
import { LoginServices } from '.';

type Service = Partial<LoginService> & { name: string };

/**
 * A service is `oauth_custom` unless it says otherwise, because its own fields are spread last.
 * Services are stored by name, so of two with the same name the later one would remain.
 */
function show(services: readonly Service[], separator = true) {
	const store = createStore(rootReducer);
	store.dispatch(addSettings({ CAS_enabled: true }));
	store.dispatch(
		setLoginServices(
			Object.fromEntries(services.map(service => [service.name, { authType: 'oauth_custom', ...service } as const]))
		)
	);
	render(
		<Provider store={store}>
			<LoginServices separator={separator} />
		</Provider>
	);
}

/**
 * `buttons` reads the labels for screen readers, `texts` what is drawn, which may include the
 * character of an icon.
 */
const buttons = () => screen.queryAllByRole('button').map(button => button.getAttribute('aria-label'));
const texts = () => screen.queryAllByRole('button').map(button => button.textContent);

// After the name of the case come the services, whether a form follows, the expected labels and
// whether the "OR" rule shows. Services that are all hidden leave the login on the web, while four
// without a form are not folded.
test.each<[string, Service[], boolean, string[], boolean]>([
	['nothing', [], true, [], false],
	['a few', [{ name: 'a' }, { name: 'b' }], true, ['Continue with A', 'Continue with B'], true],
	['hidden ones only', [{ name: 'a', hideButtonOnMobile: true }], true, ['Login on web'], true],
	[
		'many without a form',
		['a', 'b', 'c', 'd'].map(name => ({ name })),
		false,
		['Continue with A', 'Continue with B', 'Continue with C', 'Continue with D'],
		false
	]
])('shows %s', (_, services, separator, labels, hasRule) => {
	show(services, separator);
	expect(buttons()).toEqual(labels);
	expect(!!screen.queryByText('OR')).toBe(hasRule);
});

test('many above a form unfold and fold up', async () => {
	show(['a', 'b', 'c', 'd'].map(name => ({ name })));
	// With a form below, three of the four services stay visible and the last button unfolds the
	// rest.
	const folded = ['Continue with A', 'Continue with B', 'Continue with C', 'More options'];
	expect(buttons()).toEqual(folded);
	await userEvent.click(screen.getByText('More options'));
	expect(buttons()).toEqual([...folded.slice(0, 3), 'Continue with D', 'Less options']);
	await userEvent.click(screen.getByText('Less options'));
	expect(buttons()).toEqual(folded);
});

test("the organisation's own logins are called by their names", () => {
	show([
		{ name: 'staff', service: 'saml', authType: 'saml' },
		{ name: 'campus', service: 'cas', authType: 'cas' },
		{ name: 'meteor-developer', authType: 'oauth' }
	]);
	// Cuts off leading characters that aren't letters, digits or underscores, such as the glyph of
	// an icon, so that the names can be compared.
	expect(texts().map(text => text?.replace(/^[^\w]+/, ''))).toEqual(['Staff', 'Campus', 'Continue with Meteor']);
});

// Takes the names from the providers themselves, so a new one without an icon fails here.
// `meteor-developer` is looked up as `meteor-monochromatic`.
test.each([...providers.keys()])('%s has an icon', name => {
	expect(hasIcon(`${name.replace('-developer', '')}-monochromatic`)).toBe(true);
});
