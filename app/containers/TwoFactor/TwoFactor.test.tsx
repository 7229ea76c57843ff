/*
 * Plays both sides of the second factor: `ask` stands for a server call that needs a code, and the
 * user's typing and clicking answers it. Each test follows the call's promise to its end, since a
 * question that vanishes from the screen without settling its call would leave that call hanging.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { type TwoFactorQuestion, twoFactor } from '@/server/calls/twoFactor';
import { logout, setUser } from '@/store/actions/login';
import { selectServerRequest } from '@/store/actions/server';
import { type AppStore, initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { TwoFactor } from '.';

/** Gives back what becomes of the waiting call. */
function ask(question: Partial<TwoFactorQuestion>): { outcome?: Promise<string> } {
	// The promise is put into an object because the callback of `act` returns nothing. If it
	// returned the promise, `act` would wait for an answer that is typed only later.
	const call: { outcome?: Promise<string> } = {};
	act(() => {
		call.outcome = twoFactor({ invalid: false, ...question }).then(
			({ twoFactorCode }) => twoFactorCode,
			() => 'cancelled'
		);
	});
	return call;
}

const field = () => screen.getByTestId('two-factor-input');
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));

beforeEach(() => {
	// Each test gets a new store, made before the render because the provider takes it there.
	initStore(legacy_createStore(rootReducer) as AppStore);
	render(
		<Provider store={store}>
			<TwoFactor />
		</Provider>
	);
});

test.each([
	['its workspace', selectServerRequest('https://other.example', '8.4.0')],
	["the user's session", logout(true)]
])('the question goes with %s', async (_, end) => {
	// The user is set before the question is asked: a change of user id ends the session, and
	// would cancel the question too early.
	act(() => void store.dispatch(setUser({ id: 'alice' })));
	const { outcome } = ask({ method: 'email', params: { user: 'alice' } });
	act(() => void store.dispatch(end));
	expect(screen.queryByTestId('two-factor')).toBeNull();
	expect(await outcome).toBe('cancelled');
});

// Codes remain text, so the leading zeros of "007042" survive. "constructor" stands for an unknown
// method whose name plain objects inherit, and the password has a letter outside ASCII, so its
// hash depends on the encoding.
test.each([
	['totp', '007042', '007042'],
	['totp', '007 042', '007042'],
	[undefined, 'any text', 'any text'],
	['constructor', 'x', 'x'],
	['password', 'pässword', '3478267b5612791b40988906b3a7897eb6ab501e04b95ed32f99d0afdf669d9c']
])('the answer for the method %p', async (method, typed, answer) => {
	const { outcome } = ask({ method });
	expect(field()).toHaveProperty('type', method === 'password' ? 'password' : 'text');
	// Nothing is typed yet: the press must be refused and the call must go on waiting.
	await press('Verify');
	expect(await screen.findByText('Code required')).toBeTruthy();
	await userEvent.type(field(), `${typed}{Enter}`);
	expect(await outcome).toBe(answer);
	expect(screen.queryByTestId('two-factor')).toBeNull();
});

test('a wrong code asks again, with an empty field that says so', async () => {
	const { outcome } = ask({ method: 'totp' });
	await userEvent.type(field(), '111111');
	await press('Verify');
	await outcome;
	ask({ method: 'totp', invalid: true });
	await screen.findByText('Invalid code');
	expect(document.getElementById('announcements')?.textContent).toContain('Invalid code');
	expect(field()).toHaveProperty('value', '');
});

test('of two requests the newer one is answered, and the other call ends', async () => {
	const older = ask({ method: 'totp' });
	await userEvent.type(field(), '123');
	const newer = ask({ method: 'totp' });
	expect(await older.outcome).toBe('cancelled');
	// The digits typed for the older request mustn't carry over to the newer one.
	expect(field()).toHaveProperty('value', '');
	await press('Cancel');
	expect(await newer.outcome).toBe('cancelled');
	await waitFor(() => expect(screen.queryByTestId('two-factor')).toBeNull());
});

test('a new code can be sent only where it is known to whom', () => {
	// Without params nobody is known to send to. The second question then takes the place of the
	// first.
	ask({ method: 'email' });
	expect(screen.queryByText('Resend email')).toBeNull();
	ask({ method: 'email', params: { user: 'bob' } });
	expect(screen.queryByText('Resend email')).toBeTruthy();
});
