/*
 * Runs the calls of `Sdk` against a workspace that is started for each test, and looks at what has
 * reached its `traffic` and `records`. The setting `API_Use_REST_For_DDP_Calls` in the store
 * decides which transport `methodCallWrapper` takes. Prompts for a second factor come as
 * `TWO_FACTOR` events, so `answerPrompts` has to listen before the call goes out. Limits on calls
 * are set on the workspace itself, after signing in.
 */
import EventEmitter from '@/lib/signals/EventEmitter';
import { clearUser } from '@/store/actions/login';
import { selectServerRequest } from '@/store/actions/server';
import { clearSettings, updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { sha256 } from '../../workspace/records/passwords';
import type { Workspace } from '../../workspace/startWorkspace';
import { TWO_FACTOR, type TwoFactorRequest } from './calls/twoFactor';
import { connectedWorkspace, currentWorkspace, openWorkspace } from './connectedWorkspace';
import { isSsl } from './createClient';
import { Sdk } from './service';
import { endSession, signIn, startSession } from './testSession';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession({ rooms: [{ _id: 'tea', name: 'tea', members: ['bob'] }] });
});
afterEach(() => endSession(workspace));

/** Answers the prompts in their order; null closes one. Gives back what was asked. */
function answerPrompts(...answers: (string | null)[]): TwoFactorRequest[] {
	// Returned while still empty and filled as prompts come, so it is to be read after the call
	// has settled.
	const asked: TwoFactorRequest[] = [];
	const listener = EventEmitter.addEventListener(TWO_FACTOR, request => {
		asked.push(request);
		const answer = answers.shift() ?? null;
		if (answer === null) request.cancel();
		else request.submit(answer);
		// With the last answer given the listener goes, so it can't answer the prompts of a later
		// test.
		if (!answers.length) EventEmitter.removeListener(TWO_FACTOR, listener);
	});
	return asked;
}

/**
 * A change for which the workspace wants a second factor.
 */
const changeName = () => Sdk.post('users.updateOwnBasicInfo', { data: { email: 'new@example.com' } });

describe('a call that needs a second factor', () => {
	test('is repeated until the code is right, and the code goes with no other request', async () => {
		await signIn('bob');
		// The first prompt gets a wrong code, so a second one follows with `invalid` set, and the
		// hash of the password settles it.
		const asked = answerPrompts('wrong', sha256('bob-demo'));
		await expect(changeName()).resolves.toMatchObject({ success: true });
		expect(asked).toMatchObject([
			{ method: 'password', invalid: false },
			{ method: 'password', invalid: true }
		]);
		// An ordinary request after the confirmed one: had the code been kept for later calls, a
		// third one would show up in the list below.
		await Sdk.get('me');
		const codes = workspace.traffic.calls.map(({ headers }) => headers['x-2fa-code']);
		expect(codes.filter(Boolean)).toEqual(['wrong', sha256('bob-demo')]);
	});

	test('answers an empty record when the user closes the prompt', async () => {
		await signIn('bob');
		answerPrompts(null);
		// Closing the prompt resolves the call, so a caller can't take every answer for a success.
		await expect(changeName()).resolves.toEqual({});
	});

	// Over REST the code travels in the headers, over the realtime connection as one more argument
	// after the method's own.
	test.each([true, false])('carries the code as a method too (over REST: %s)', async overRest => {
		await signIn('bob');
		store.dispatch(updateSettings('API_Use_REST_For_DDP_Calls', overRest));
		answerPrompts(sha256('bob-demo'));
		await Sdk.methodCallWrapper('setUserPassword', 'a-new-password');
		// A login with the new password shows that the method was carried out, not merely
		// answered.
		await expect(currentWorkspace()?.client.login({ user: 'bob', password: 'a-new-password' })).resolves.toBeTruthy();
	});
});

describe('a method', () => {
	test('fails with the error of the server over either transport', async () => {
		await signIn('bob');
		for (const overRest of [true, false]) {
			store.dispatch(updateSettings('API_Use_REST_For_DDP_Calls', overRest));
			// Over REST the request itself succeeds and the error stands in the text of the reply,
			// from where `resultOf` throws it. Callers thus see the same error either way.
			await expect(Sdk.methodCallWrapper('nothing-of-the-kind', new Date(5))).rejects.toMatchObject({ error: '404' });
		}
	});

	// Nobody signs in here, so there is no user id and the call goes to `method.callAnon`. Its
	// reply isn't unwrapped: `message` is still text, with the result inside.
	test('gives the raw reply when nobody is signed in', async () => {
		store.dispatch(updateSettings('API_Use_REST_For_DDP_Calls', true));
		const reply = await Sdk.methodCallWrapper('sendConfirmationEmail', 'bob@example.com');
		expect(reply).toEqual({ success: true, message: expect.stringContaining('"result":true') });
	});

	test('gets dates in the form that methods read', async () => {
		await signIn('bob');
		store.dispatch(updateSettings('API_Use_REST_For_DDP_Calls', false));
		// What becomes of the call doesn't matter, only the arguments that arrive. The second date
		// lies in an array within an object, to show that the encoding goes all the way down.
		await Sdk.methodCallWrapper('anything', new Date(5), { since: [new Date(6)] }).catch(() => {});
		expect(workspace.traffic.named('anything')[0]?.given).toEqual([{ $date: 5 }, { since: [{ $date: 6 }] }]);
	});
});

describe('a workspace that has had too many calls', () => {
	const limit = (name: string, seconds: number) => {
		workspace.traffic.rateLimits = { [name]: { calls: 1, seconds } };
	};

	test.each([
		['me', () => Sdk.get('me')],
		['chat.postMessage', () => Sdk.post('chat.postMessage', { roomId: 'tea', text: 'Green' })],
		['loadNextMessages', () => Sdk.methodCall('loadNextMessages', 'tea', new Date(0), 50)]
	])('takes the next one of %s after its pause, once', async (name, call) => {
		await signIn('bob');
		limit(name, 1);
		// Both go out together and one is over the limit. It is sent again after the pause, which
		// makes three requests, yet only two messages: the refused request has left none behind.
		const [first, second] = await Promise.all([call(), call()]);
		expect(Object.keys(second as object)).toEqual(Object.keys(first as object));
		expect(workspace.traffic.named(name)).toHaveLength(3);
		expect(workspace.records.messages.of('tea')).toHaveLength(name === 'chat.postMessage' ? 2 : 0);
	});

	test('tells somebody who wants to change something how long that takes', async () => {
		await signIn('bob');
		// Longer than a post is ready to wait by default, so the second call fails at once with
		// the time in its error. The first uses up the one call allowed.
		limit('chat.postMessage', 40);
		const say = () => Sdk.post('chat.postMessage', { roomId: 'tea', text: 'Green' });
		await say();
		await expect(say()).rejects.toMatchObject({ data: { error: expect.stringContaining('wait 40 seconds') } });
	});
});

// The client is looked up inside async functions, so a missing workspace shows as a rejected
// promise and not as a throw at the call.
test('without a workspace every call fails', async () => {
	await currentWorkspace()?.leave();
	await expect(Sdk.get('me')).rejects.toThrow('No workspace');
	await expect(Sdk.post('me')).rejects.toThrow('No workspace');
	await expect(Sdk.methodCall('any')).rejects.toThrow('No workspace');
});

test('work for a workspace goes by its own rules when the user has gone on to another one', async () => {
	await signIn('bob');
	store.dispatch(updateSettings('Site_Url', 'https://tea.example'));
	// Held on to, as work that has begun here would do, while the store moves on to the next
	// workspace.
	const left = connectedWorkspace();
	const { version } = workspace.records;
	store.dispatch(selectServerRequest('https://next.example', '3.0.0'));
	expect(left.version).toBe(version);
	await left.leave();
	// Emptying the store after `leave` shows that the workspace left behind keeps its own settings
	// and user, and no longer reads them from there.
	store.dispatch(clearSettings());
	store.dispatch(clearUser());
	expect(left).toMatchObject({ version, settings: { Site_Url: 'https://tea.example' }, user: { username: 'bob' } });
	expect(left.isAtLeast('4.0.0')).toBe(true);
	openWorkspace('https://next.example');
	// The next workspace goes by the 3.0.0 selected above, so the same question about 4.0.0 has
	// another answer for each of the two.
	expect(connectedWorkspace().isBelow('4.0.0')).toBe(true);
});

test('only an address that says so is reached unencrypted', () => {
	// An address without a scheme counts as encrypted, and the case of the scheme makes no
	// difference.
	expect(['http://localhost:3000', 'HTTP://a.example', 'chat.example'].map(isSsl)).toEqual([false, false, true]);
});
