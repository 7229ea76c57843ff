/*
 * Drives the adding of a workspace from a dispatched server request to either the login screens or
 * a failure in the store. The flow runs on by itself after each dispatch, so the tests wait with
 * until for a state or an action before they look at the outcome. Where a login screen is
 * expected, a spy stands in for navigation and records its calls in order. Addresses that lead
 * nowhere are played by bare HTTP servers, and the last table calls getServerVersion directly.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import database from '@/database/manager';
import { NavigationService } from '@/lib/navigation/navigationService';
import { serverRequest } from '@/store/actions/server';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { Refusal } from '../../workspace/server/refusal';
import { getServerVersion } from './serverRecord';
import { add, dispatched, endFlows, openWorkspace, shorten, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

const history = () => database.servers.get('servers_history').query().fetch();

test('an address leads to the login of its workspace, and is remembered once', async () => {
	const workspace = await openWorkspace({ settings: { Site_Name: 'Ours', CROWD_Enable: true }, version: '6.5' });
	const navigate = jest.spyOn(NavigationService, 'navigate').mockImplementation(() => {});
	// A leftover from another workspace. The flow puts clearSettings before it fetches the new
	// settings, hence the false expected below.
	store.dispatch(updateSettings('LDAP_Enable', true));
	await add(workspace);
	expect(navigate.mock.calls).toEqual([['WorkspaceView']]);
	expect(store.getState()).toMatchObject({
		app: { root: 'outside' },
		server: { version: '6.5.0' },
		// A password manager may send the form before the other settings have come.
		settings: { Site_Url: workspace.url, CROWD_Enable: true }
	});
	await until(({ settings }) => settings.Site_Name === 'Ours');
	expect(store.getState().settings.LDAP_Enable).toBe(false);

	// Marks where the second round begins, so that a SERVER_SELECT_SUCCESS of the first can't end
	// the wait.
	const before = dispatched.length;
	store.dispatch(serverRequest(workspace.url, 'alice', true));
	await until(() => dispatched.slice(before).includes('SERVER_SELECT_SUCCESS'));
	expect(navigate.mock.calls.slice(1)).toEqual([['WorkspaceView'], ['LoginView', { username: 'alice' }]]);
	expect(await history()).toMatchObject([{ url: workspace.url }]);
});

test.each([
	[1, false],
	[3, true]
])(
	'login settings that are refused (%i times) are asked for again, and then the address stays',
	async (times, fails) => {
		const workspace = await openWorkspace();
		const navigate = jest.spyOn(NavigationService, 'navigate').mockImplementation(() => {});
		shorten({ 1000: 10, 3000: 10 });
		// After one refusal the flow still navigates once. After three it gives up, with a failure
		// and no navigation.
		for (let count = 0; count < times; count++)
			workspace.traffic.refuseNext('settings.public', new Refusal('busy', 'Too many requests', 429));
		store.dispatch(serverRequest(workspace.url));
		// Waits for either outcome, so a wrong one shows in the comparison instead of as a
		// timeout.
		await until(({ server }) => server.failure || server.connected);
		expect([store.getState().server.failure, navigate.mock.calls.length]).toEqual([fails, fails ? 0 : 1]);
		if (fails) expect(store.getState().server.failureMessage).toMatch(/can't be reached/);
	}
);

describe('each address that leads nowhere says why', () => {
	let peer: Server;
	const listen = async (answer: Parameters<typeof createServer>[1]) => {
		peer = createServer(answer);
		await new Promise<void>(resolve => peer.listen(0, '127.0.0.1', resolve));
		return `http://127.0.0.1:${(peer.address() as AddressInfo).port}`;
	};
	// Taken before the spy replaces it, as the mock calls the real one. Each limit becomes 200 ms,
	// whatever was asked for, which keeps the silent server's case short.
	const { timeout } = AbortSignal;
	beforeEach(() => {
		jest.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout(200));
	});
	afterEach(() => {
		jest.restoreAllMocks();
		// The silent server never answers, and close alone would wait for its open request. The
		// first cases start no server, so peer may be undefined.
		peer?.closeAllConnections();
		peer?.close();
	});

	test.each([
		['no web address', () => 'localhost:3000', /^Invalid URL$/],
		['nobody there', () => 'http://127.0.0.1:9', /can't be reached/],
		['another website', () => listen((_, response) => response.end('<html>')), /no workspace at this URL/],
		['another interface', () => listen((_, response) => response.end('{"version":"8.0.0"}')), /no workspace/],
		['a silent server', () => listen(() => {}), /too long/]
	])('%s', async (_, open, message) => {
		store.dispatch(serverRequest(await open()));
		await until(({ server }) => server.failure);
		expect(store.getState().server).toMatchObject({ connecting: false, server: '' });
		expect(store.getState().server.failureMessage).toMatch(message);
		expect(await database.servers.get('servers').query().fetchCount()).toBe(0);
	});
});

// Missing parts count as 0, a leading v and a fourth part are dropped, and a prerelease tag stays.
test.each([
	['8.4.0-rc.1', '8.4.0-rc.1'],
	['6.5', '6.5.0'],
	['v7', '7.0.0'],
	['1.2.3.4', '1.2.3']
])('the version "%s" counts as %s', (text, version) => {
	expect(getServerVersion(text)).toBe(version);
});
