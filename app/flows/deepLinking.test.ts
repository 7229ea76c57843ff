import { onNewServerRequest } from '@/lib/newServerRequest';
import { issueExternalLoginToken } from '@/services/session/externalLoginToken';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { serverRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { signInAs } from '../../workspace/testing/client';
import { add, dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

/** Does what the screen for adding a workspace does when it is told an address. */
function listenAsScreen(): void {
	const stop = onNewServerRequest(server => {
		stop();
		store.dispatch(serverRequest(server));
	});
}

test.each([
	['a room nowhere', { rid: 'GENERAL' }],
	['an address without a workspace', { host: 'localhost:9' }],
	['a login that nobody has begun', { type: 'oauth', credentialToken: 'made-up', credentialSecret: 'x' }]
])('the app starts as usual after a link to %s', async (_, link) => {
	store.dispatch(deepLinkingOpen(link));
	await until(({ app }) => app.ready);
	expect(store.getState().app.root).toBe('outside');
	expect(dispatched).not.toContain('LOGIN_REQUEST');
});

test('an external login goes on with the token with which it was begun, once', async () => {
	const workspace = await openWorkspace();
	await add(workspace);
	const credentialToken = issueExternalLoginToken(43);
	const link = { type: 'oauth', credentialToken, credentialSecret: 'secret' };
	workspace.records.externalLogins.set(credentialToken, 'alice');
	store.dispatch(deepLinkingOpen(link));
	store.dispatch(deepLinkingOpen(link));
	await until(isIn(workspace));
	expect(workspace.traffic.named('login').filter(({ given }) => 'oauth' in (given as object))).toHaveLength(1);
});

test('a link leads to any workspace: known or new, with a login or waiting for one', async () => {
	const known = await openWorkspace();
	const fresh = await openWorkspace();
	await signInTo(known);
	listenAsScreen();
	const { token } = await signInAs(fresh, 'bob');
	store.dispatch(deepLinkingOpen({ host: fresh.url.replace('http://', ''), token }));
	await until(isIn(fresh));
	expect(store.getState()).toMatchObject({
		login: { user: { username: 'bob' } },
		server: { previousServer: known.url }
	});

	store.dispatch(deepLinkingOpen({ host: known.url, path: 'invite/abc' }));
	await until(isIn(known));
	await until(() => dispatched.includes('INVITE_LINKS_REQUEST'));

	const third = await openWorkspace();
	listenAsScreen();
	store.dispatch(deepLinkingOpen({ host: third.url, path: 'invite/def' }));
	await until(({ server }) => server.server === third.url && server.connected);
	expect(store.getState()).toMatchObject({ app: { root: 'outside' }, inviteLinks: { token: 'def' } });
});
