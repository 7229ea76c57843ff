/*
 * Checks the selectors on states made by the root reducer. The first test calls
 * `getShowLoginButton` directly on a composed state. The second sends an action through a real
 * store and reads the user from a component and from a saga.
 */
import { act, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { applyMiddleware, legacy_createStore } from 'redux';
import createSagaMiddleware from 'redux-saga';
import { setUser } from './actions/login';
import { addSettings } from './actions/settings';
import { appSelector } from './appSelector';
import { mapOf } from './maps';
import { type RootState, rootReducer } from './rootReducer';
import { getShowLoginButton, getUserSelector } from './selectors';
import { useAppSelector } from './useAppSelector';

const Name = () => useAppSelector(getUserSelector).name;

/**
 * `as const` keeps 'oauth' a literal, as the type of `authType` demands.
 */
const github = { github: { name: 'github', authType: 'oauth' } } as const;

test.each([
	['no way at all', {}, {}, false],
	['the form', { Accounts_ShowFormLogin: true }, {}, true],
	['a service', { Accounts_ShowFormLogin: false }, github, true],
	['the page of the workspace', { Accounts_iframe_enabled: true }, {}, true]
])('the login button with %s', (_title, settings, services, expected) => {
	// `login` is taken out so that its services can be replaced without an action.
	const { login, ...rest } = rootReducer(undefined, addSettings(settings));
	expect(
		getShowLoginButton({
			...rest,
			login: { ...login, services: mapOf<RootState['login']['services'][string]>(services) }
		})
	).toBe(expected);
});

test('components and flows read the current state', async () => {
	const flows = createSagaMiddleware();
	// The saga middleware must be applied to a store before `flows.run` may be called.
	const store = legacy_createStore(rootReducer, undefined, applyMiddleware(flows));
	render(
		<Provider store={store}>
			<Name />
		</Provider>
	);

	// `act` applies the component's update before the text is looked for.
	act(() => void store.dispatch(setUser({ name: 'Ann' })));

	expect(screen.getByText('Ann')).toBeTruthy();
	const reading = flows.run(function* () {
		return yield* appSelector(getUserSelector);
	});
	expect(await reading.toPromise()).toEqual({ name: 'Ann' });
});
