/*
 * Checks the two halves of the search for rooms and people: what the device finds in its own
 * database, and what the workspace adds to that. One set of rooms and messages is stored before
 * all tests, which only read it, so a changed row can alter several expected lists. The remote
 * tests pass their own local results in and look at how the answers are joined to them.
 */
import { activeDatabase } from '@/database/manager';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { writeChanges } from '@/database/writeChanges';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { setPermissions } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { type Found, type Search, searchLocal, searchRemote } from './search';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	openWorkspace(workspace.url);
	await signIn('alice');
	// Lets alice write in 'news-written', which is read-only, through her role of owner there.
	store.dispatch(setPermissions({ 'post-readonly': ['owner'] }));
	store.dispatch(updateSettings('E2E_Enable', true));
	const database = activeDatabase();
	await writeChanges(database, async () => changes => {
		const rooms: [string, Partial<Subscription>][] = [
			['GENERAL', { t: 'c', name: 'general', usernames: [] }],
			['direct', { t: 'd', name: 'genia', usernames: ['alice', 'genia'] }],
			['several', { t: 'd', name: 'genia, bob', usernames: ['alice', 'genia', 'bob'] }],
			['silent', { t: 'c', name: 'news-archive', archived: true }],
			['muted', { t: 'c', name: 'news-muted', muted: ['alice'] }],
			['read', { t: 'c', name: 'news-read-only', ro: true }],
			['written', { t: 'c', name: 'news-written', ro: true, roles: ['owner'] }],
			['blocked', { t: 'd', name: 'news-man', usernames: ['alice', 'news-man'], blocker: true }],
			['invited', { t: 'c', name: 'news-invited', status: 'INVITED', inviter: { _id: 'bob', username: 'bob' } }],
			['locked', { t: 'p', name: 'news-locked', encrypted: true }]
		];
		// Times fall by a millisecond for each row, from 1000 to 991, and the expected lists run
		// from the newest to the oldest.
		rooms.forEach(([rid, given], index) => {
			changes.create(database.get('subscriptions'), rid, row =>
				Object.assign(row, { rid, roomUpdatedAt: new Date(1000 - index), ...given })
			);
		});
		// Bob wrote twice and must show once, and the user's own message must not offer them to
		// themselves. Carol's message is of type 'uj' and doesn't count, while jo_hn's of type
		// 'e2e' does.
		const authors = ['bob', 'john.doe', store.getState().login.user.id, 'bob', 'carol', 'jo_hn'];
		authors.forEach((author = '', index) => {
			changes.create(database.get('messages'), `m${index}`, row => {
				row.subscription.id = 'GENERAL';
				row.ts = new Date(1000 - index);
				row.u = { _id: author, username: author, name: author.toUpperCase() };
				if (author === 'carol') row.t = 'uj';
				if (author === 'jo_hn') row.t = 'e2e';
			});
		});
	});
});
afterAll(() => endSession(workspace));

/**
 * People are told by their user name; rooms without one by their name.
 */
const names = (found: readonly Found[]) => found.map(({ username, name }) => username ?? name);

// A direct room of two counts as a person and one of three as a room, so 'genia' and 'genia, bob'
// part ways under the filters. Of the seven 'news' rooms, six drop out where messaging must be
// allowed.
test.each<[Search, string[]]>([
	[{ text: 'gen' }, ['general', 'genia', 'genia, bob']],
	[{ text: 'gen', filterRooms: false }, ['genia']],
	[{ text: 'gen', filterUsers: false, rid: 'GENERAL' }, ['general', 'genia, bob']],
	[{ text: 'news', filterMessagingAllowed: true }, ['news-written']],
	[{ rid: 'GENERAL' }, ['bob', 'john.doe', 'jo_hn']],
	[{ text: ' N.D', rid: 'GENERAL' }, ['john.doe']]
])('%j finds %j here', async (search, found) => {
	expect(names(await searchLocal(search, connectedWorkspace()))).toEqual(found);
});

test('somebody with whom there is a conversation shows once, and a channel of the same name hides nobody', async () => {
	const search = async (t: string) => {
		const found = await searchRemote(
			{ text: 'bob', localData: [{ rid: 'known', name: 'bob', t }] },
			connectedWorkspace()
		);
		return found.map(({ rid }) => rid);
	};
	expect([await search('d'), await search('c')]).toEqual([['known'], ['known', 'bob']]);
});

test('the workspace adds whom this device does not know, and a newer search ends the wait for an older one', async () => {
	// Carol had another user name when she wrote here.
	const carol = workspace.records.people.named('carol');
	const localData = [{ username: 'bob' }, { _id: carol?._id, username: 'caro' }];
	const search = { rid: 'GENERAL', filterRooms: false, localData };
	// Only the older search's answer is held, as it asks first. It has to resolve before the
	// release, with nothing but the local results.
	const release = workspace.traffic.holdNextAnswer('spotlight');
	const older = searchRemote({ ...search, text: 'o' }, connectedWorkspace());
	const newer = searchRemote({ ...search, text: 'ar' }, connectedWorkspace());
	expect(names(await older)).toEqual(['bob', 'caro']);
	release();
	// Arrays must match in length, so the empty object stands for a third result whose fields
	// don't matter.
	expect(await newer).toMatchObject([{ username: 'bob' }, { username: 'carol', fname: 'Carol Adeyemi', t: 'd' }, {}]);
	// Blank text gives back the very same array, not a copy.
	expect(await searchRemote({ ...search, text: ' ' }, connectedWorkspace())).toBe(localData);
	const left = connectedWorkspace();
	await left.leave();
	// After leaving the workspace, the search still resolves, with the local results alone.
	expect(names(await searchRemote({ ...search, text: 'ar' }, left))).toEqual(['bob', 'caro']);
});
