/*
 * Checks how permissions get from a test workspace into the database and from there into the
 * store. One test follows a recent workspace through a first fetch, an idle one and one with
 * changes and removals; the other takes the older endpoint and then a workspace that no longer
 * answers. Each test starts with a new session and alice signed in.
 */
import { activeDatabase } from '@/database/manager';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getPermissions } from './permissions';

let workspace: Workspace;
beforeEach(async () => {
	// The second name isn't among those the app supports. It shows that the database keeps every
	// permission while the store takes only the supported ones.
	workspace = await startSession({ permissions: { 'create-c': ['user'], 'not-asked-for': ['user'] } });
	await signIn('alice');
});
afterEach(() => endSession(workspace));

const held = () => store.getState().permissions;
const asked = () => workspace.traffic.named('permissions.listAll').map(({ given }) => given);
const later = () => new Promise(resolve => setTimeout(resolve, 5));

test('fetches what has changed since the last time', async () => {
	await getPermissions(connectedWorkspace());
	expect(asked()).toEqual([{}]);
	expect(held()['create-c']).toEqual(['user']);
	expect(held()).not.toHaveProperty('not-asked-for');
	expect((await activeDatabase().get('permissions').find('not-asked-for')).roles).toEqual(['user']);

	const before = held();
	await getPermissions(connectedWorkspace());
	expect(asked()[1]).toEqual({ updatedSince: expect.stringMatching(/^\d{4}-.*Z$/) });
	// The same object as before: without news nothing is dispatched.
	expect(held()).toBe(before);

	// Lets a few milliseconds pass, so that the coming changes get a later time than what was
	// fetched before.
	await later();
	workspace.records.permissions.change('create-c', ['admin']);
	workspace.records.permissions.remove('create-d');
	// Taken away and granted anew: it is in both of the workspace's lists.
	workspace.records.permissions.remove('create-p');
	workspace.records.permissions.change('create-p', ['guest']);
	await getPermissions(connectedWorkspace());
	expect(held()).toMatchObject({ 'create-c': ['admin'], 'create-p': ['guest'] });
	expect(held()['create-d']).toBeUndefined();

	// Every call of getPermissions follows the events, yet three calls must lead to a single
	// subscription.
	const followed = workspace.traffic.named('stream-notify-logged').map(({ given }) => (given as string[])[0]);
	expect(followed).toEqual(['permissions-changed']);
});

test('asks an old workspace for all of them, and outlives a refusal', async () => {
	pretendVersion(workspace, '0.72.0');
	await getPermissions(connectedWorkspace());
	// Below 0.73.0 the request goes to permissions.list, so nothing is recorded for
	// permissions.listAll.
	expect(asked()).toEqual([]);
	expect(held()['create-c']).toEqual(['user']);
	// With the workspace closed the next fetch fails. The promise must resolve all the same, and
	// the store must keep the roles it had.
	await workspace.close();
	const complaint = jest.spyOn(console, 'error').mockImplementation();
	await expect(getPermissions(connectedWorkspace())).resolves.toBeUndefined();
	complaint.mockRestore();
	expect(held()['create-c']).toEqual(['user']);
});
