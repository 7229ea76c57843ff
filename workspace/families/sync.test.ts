/** What a client fetches and follows after every login. */
import { startWorkspace, type Workspace } from '../startWorkspace';
import { asker, openRealtime, signInAs } from '../testing/client';

/**
 * The part that the tests read from both lists, subscriptions and rooms alike; the optional fields
 * are there in one or the other.
 */
type Entry = { _id: string; rid: string; name?: string; lastMessage?: { msg: string } };

let workspace: Workspace;
/**
 * Keeps the workspace where afterEach can close it. The options come last, so a test can replace
 * the silent report too.
 */
const start = async (options = {}) => {
	workspace = await startWorkspace({ report: () => {}, ...options });
};
afterEach(() => workspace.close());

test('hands out the public settings in pages, asked for in the way of its version', async () => {
	await start();
	const ask = asker(workspace);
	// Taken from the records rather than written as a number, so that adding a setting doesn't
	// break the page counts.
	const total = workspace.records.settings.all().length;
	const first = await ask('GET', 'settings.public?offset=0');
	expect(first.body).toMatchObject({ count: 50, total });
	// This holds while there are between 100 and 150 settings, because a page has 50 entries
	// unless asked otherwise.
	const last = await ask('GET', 'settings.public?offset=100');
	expect(last.body.settings).toHaveLength(total - 100);
	const { body } = await ask('GET', 'settings.public?_id=Site_Url,uniqueID');
	expect(body.settings).toMatchObject([{ _id: 'Site_Url', value: workspace.url }, { _id: 'uniqueID' }]);
	// The same query is sent to both versions: the current one must refuse it, the older one must
	// answer it.
	const query = encodeURIComponent(JSON.stringify({ _id: { $in: ['uniqueID'] } }));
	expect(await ask('GET', `settings.public?query=${query}`)).toMatchObject({ status: 400 });
	// afterEach closes just the workspace that the variable holds at the end, so the first one has
	// to be closed before it is replaced.
	await workspace.close();

	await start({ version: '6.9.0', settings: { uniqueID: 'old' } });
	const old = await asker(workspace)('GET', `settings.public?query=${query}`);
	expect(old.body).toMatchObject({ total: 1, settings: [{ _id: 'uniqueID', value: 'old' }] });
});

test("syncs a person's own rooms, later only what has changed", async () => {
	const members = ['alice', 'bob'];
	// Bob isn't in "plans", so its absence from both lists shows that they hold his own rooms
	// alone.
	await start({
		rooms: [
			{ _id: 'GENERAL', name: 'general', members, messages: [{ from: 'alice', text: 'Good morning!' }] },
			{ type: 'd', members, messages: [{ from: 'bob', text: 'Lunch?' }] },
			{ name: 'plans', type: 'p', members: ['alice'] }
		]
	});
	const { ask, token, userId } = await signInAs(workspace, 'bob');
	const subscriptions = (await ask('GET', 'subscriptions.get')).body.update as Entry[];
	// A direct room has no name of its own here; Bob's subscription to it carries the other
	// person's name.
	expect(subscriptions.map(({ name }) => name)).toEqual(['general', 'alice']);
	const rooms = (await ask('GET', 'rooms.get')).body.update as Entry[];
	expect(rooms.map(({ lastMessage }) => lastMessage?.msg)).toEqual(['Good morning!', 'Lunch?']);

	const bob = await openRealtime(workspace, token);
	// Following starts before the change below, as the notice of it is sent when it happens.
	await bob.subscribe('stream-notify-user', `${userId}/subscriptions-changed`);
	const since = new Date().toISOString();
	// Times count in milliseconds and "changed since" is strict, so the pause makes sure that the
	// change falls after the noted moment.
	await new Promise(resolve => setTimeout(resolve, 5));
	const { rooms: known, people } = workspace.records;
	const [general, person] = [known.find('GENERAL'), people.named('bob')];
	// Both lookups may find nothing. Stopping here gives a clear failure and lets the compiler
	// treat both as present below.
	if (!general || !person) throw new Error('The demo is incomplete');
	known.leave(general, person);
	await bob.frame({ collection: 'stream-notify-user', fields: { args: ['removed', { rid: 'GENERAL' }] } });
	// The direct room hasn't changed, so nothing is updated. The removed entry is named by the
	// subscription's id, not the room's.
	expect((await ask('GET', `subscriptions.get?updatedSince=${since}`)).body).toMatchObject({
		update: [],
		remove: [{ _id: subscriptions[0]?._id }]
	});
	bob.close();
});

test('lists roles, permissions, emoji and commands, and sends their changes', async () => {
	await start();
	const { ask, token } = await signInAs(workspace, 'bob');
	const bob = await openRealtime(workspace, token);
	await bob.subscribe('stream-notify-logged', 'permissions-changed');
	await bob.subscribe('stream-roles', 'roles');
	const since = new Date().toISOString();
	await new Promise(resolve => setTimeout(resolve, 5));

	// Changed directly in the records, so the frames below show that a change reaches followers
	// without any request from a client.
	workspace.records.permissions.change('create-c', ['admin']);
	workspace.records.roles.change('owner', 'Host');
	const change = { _id: 'create-c', roles: ['admin'] };
	await bob.frame({ collection: 'stream-notify-logged', fields: { args: ['updated', change] } });
	await bob.frame({ collection: 'stream-roles', fields: { args: [{ type: 'changed', description: 'Host' }] } });
	expect((await ask('GET', `permissions.listAll?updatedSince=${since}`)).body).toMatchObject({
		update: [change],
		remove: []
	});
	// An empty updatedSince counts as none and brings the full list: two emoji, of which just the
	// first is checked by name.
	expect((await ask('GET', 'emoji-custom.list?updatedSince=')).body.emojis).toMatchObject({
		update: [{ name: 'party' }, {}]
	});
	// No emoji has changed since the noted moment, so the same call now gives two empty lists.
	expect((await ask('GET', `emoji-custom.list?updatedSince=${since}`)).body.emojis).toEqual({ update: [], remove: [] });
	expect((await ask('GET', 'commands.list')).body.commands).toContainEqual(
		expect.objectContaining({ command: 'topic' })
	);
	bob.close();
});

test('shows who is online, away and busy to those who follow them', async () => {
	await start();
	const [alice, bob] = [await signInAs(workspace, 'alice'), await signInAs(workspace, 'bob')];
	const watcher = await openRealtime(workspace, alice.token);
	await watcher.subscribe('stream-user-presence', '', { added: [bob.userId] });
	// A presence arrives as a row of username, status number and text. As the steps below show, 0
	// is offline, 1 online, 2 away and 3 busy.
	const sees = (...seen: unknown[]) =>
		watcher.frame({ collection: 'stream-user-presence', fields: { uid: bob.userId, args: [['bob', ...seen]] } });
	// Bob has signed in but has no realtime connection yet, so he still counts as offline.
	await sees(0);

	const phone = await openRealtime(workspace, bob.token);
	await sees(1);
	await bob.ask('POST', 'users.setStatus', { status: 'busy', message: 'In a meeting' });
	await sees(3, 'In a meeting');
	expect((await alice.ask('GET', `users.presence?ids=${bob.userId}`)).body.users).toMatchObject([{ status: 'busy' }]);
	// Putting the phone away shows once the meeting is over.
	await phone.call('UserPresence:away');
	// The busy status runs out after half a second. Then the away state of the phone shows
	// through, and the text is gone.
	await bob.ask('POST', 'users.setStatus', { expiresAt: new Date(Date.now() + 500).toISOString() });
	await sees(2, '');
	// A text without a status leaves the presence to the connection: once the phone closes, Bob is
	// offline but his new text remains.
	await bob.ask('POST', 'users.setStatus', { message: 'Home' });
	phone.close();
	await sees(0, 'Home');
	watcher.close();
});
