/*
 * Drives sharing through demo workspaces: a test signs alice in where it needs to, opens a share
 * link and polls the store until the app has settled. What the user would be told is read from the
 * mocked alert, and what is on its way to a room from `share.params`. The flows are started anew
 * for each test and ended after it, so stored logins, workspaces and files must be set up by the
 * test itself. Where a test calls `startFlows` again, it plays a second launch that finds what the
 * first has stored.
 */
import { parseDeepLinking } from '@/lib/addresses/deepLinks';
import { onNewServerRequest } from '@/lib/signals/newServerRequest';
import { cacheDirectory, getFileInfo } from '@/platform/files/files';
import { writeFile } from '@/platform/files/files.web';
import { alert } from '@/platform/window/alert';
import { appStart } from '@/store/actions/app';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { loginRequest } from '@/store/actions/login';
import { serverRequest } from '@/store/actions/server';
import { shareSelectServer } from '@/store/actions/share';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/window/alert');

beforeEach(async () => {
	jest.clearAllMocks();
	await startFlows();
});
afterEach(endFlows);

/**
 * The second argument of `alert` is the message. The list is empty when a test begins, since
 * `beforeEach` clears the mocks.
 */
const told = () => jest.mocked(alert).mock.calls.map(([, message]) => message);
/**
 * The link is parsed as one from outside would be, so a file address has to be encoded by the
 * caller to keep its own escapes.
 */
const share = (query: string) => store.dispatch(deepLinkingOpen(parseDeepLinking(`shareextension?${query}`)));
/**
 * The root is the same in whichever workspace the user shares, so the address is what tells a
 * finished switch from the screen before it.
 */
const sharesIn = (url: string) => until(({ app, server }) => app.root === 'shareExtension' && server.server === url);
const shared = () => store.getState().share.params;

test('without a workspace nothing is shared, and the app says why', async () => {
	share('text=Hello');
	await until(() => told().length);
	expect(told()).toEqual([expect.stringContaining('at least one')]);
	// `share` alerts after the usual start, so by now the root has settled and needs no wait of
	// its own.
	expect([store.getState().app.root, shared()]).toEqual(['outside', {}]);
});

test("a link can't share the app's own files", async () => {
	await signInTo(await openWorkspace());
	// The first path lies outside the shared folder. The others begin inside it and lead back up,
	// two of them with escapes that show their dots or slashes only after decoding.
	for (const uri of [
		'documents/a.db',
		'cache/shared/1/..%2F..%2Fa.db',
		'cache/shared/../a.db',
		'cache/shared/1/%2e%2e'
	])
		share(`mediaUris=${encodeURIComponent(`file:///${uri}`)}`);
	// All four refusals have to be in first, or the missing action below would prove nothing.
	await until(() => told().length === 4);
	expect(dispatched).not.toContain('SHARE_SET_PARAMS');
});

test('what is shared goes along into another workspace, and its file goes when nobody sends it', async () => {
	const [first, second] = [await openWorkspace(), await openWorkspace()];
	await signInTo(first);
	// The last sign-in decides where sharing begins, because `share` starts from `findLastServer`.
	await signInTo(second);
	// The name holds an escaped comma and blank. Paths are joined with commas in `mediaUris`, so a
	// bare comma would make two files of this one.
	const file = `${cacheDirectory}shared/1/a%2C%20b.txt`;
	await writeFile(file, new Blob(['x']));
	share(`text=Hello&mediaUris=${encodeURIComponent(file)}`);
	await sharesIn(second.url);
	store.dispatch(shareSelectServer(first.url));
	await until(({ app }) => app.root === 'loadingShareExtension');
	await sharesIn(first.url);
	expect(store.getState().login.isAuthenticated).toBe(true);
	expect(shared()).toEqual({ text: 'Hello', mediaUris: file });

	// A workspace that can't be opened leaves the user where they were.
	store.dispatch(shareSelectServer('https://gone.example'));
	// There is no record of this address, so `unlockAndSelect` throws. A workspace was selected
	// before, so `share` tells the failure and shows the share screen again rather than leaving.
	await until(() => told().length);
	await sharesIn(first.url);
	expect([shared().mediaUris, (await getFileInfo(file)).exists]).toEqual([file, true]);

	// A link that leads nowhere doesn't end it, and one elsewhere does.
	store.dispatch(deepLinkingOpen(null));
	// Only a flow that still waits in `nextWorkspace` reacts to this, which shows that the empty
	// link has not ended it.
	store.dispatch(shareSelectServer(second.url));
	await sharesIn(second.url);
	expect(shared().mediaUris).toBe(file);
	store.dispatch(deepLinkingOpen({ kind: 'room', host: first.url }));
	await until(isIn(first));
	expect([shared(), (await getFileInfo(file)).exists]).toEqual([{}, false]);
});

test.each(['alice', 'bob'])('it waits for alice, who has to sign in again, when %s comes', async comer => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	await startFlows();
	// A logout that the workspace forces is the one kind after which `nextWorkspace` waits for the
	// person to come back.
	workspace.forceLogout('alice');
	// Stands in for the screen that would ask for the workspace. It unsubscribes before it
	// dispatches, so it answers once.
	const stop = onNewServerRequest(server => {
		stop();
		store.dispatch(serverRequest(server));
	});
	share('text=Hello');
	await until(() => dispatched.includes('LOGOUT'));
	await until(({ server, meteor }) => server.connected && meteor.connected);
	store.dispatch(loginRequest({ user: comer, password: `${comer}-demo` }));
	if (comer === 'bob') {
		// Bob is not the person who came to share, so the wait gives up and the text is dropped
		// rather than sent in his name.
		await until(isIn(workspace));
		expect(shared()).toEqual({});
		return;
	}
	await sharesIn(workspace.url);
	expect(shared().text).toBe('Hello');
	store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
	// There is no wait before this, so the `finally` of `share` has to clear the params within the
	// dispatch itself.
	expect(shared()).toEqual({});
});

test('nobody shares past a password that has to be changed', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	// The flows are started again afterwards so that the login brings the changed record along.
	Object.assign(workspace.records.people.named('alice') ?? {}, { requirePasswordChange: true });
	await startFlows();
	share('text=Hello');
	await until(isIn(workspace));
	expect([store.getState().login.user.requirePasswordChange, shared()]).toEqual([true, {}]);
});
