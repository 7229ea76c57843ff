/*
 * Checks how the app treats a workspace whose version is running out, or has run out, of support.
 * A test changes what the demo workspace says of itself, has the app ask again and waits for the
 * status in the store. The last group adds a local HTTP server in the vendor's place, which
 * answers with a signed document and notes what it was asked. The build settings are mocked so
 * that the app checks signatures with the test's key and asks that server.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getServerById } from '@/database/lookups/servers';
import { checkSupportAgain } from '@/services/session/supportedVersions/checkSupportAgain';
import { takeWarning } from '@/services/session/supportedVersions/takeWarning';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { publicKey as mockKey, signed } from '../../workspace/server/signature';
import { endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with `mock`.
 */
let mockVendor = '';

// The real settings stay as the prototype, so all but these two keep their values. Getters are
// needed because the address is set later, once the server listens.
jest.mock('@/lib/buildSettings', () =>
	Object.create(jest.requireActual('@/lib/buildSettings'), {
		SUPPORTED_VERSIONS_KEY: { get: () => mockKey() },
		SUPPORTED_VERSIONS_URL: { get: () => mockVendor }
	})
);

beforeEach(startFlows);
afterEach(endFlows);

/**
 * A day has 86,400,000 milliseconds. A negative number gives a time in the past, so -1 is this
 * time yesterday.
 */
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();

/**
 * The message applies from 15 days before the end: with 3 days left the status is `warn`, with -1
 * it is `expired`.
 */
const supportedUntil = (expiration: string) => ({
	timestamp: '2099-01-01T00:00:00Z',
	versions: [{ version: '8.4.0', expiration }],
	messages: [{ remainingDays: 15, title: 'title' }],
	i18n: { en: { title: 'Soon' } }
});

const status = () => store.getState().supportedVersions.status;

test('a workspace that is too old is left, until it says otherwise', async () => {
	const workspace = await openWorkspace();
	await signInTo(workspace);
	expect(status()).toBe('supported');

	workspace.records.supportedVersions = supportedUntil(inDays(-1));
	await checkSupportAgain();
	await until(({ supportedVersions, meteor }) => supportedVersions.status === 'expired' && !meteor.connected);
	// The rooms list says so in place of the rooms.
	await until(({ app }) => app.root === 'inside');
	// Leaves time for a late reconnection, so that the streams are not counted just after the
	// break.
	await new Promise(resolve => setTimeout(resolve, 100));
	await until(() => !workspace.records.streams.connections.size);

	workspace.records.supportedVersions = supportedUntil(inDays(3));
	await checkSupportAgain();
	await until(({ supportedVersions }) => supportedVersions.status === 'warn');
	await until(isIn(workspace));
	// The warning is handed out once: the first call takes it and the second finds none.
	expect([await takeWarning(workspace.url), await takeWarning(workspace.url)]).toEqual([true, false]);
});

test('what one workspace says of its version is not said of the next', async () => {
	const old = await openWorkspace({ supportedVersions: supportedUntil(inDays(3)) });
	const current = await openWorkspace();
	await signInTo(old);
	expect(status()).toBe('warn');
	await signInTo(current);
	expect(status()).toBe('supported');

	// While this answer is held back, `warn` can only come from what the app remembers of the old
	// workspace.
	const answer = old.traffic.holdNext('/api/info');
	store.dispatch(selectServerRequest(old.url, '8.4.0', true, true));
	await until(({ supportedVersions }) => supportedVersions.status === 'warn');
	answer();
	await until(isIn(old));
});

describe('the vendor', () => {
	const asked: string[] = [];
	let server: Server;
	beforeAll(async () => {
		server = createServer((request, response) => {
			// The token is noted after a blank. The expected entry below ends in that blank, which
			// shows that no login is sent to the vendor.
			asked.push(`${request.url} ${request.headers['x-auth-token'] ?? ''}`);
			response.end(JSON.stringify({ signed: signed(supportedUntil(inDays(3))) }));
		});
		// Port 0 lets the system pick a free one, which `address()` knows only once the server
		// listens.
		await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
		mockVendor = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
	});
	afterAll(() => {
		mockVendor = '';
		server.close();
	});

	test.each(['6.5.0', '8.4.0'])(
		'is asked once in half a day about a workspace of version %s that says nothing valid',
		async version => {
			// Emptied in place, since the server goes on writing to this same array.
			asked.length = 0;
			const workspace = await openWorkspace({ version, supportedVersions: 'no.signed.document' });
			await signInTo(workspace);
			const domain = encodeURIComponent(workspace.url);
			expect(asked).toEqual([`/v2/server/supportedVersions?uniqueId=demo-workspace&domain=${domain}&source=mobile `]);
			expect((await getServerById(workspace.url))?.supportedVersions).toMatchObject({
				versions: [{ version: '8.4.0' }]
			});

			// Selecting the workspace and checking again add one request between them, so the
			// count goes from one to two.
			store.dispatch(selectServerRequest(workspace.url, version));
			await checkSupportAgain();
			await until(isIn(workspace));
			await until(() => asked.length === 2);
		}
	);
});
