/**
 * Several people with a device each: every one of them is the whole app, with a store, databases and keys of its own. The
 * workspace between them sees only what is encrypted.
 */
import type * as Manager from '@/database/manager';
import type * as Preferences from '@/database/userPreferences';
import type * as Service from '@/encryption/Encryption';
import type * as Formats from '@/encryption/formats/messages';
import type * as RoomKeys from '@/encryption/roomKey';
import type { alert } from '@/platform/window/alert';
import type * as Server from '@/server/connectedWorkspace';
import type * as Sending from '@/services/messages/sending/sendMessage';
import type { updateMessages } from '@/services/messages/updateMessages';
import type { e2eResetOwnKey } from '@/services/session/resetOwnKey';
import type * as App from '@/store/actions/app';
import type * as Actions from '@/store/actions/encryption';
import type * as Login from '@/store/actions/login';
import { roomsRequest } from '@/store/actions/rooms';
import type * as Holder from '@/store/holder';
import { add } from '../../workspace/records/belonging';
import type { Person } from '../../workspace/records/people';
import type { KeyPair } from '../../workspace/records/roomKeys';
import type { Room, Subscription } from '../../workspace/records/rooms';
import { named } from '../../workspace/records/seeding';
import { Refusal } from '../../workspace/server/refusal';
import { startWorkspace, type Workspace, type WorkspaceOptions } from '../../workspace/startWorkspace';
import type * as Flows from './testFlows';

// Each device loads its own copy of this mock along with its other modules, so what is expected of
// `alice.alert` concerns the calls of her device alone.
jest.mock('@/platform/window/alert');

// Expo sets a trap under this name for wrong imports, and a second copy of it would step into it.
Object.assign(globalThis, { __fbBatchedBridgeConfig: undefined });

/**
 * What `open` sets up unless a test gives rooms of its own. Carol is left out, so that a test can
 * add her once the room already has a history.
 */
const ROOMS: WorkspaceOptions['rooms'] = [
	{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'], encrypted: true }
];

let workspace: Workspace;
/**
 * Filled by the constructor of `Device`, not by the tests, so that the clean-up also reaches a
 * device whose test failed halfway.
 */
let devices: Device[] = [];

const PEOPLE = ['alice', 'bob', 'carol'].map(username => ({
	username,
	name: username,
	password: `${username}-demo`,
	roles: username === 'alice' ? ['user', 'admin'] : ['user']
}));

/**
 * The given options are spread last and only at the top level: `settings` or `rooms` from a test
 * take the place of the whole default. That's why a test that wants one more room repeats
 * `...ROOMS`.
 */
async function open(options: WorkspaceOptions = {}) {
	workspace = await startWorkspace({
		report: () => {},
		people: PEOPLE,
		settings: { E2E_Enable: true },
		rooms: ROOMS,
		...options
	});
}

// The flows end while the workspace is still there to answer them. The list is emptied before the
// close, so that no device of one test is ended again after the next.
afterEach(async () => {
	for (const { flows } of devices) await flows.endFlows();
	devices = [];
	await workspace.close();
});

/** All modules anew. */
class Device {
	/**
	 * These fields are set inside the callback of `isolateModules`, where TypeScript doesn't see
	 * them being assigned; hence the exclamation marks.
	 */
	flows!: typeof Flows;
	private holder!: typeof Holder;
	private manager!: typeof Manager;
	private sending!: typeof Sending;
	actions!: typeof Actions;
	service!: typeof Service;
	preferences!: typeof Preferences;
	login!: typeof Login;
	app!: typeof App;
	server!: typeof Server;
	resetOwnKey!: typeof e2eResetOwnKey;
	formats!: typeof Formats;
	keys!: typeof RoomKeys;
	alert!: typeof alert;
	updateMessages!: typeof updateMessages;

	/**
	 * Everything is required within one `isolateModules` callback, because modules loaded there
	 * share one registry: the store that the flows change is the one that `holder` gives out. A
	 * module required in a second callback would bring a store of its own. Two devices of the same
	 * person are thereby as separate as those of two people.
	 */
	constructor(readonly username: string) {
		jest.isolateModules(() => {
			this.flows = require('./testFlows');
			this.holder = require('@/store/holder');
			this.manager = require('@/database/manager');
			this.sending = require('@/services/messages/sending/sendMessage');
			this.actions = require('@/store/actions/encryption');
			this.service = require('@/encryption/Encryption');
			this.preferences = require('@/database/userPreferences');
			this.login = require('@/store/actions/login');
			this.app = require('@/store/actions/app');
			this.server = require('@/server/connectedWorkspace');
			this.formats = require('@/encryption/formats/messages');
			this.keys = require('@/encryption/roomKey');
			this.alert = require('@/platform/window/alert').alert;
			this.updateMessages = require('@/services/messages/updateMessages').updateMessages;
			this.resetOwnKey = require('@/services/session/resetOwnKey').e2eResetOwnKey;
		});
		devices.push(this);
	}

	/**
	 * Looked up at each use and not kept, so that a store which is put into the holder later is
	 * the one that tests see.
	 */
	get store() {
		return this.holder.store;
	}

	get state() {
		return this.store.getState().encryption;
	}

	/**
	 * Comes back once the device either has its encryption running or shows a banner about it, so
	 * a test can rely on `state` at once. With encryption switched off, or when the keys can't be
	 * fetched, neither may come; tests of such cases go through `flows` themselves.
	 */
	async signIn(): Promise<this> {
		await this.flows.startFlows();
		// Between two looks for members who lack a key.
		const { prototype } = this.server.ConnectedWorkspace;
		// Taken before the spy is set, since the replacement has to call the real method and would
		// otherwise call itself.
		const { later } = prototype;
		// Cuts long waits down and leaves short ones as they are: 10000 becomes 300, while 50
		// stays 50. It has to be a `function`, as `this` is the workspace whose work is put off.
		// The prototype belongs to this device's copy of the class, so other devices need their
		// own spy.
		jest.spyOn(prototype, 'later').mockImplementation(function (this: Server.ConnectedWorkspace, wait, work) {
			return later.call(this, Math.min(wait, 300), work);
		});
		await this.flows.signInTo(workspace, this.username);
		await this.flows.until(({ encryption }) => encryption.banner || encryption.enabled);
		return this;
	}

	/**
	 * The address of the workspace is part of the name under which a value is kept. Tests that
	 * damage or restore a value write to the same name directly.
	 */
	stored(key: string): string | null {
		return this.preferences.default.getString(`${workspace.url}-VQ_E2E_${key}`);
	}

	/**
	 * The sender is read from the store at the moment of sending, so the message is by whoever is
	 * signed in then. Several tests keep the promise instead of awaiting it, because they first
	 * have to bring back what the sending waits for.
	 */
	async send(text: string, rid = 'P'): Promise<void> {
		const { id, username } = this.store.getState().login.user;
		await this.sending.sendMessage(rid, text, undefined, { id, username }, undefined, this.server.connectedWorkspace());
	}

	/**
	 * In WatermelonDB `find` rejects when there is no such row. Inside `eventually` that only
	 * means another try, so tests can ask for a room before the device has heard of it.
	 */
	room(rid = 'P') {
		return this.manager.activeDatabase().get('subscriptions').find(rid);
	}

	/** What the device shows of the room's messages. */
	async texts(rid = 'P'): Promise<(string | null | undefined)[]> {
		// Fetches the rows of all rooms and narrows them down afterwards. Messages of another type
		// than `e2e` drop out, so one that was sent in the clear never shows up here. One that
		// couldn't be decrypted stays in its place as null: two messages of which only the second
		// is readable give `[null, 'text']`.
		const rows = await this.manager.activeDatabase().get('messages').query().fetch();
		return rows
			.filter(row => row.subscription.id === rid && row.t === 'e2e')
			.sort((one, other) => Number(one.ts) - Number(other.ts))
			.map(({ msg, e2e }) => (e2e === 'done' ? msg : null));
	}

	/**
	 * Passes only for a message that arrived encrypted and was decrypted, because `texts` gives
	 * out no others.
	 */
	async sees(text: string, rid = 'P'): Promise<void> {
		await eventually(async () => expect(await this.texts(rid)).toContain(text));
	}
}

/**
 * Tries the check again 50 ms after each failure, and after 20 seconds throws the last failure
 * itself, so the test reports the real expectation. The time is looked at only when a check fails:
 * one that never settles isn't cut short here. As the whole check is repeated, it must read its
 * values anew each time, not compare something fetched before.
 */
async function eventually(check: () => Promise<void> | void): Promise<void> {
	const end = Date.now() + 20_000;
	for (;;) {
		try {
			return await check();
		} catch (error) {
			if (Date.now() > end) throw error;
			await new Promise(resolve => setTimeout(resolve, 50));
		}
	}
}

test('members read each other, the workspace none of it, and a second device opens with the password', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	// Her first device has found no keys at the workspace and made them, with a password that she
	// is yet to note down.
	expect(alice.state).toEqual({ enabled: true, banner: 'SAVE_PASSWORD', failure: false });
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	await bob.send('Bring the lantern');
	await alice.sees('Bring the lantern');

	// Has to be read now: the change of password below removes it from the device, and the tablet
	// is to be tried with it later.
	const made = alice.stored('RANDOM_PASSWORD_KEY') ?? '';
	const password = 'Chosen by alice';
	await alice.service.Encryption.changePassword(alice.server.connectedWorkspace(), password);
	expect([alice.stored('RANDOM_PASSWORD_KEY'), alice.state.banner]).toEqual([null, '']);

	// The same person on a device without any stored keys: it finds a locked pair at the workspace
	// and can only ask for the password.
	const tablet = await new Device('alice').signIn();
	expect(tablet.state).toEqual({ enabled: false, banner: 'REQUEST_PASSWORD', failure: false });
	// Two messages were sent, but the locked tablet has just one row, the room's last message, and
	// can't read it.
	await eventually(async () => expect(await tablet.texts()).toEqual([null]));
	// Written while the tablet has no key. The text is among the secrets that are searched for
	// below, so it mustn't leave the device readable.
	await tablet.send('Not in the clear');
	// The generated password comes first and has to fail, which shows that the change has really
	// locked the keys anew. Only then is the chosen one tried, on the same device and after that
	// failure.
	tablet.store.dispatch(tablet.actions.encryptionDecodeKey(made));
	await tablet.flows.until(({ encryption }) => encryption.failure);
	tablet.store.dispatch(tablet.actions.encryptionDecodeKey(password));
	await tablet.flows.until(({ encryption }) => encryption.enabled);
	await tablet.sees('Bring the lantern');

	const { records, traffic } = workspace;
	// The key pairs are spread into an array because `JSON.stringify` turns a Map into `{}`, and
	// the search for secrets would then find nothing whatever the Map held.
	const held = [records.messages.of('P'), records.rooms.all(), [...records.keyPairs], traffic.calls];
	// In a private RSA key written as a JWK, `d` is the private exponent, the part that must never
	// reach the workspace.
	const { d } = JSON.parse(alice.stored('PRIVATE_KEY') ?? '');
	for (const secret of ['harbour', 'lantern', 'Not in the clear', made, password, d]) {
		expect(JSON.stringify(held)).not.toContain(secret);
	}
});

test.each(['6.12.0', '7.5.0'])('members of a workspace of version %s have keys of its time', async version => {
	await open({ version });
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	expect(workspace.records.messages.of('P').at(-1)?.content).toMatchObject({ algorithm: 'vq.v1.aes-sha2' });
});

test('who comes later reads what was said before, also with the keys of that time', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('With the first key');
	await bob.sees('With the first key');
	// Kept before the reset, as the room's record names the new key afterwards.
	const first = workspace.records.rooms.find('P')?.e2eKeyId;

	const room = await alice.service.Encryption.getRoomInstance('P');
	await room?.resetRoomKey();
	await alice.send('With the second key');
	await bob.sees('With the second key');
	await bob.send('Also with the second');
	await alice.sees('Also with the second');
	const keys = workspace.records.messages.of('P').map(({ content }) => content?.kid);
	// The first message names the first key, the two after the reset don't, hence true, false,
	// false. Old messages keep the key that they were written with, which is why old keys have to
	// be handed on.
	expect(keys.map(key => key === first)).toEqual([true, false, false]);

	const carol = await new Device('carol').signIn();
	const { records } = workspace;
	// Carol is signed in already when she is added, so her device has to take up a room, its
	// present key and the former one while running.
	add(records, records.rooms.find('P') as Room, named(records, 'carol'), named(records, 'alice'));
	await carol.sees('Also with the second');
	const carolsRoom = await carol.service.Encryption.getRoomInstance('P');
	// Asks for the old key by its ID instead of waiting for the old message, since a device that
	// hasn't opened the room is sure to get just the last one.
	await eventually(async () => expect((await carolsRoom?.find(first ?? ''))?.keyID).toBe(first));
});

test('a new key that is handed out at once comes with all those before it', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	const { rooms, people } = workspace.records;
	// A function, so that each try reads the subscription as the workspace holds it at that
	// moment.
	const bobs = () => rooms.subscription(people.named('bob') as Person, 'P');
	const bobHas = (keyID = '') => eventually(() => expect(bobs()?.E2EKey).toContain(keyID));
	await alice.send('With the first key');
	await bob.sees('With the first key');
	const first = rooms.find('P')?.e2eKeyId;
	const room = await alice.service.Encryption.getRoomInstance('P');
	const second = await room?.resetRoomKey();
	await bobHas(second?.e2eKeyId);
	// The next reset waits until alice's own row lists the first key as a former one, so that the
	// list to be handed out has a settled beginning.
	await eventually(async () => expect((await alice.room()).oldRoomKeys).toHaveLength(1));

	const third = await room?.resetRoomKey();
	// Hands the third key out right after it was made, without waiting for the next look for
	// members who lack one.
	await room?.encryptKeyForOtherParticipants();
	await bobHas(third?.e2eKeyId);
	// Former keys are listed from the oldest on. The third isn't among them, because it is the
	// present one and stands in `E2EKey`.
	expect(bobs()?.oldRoomKeys?.map(({ e2eKeyId }) => e2eKeyId)).toEqual([first, second?.e2eKeyId]);
});

test.each(['e2e.setRoomKeyID', 'e2e.provideUsersSuggestedGroupKeys'])(
	"a room's first key isn't lost when the answer to %s is",
	async call => {
		await open();
		// Set before alice signs in, as her device makes the room's first key during or soon after
		// that.
		workspace.traffic.cutOffNext(call);
		const alice = await new Device('alice').signIn();
		await eventually(async () => {
			// The device must end up with the very key whose ID the workspace has, though it never
			// got the answer. If it made another one instead, bob couldn't read what follows.
			expect((await alice.service.Encryption.getRoomInstance('P'))?.current?.keyID).toBe(
				workspace.records.rooms.find('P')?.e2eKeyId
			);
		});
		await alice.send('Meet at the harbour');
		const bob = await new Device('bob').signIn();
		await bob.sees('Meet at the harbour');
	}
);

test('a workspace that is slow to answer about keys holds up nothing that comes from there', async () => {
	await open({ rooms: [...ROOMS, { _id: 'G', name: 'general', type: 'c', members: ['alice', 'bob'] }] });
	const alice = await new Device('alice').signIn();
	// Her own key has to be accepted before the hold is set, or the hold would catch her call
	// instead of bob's.
	await eventually(async () => expect((await alice.room()).E2EKey).toBeTruthy());
	const release = workspace.traffic.holdNext('e2e.acceptSuggestedGroupKey');
	const bob = await new Device('bob').signIn();
	// The calls are counted from the start: one is alice's from before, the other is bob's, which
	// is now held.
	await eventually(() => expect(workspace.traffic.named('e2e.acceptSuggestedGroupKey')).toHaveLength(2));
	await alice.send('Bring the lantern');
	await alice.send('Hello everybody', 'G');
	await bob.sees('Bring the lantern');
	await eventually(async () => expect((await bob.room('G')).lastMessage?.msg).toBe('Hello everybody'));
	// Let go only at the end, so that both messages above reached bob while his call was still
	// without an answer.
	release();
});

test('what is written at the moment that a room becomes encrypted waits for the key', async () => {
	await open({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	const { rooms, messages } = workspace.records;
	rooms.update(rooms.find('P') as Room, { encrypted: true });
	// Both devices must know that the room is encrypted, yet neither has been given time to settle
	// on a key. Sending sooner would test something else, namely a device that hasn't heard of the
	// change.
	for (const device of [alice, bob]) await eventually(async () => expect((await device.room()).encrypted).toBe(true));
	await Promise.all([alice.send('Meet at the harbour'), bob.send('Bring the lantern')]);
	const sent = messages.of('P').filter(({ t }) => t === 'e2e');
	// Neither message went out in the clear, although both were written before a key was sure to
	// be there.
	expect(sent).toHaveLength(2);
	// Of a room that isn't open a device only gets the last message for sure.
	if (sent.at(-1)?.u.username === 'alice') await bob.sees('Meet at the harbour');
	else await alice.sees('Bring the lantern');
});

test.each(['the connection', 'the app'])(
	'what was written before %s went is encrypted when its room has been meanwhile',
	async what => {
		await open({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
		const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
		const { rooms } = workspace.records;
		await alice.send('In the open');
		await workspace.pause();
		// Not awaited: with the workspace paused, the message can't get through before `resume`.
		const sending = alice.send('Under the pot');
		if (what === 'the app') {
			// Stands for closing and launching the app. The modules and the database stay, so the
			// unsent message is still on the device when `appInit` starts everything again.
			alice.service.Encryption.stop();
			await alice.flows.startFlows();
			alice.store.dispatch(alice.app.appInit());
		}
		// Changed while nobody is connected, so the devices learn of it only after the pause, with
		// the message already written.
		rooms.update(rooms.find('P') as Room, { encrypted: true });
		await workspace.resume();
		await sending;
		await bob.sees('Under the pot');
		// The first text has to be found in the record of calls. That proves that readable text
		// would show up there, and gives the absence of the second its meaning.
		const known = JSON.stringify(workspace.traffic.calls);
		expect([known.includes('In the open'), known.includes('Under the pot')]).toEqual([true, false]);
	}
);

test('what was known of a room ends with a connection that has fallen silent', async () => {
	await open({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('In the open');
	// Without the list of rooms the device can't learn from it, after reconnecting, that the room
	// has changed.
	const release = workspace.traffic.holdNext('rooms.get');
	// Nobody hears of it.
	Object.assign(workspace.records.rooms.find('P') as Room, { encrypted: true, _updatedAt: new Date() });
	await alice.server.connectedWorkspace().client.ddp.reopenNow();
	const sending = alice.send('Under the pot');
	// As what it knew no longer counts, the device asks about this one room before it sends.
	await eventually(() => expect(workspace.traffic.named('rooms.info')).not.toEqual([]));
	release();
	await sending;
	expect(JSON.stringify(workspace.traffic.calls)).not.toContain('Under the pot');
	// The record was changed without notice to anybody, so bob has to fetch his rooms to learn
	// that this one is encrypted.
	bob.store.dispatch(roomsRequest({ allData: true }));
	await bob.sees('Under the pot');
});

test('a connection that has died without a word vouches for no room', async () => {
	await open({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
	const alice = await new Device('alice').signIn();
	await alice.send('In the open');
	const { ddp } = alice.server.connectedWorkspace().client;
	// The connection still counts as open, but the last sign of life is five seconds old and the
	// probe finds nobody at the other end.
	jest.spyOn(ddp, 'lastPing', 'get').mockReturnValue(Date.now() - 5000);
	jest.spyOn(ddp, 'probe').mockResolvedValue(false);
	Object.assign(workspace.records.rooms.find('P') as Room, { encrypted: true });
	// Left to itself: the test is about what must not be sent, and doesn't depend on how the
	// sending ends.
	void alice.send('Under the pot');
	await eventually(() => expect(workspace.traffic.named('rooms.info')).not.toEqual([]));
	// That something doesn't happen can't be waited for, so a message sent too early gets 300 ms
	// to appear in the record.
	await new Promise(resolve => setTimeout(resolve, 300));
	expect(JSON.stringify(workspace.traffic.calls)).not.toContain('Under the pot');
});

test('without a realtime connection messages that follow each other cost one question', async () => {
	await open({ rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'] }] });
	const alice = await new Device('alice').signIn();
	jest.spyOn(alice.server.connectedWorkspace().client.ddp, 'connected', 'get').mockReturnValue(false);
	for (const text of ['Ready?', 'Steady', 'Go']) await alice.send(text);
	expect(workspace.records.messages.of('P')).toHaveLength(3);
	// Three messages went out, but the room was asked about once: the answer to the first question
	// serves the other two, which follow closely.
	expect(workspace.traffic.named('rooms.info')).toHaveLength(1);
});

test('an answer to a room of which the device is yet to hear waits for its key too', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	const row = await bob.room();
	// WatermelonDB allows changes only within a writer, hence the `write` around it.
	await row.database.write(() => row.destroyPermanently());
	// Deleting the row isn't enough, since the service may still hold the room along with its key.
	bob.service.Encryption.stopRoom('P');
	// Must be started before the rooms are requested and awaited after that, because the request
	// is what brings back the room the message waits for.
	const sending = bob.send('On my way');
	bob.store.dispatch(roomsRequest({ allData: true }));
	await sending;
	await alice.sees('On my way');
	expect(JSON.stringify(workspace.traffic.calls)).not.toContain('On my way');
});

test('a key that comes while the room is still busy with the one before is taken', async () => {
	await open();
	// Here the answer is held, not the call: the workspace has already acted on it while alice's
	// device still waits, and so her room stays busy.
	const release = workspace.traffic.holdNextAnswer('e2e.provideUsersSuggestedGroupKeys');
	const alice = await new Device('alice').signIn();
	await eventually(async () => expect((await alice.room()).E2ESuggestedKey).toBeTruthy());
	// Gives the room time to notice the suggested key while it is busy. Released at once, the
	// answer might come first, and the case wouldn't arise.
	await new Promise(resolve => setTimeout(resolve, 300));
	release();
	await eventually(async () => expect((await alice.room()).E2EKey).toBeTruthy());
});

test('a message whose key comes while it is being stored is read all the same', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Roses');
	await bob.sees('Roses');
	const [roses] = workspace.records.messages.of('P');
	const room = await alice.service.Encryption.getRoomInstance('P');
	await eventually(async () => expect((await bob.room()).E2EKey).toBeTruthy());

	// The new key is with alice alone while bob looks up what she has quoted with the old one.
	bob.service.Encryption.stopRoom('P');
	// Encrypts by hand with alice's modules, so that both messages can reach bob in one batch and
	// in a chosen order. The link in the first makes his device look up the message that it
	// quotes.
	const { encrypt } = alice.formats;
	const quoting = await encrypt(room?.current as never, {
		_id: 'quoting',
		msg: `${workspace.url}/group/plans?msg=other`
	});
	// The reset stands between the two encryptions on purpose: `quoting` is readable with the key
	// that bob has, `unread` only with the new one.
	await room?.resetRoomKey();
	const unread = await encrypt(room?.current as never, { _id: 'unread', msg: 'Tulips' });
	// Keeps the storing of the batch waiting at the look-up of the quoted message, which opens the
	// gap in which the new key is to arrive.
	const release = workspace.traffic.holdNext('chat.getMessage');
	const u = roses?.u;
	const update = [quoting, unread].map(one => ({ ...one, rid: 'P', u, ts: new Date() }) as never);
	const storing = bob.updateMessages({ rid: 'P', update }, bob.server.connectedWorkspace().database);
	// The new key has reached bob's room while the storing still hangs, so whatever its arrival
	// sets off can't find the new message in the database yet.
	await eventually(async () =>
		expect(await bob.service.Encryption.getRoomInstance('P')).toMatchObject({
			current: { keyID: room?.current?.keyID }
		})
	);
	// Lets the work that follows the arrival of a key run out before the storing goes on.
	// Otherwise that work might decrypt the message after all and hide the case.
	await new Promise(resolve => setTimeout(resolve, 700));
	release();
	await storing;
	await bob.sees('Tulips');
});

test("a room's first key outlives an app that is closed before the members have it", async () => {
	await open();
	const { traffic, records } = workspace;
	// Stops alice's device between making the key and learning who needs it, so that she is the
	// only one to have it when the app is closed.
	const release = traffic.holdNext('e2e.getUsersOfRoomWithoutKey');
	const alice = await new Device('alice').signIn();
	await eventually(() => expect(traffic.named('e2e.getUsersOfRoomWithoutKey')).toHaveLength(1));
	const first = records.rooms.find('P')?.e2eKeyId;
	expect(first).toBeTruthy();
	// The pause comes before the app is closed and lasts until encryption is enabled again, so the
	// relaunched device has to go by what it stored itself.
	await workspace.pause();
	alice.service.Encryption.stop();
	await alice.flows.startFlows();
	alice.store.dispatch(alice.app.appInit());
	await alice.flows.until(({ encryption }) => encryption.enabled);
	await workspace.resume();
	release();
	const bob = await new Device('bob').signIn();
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	// Reading alone wouldn't show this: a relaunched device that replaced the key would also be
	// read by bob.
	expect(records.rooms.find('P')?.e2eKeyId).toBe(first);
});

test('a workspace that fails for a moment, or takes few calls at a time, gives all rooms their keys in the end', async () => {
	const ids = ['P', 'Q', 'R', 'S'];
	await open({
		rooms: ids.map(_id => ({ _id, name: `plans-${_id}`, type: 'p', members: ['alice', 'bob'], encrypted: true }))
	});
	const accept = 'e2e.acceptSuggestedGroupKey';
	const alice = await new Device('alice').signIn();
	// All four keys of alice are in place before the disturbance, so the refusal and the limit
	// fall on bob's calls.
	for (const id of ids) await eventually(async () => expect((await alice.room(id)).E2EKey).toBeTruthy());
	workspace.traffic.refuseNext(accept, new Refusal('', 'Bad gateway', 502));
	// Bob needs four accepted calls, and one more is refused with the 502. At two per second they
	// don't fit into one second, so some have to be tried again later.
	workspace.traffic.rateLimits = { [accept]: { calls: 2, seconds: 1 } };
	const bob = await new Device('bob').signIn();
	for (const id of ids) await eventually(async () => expect((await bob.room(id)).E2EKey).toBeTruthy());
	// A refusal or a limit says nothing about the key. Rejecting it for that would throw away a
	// good one.
	expect(workspace.traffic.named('e2e.rejectSuggestedGroupKey')).toEqual([]);
});

test.each(['6.12.0', '8.4.0'])(
	'members of a workspace of version %s who are all there when a room is encrypted end with the same key',
	async version => {
		await open({ version, rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob', 'carol'] }] });
		const people = [];
		for (const name of ['alice', 'bob', 'carol']) people.push(await new Device(name).signIn());
		// Set after everybody has signed in. Slower answers make it likely that all three devices
		// set about a key before they hear of another's.
		workspace.traffic.latency = 250;
		const { rooms } = workspace.records;
		rooms.update(rooms.find('P') as Room, { encrypted: true });
		// Everybody writes once and everybody reads it, the writer included: nine readings, which
		// fail if even one device has kept a key of its own.
		for (const device of people) {
			await eventually(async () => expect((await device.room()).E2EKey).toBeTruthy());
			await device.send(`From ${device.username}`);
			for (const reader of people) await reader.sees(`From ${device.username}`);
		}
	}
);

test('nobody can put another key in the place of the one that a room has', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Meet at the harbour');
	await bob.sees('Meet at the harbour');
	await eventually(async () => expect((await alice.room()).E2EKey).toBeTruthy());
	const { keyID = '' } = (await alice.service.Encryption.getRoomInstance('P'))?.current ?? {};
	const { rooms, people, keyPairs } = workspace.records;
	const person = people.named('alice') as Person;
	const subscription = rooms.subscription(person, 'P') as Subscription;
	const { createNewRoomKey, exportRoomKey, importPublicKey } = alice.keys;
	const publicKey = await importPublicKey(keyPairs.get(person._id)?.publicKey ?? '');
	// New key material under the ID of the room's real key, encrypted for alice as a genuine one
	// would be. `keyID` comes after the spread, or the new key's own ID would win. By ID and form
	// the two can't be told apart.
	const forged = await exportRoomKey(
		{ ...(await createNewRoomKey(alice.server.connectedWorkspace())), keyID },
		publicKey
	);
	for (const name of ['E2ESuggestedKey', 'E2EKey'] as const) {
		rooms.updateSubscription(subscription, { [name]: forged });
		// The changed row must have reached the device before she writes, or the message would
		// prove nothing.
		await eventually(async () => expect((await alice.room())[name]).toBe(forged));
		await alice.send(`In spite of the ${name}`);
		// Bob has only the real key, so his reading shows that alice still encrypts with it.
		await bob.sees(`In spite of the ${name}`);
	}
	expect(workspace.traffic.named('e2e.acceptSuggestedGroupKey').length).toBeLessThan(3);
});

test('who has reset their own key begins anew, and gets the room key from the others', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Before the reset');
	await bob.sees('Before the reset');
	// A refused reset must leave everything as it was, which the next message tests before the
	// real one is made.
	workspace.traffic.refuseNext('users.resetE2EKey', new Refusal('error-busy', 'Busy'));
	await expect(bob.resetOwnKey()).rejects.toMatchObject({ status: 400 });
	await alice.send('After a refusal');
	await bob.sees('After a refusal');

	const former = bob.stored('PRIVATE_KEY');
	expect(await bob.resetOwnKey()).toBe(true);
	bob.store.dispatch(bob.login.logout());
	await bob.flows.until(({ login }) => !login.isAuthenticated);
	// The former private key has to be gone before the next login, so that bob can't simply go on
	// with it.
	await eventually(() => expect(bob.stored('PRIVATE_KEY')).toBeNull());
	await bob.flows.signInTo(workspace, 'bob');
	await bob.flows.until(({ encryption }) => encryption.banner === 'SAVE_PASSWORD');
	expect(bob.stored('PRIVATE_KEY')).not.toBe(former);
	// Written before the reset, so new own keys alone don't open it: bob needs the room key again,
	// encrypted for his new pair.
	await bob.sees('After a refusal');
});

test('after a launch without a connection the rooms are open, and what is written there is sent encrypted later', async () => {
	await open();
	const [alice, bob] = [await new Device('alice').signIn(), await new Device('bob').signIn()];
	await alice.send('Meet at the harbour');
	// Offline the device can't obtain a room key, so it must be in the database before the pause.
	await eventually(async () => expect((await alice.room()).E2EKey).toBeTruthy());
	await workspace.pause();
	await alice.flows.startFlows();
	alice.service.Encryption.stop();
	alice.store.dispatch(alice.app.appInit());
	await alice.flows.until(({ encryption }) => encryption.enabled);
	// Encryption is enabled by now without a connection, hence from what the device has stored.
	expect(alice.store.getState().meteor.connected).toBe(false);
	expect(await alice.texts()).toEqual(['Meet at the harbour']);
	const sending = alice.send('I am on my way');
	await workspace.resume();
	await sending;
	await bob.sees('I am on my way');
	expect(JSON.stringify(workspace.traffic.calls)).not.toContain('on my way');
});

describe("the user's first keys", () => {
	const UPLOAD = 'e2e.setUserPublicAndPrivateKeys';
	const refusal = new Refusal('error-busy', 'Busy');
	let alice: Device;
	// Reads the pair anew on each call, because tests compare what the workspace holds before and
	// after a step.
	let heldFor: () => KeyPair | undefined;
	let creation: jest.SpiedFunction<typeof alice.service.Encryption.createKeys>;

	/** Up to the login; what becomes of the keys is the test's to see. */
	async function start(disturb: () => void) {
		// `disturb` runs between the opening and the first login: it needs the workspace's
		// traffic, and has to be in place before the device makes its first call.
		await open();
		disturb();
		heldFor = () => workspace.records.keyPairs.get(named(workspace.records, 'alice')._id);
		alice = new Device('alice');
		// The spy lets the real method run and only records its promises, by which a test can tell
		// when the making of the keys is over.
		creation = jest.spyOn(alice.service.Encryption, 'createKeys');
		await alice.flows.startFlows();
		await alice.flows.signInTo(workspace, 'alice');
	}

	const startAgain = async () => {
		alice.store.dispatch(alice.actions.encryptionInit());
		await alice.flows.until(({ encryption }) => encryption.banner);
	};

	test('are not made before the workspace has said that it holds none', async () => {
		await start(() => workspace.traffic.refuseNext('e2e.fetchMyKeys', refusal));
		await eventually(() => expect(workspace.traffic.named('e2e.fetchMyKeys')).toHaveLength(1));
		// A failed request isn't the same as hearing that there are no keys. Keys made now could
		// compete with a pair that the workspace does hold.
		expect([alice.stored('PRIVATE_KEY'), alice.state.enabled]).toEqual([null, false]);
		await startAgain();
		expect(alice.state).toMatchObject({ enabled: true, banner: 'SAVE_PASSWORD' });
	});

	test('are made as soon as the workspace is able to take them, and wants encryption at all', async () => {
		await open({ settings: { E2E_Enable: false } });
		alice = new Device('alice');
		await alice.flows.startFlows();
		alice.flows.shorten({ 1000: 10 });
		await alice.flows.signInTo(workspace, 'alice');
		// The setting may change only after the device listens for it, as a change made earlier
		// would pass unheard.
		await eventually(() => {
			const [connection] = workspace.records.streams.connections;
			expect(connection?.listensTo('stream-notify-all', 'public-settings-changed')).toBe(true);
		});
		expect(workspace.traffic.named('e2e.fetchMyKeys')).toEqual([]);
		// Refuses the first question that follows the change of the setting, so the device has to
		// ask a second time by itself.
		workspace.traffic.refuseNext('e2e.fetchMyKeys', new Refusal('error-too-many-requests', 'Slow down', 429));
		workspace.records.settings.change('E2E_Enable', true);
		await alice.flows.until(({ encryption }) => encryption.enabled);
	});

	test.each(['refused', 'lost'])('stay the same when the answer to them is %s', async what => {
		await start(() => {
			// The two cases leave different states behind: after a lost answer the workspace may
			// hold the keys already, after a refusal it doesn't. The device can't rely on either.
			if (what === 'lost') workspace.traffic.cutOffNext(UPLOAD);
			else workspace.traffic.refuseNext(UPLOAD, refusal);
		});
		await eventually(() => expect(workspace.traffic.named(UPLOAD)).toHaveLength(1));
		// Waits until the making is over, whichever way it ends; `Promise.all` would throw at a
		// rejection. Only then is the stored public key final enough to compare with.
		await Promise.allSettled(creation.mock.results.map(({ value }) => value));
		const made = alice.stored('PUBLIC_KEY');
		await startAgain();
		expect(alice.state).toMatchObject({ enabled: true, banner: 'SAVE_PASSWORD' });
		expect(heldFor()?.publicKey).toBe(made);
		expect(alice.stored('PUBLIC_KEY')).toBe(made);
	});

	test('are not replaced because the workspace tells of them in another way', async () => {
		await start(() => {});
		await startAgain();
		// The same pair, but with the locked private key as an object instead of text. The device
		// mustn't take the unfamiliar form for a missing key.
		Object.assign(heldFor() ?? {}, { privateKey: { ciphertext: 'as an object' } });
		const uploads = workspace.traffic.named(UPLOAD).length;
		const fetches = workspace.traffic.named('e2e.fetchMyKeys').length;
		alice.store.dispatch(alice.actions.encryptionInit());
		await eventually(() => expect(workspace.traffic.named('e2e.fetchMyKeys').length).toBeGreaterThan(fetches));
		await new Promise(resolve => setTimeout(resolve, 200));
		// Counted against the number from before, since the first start has uploaded once already.
		expect(workspace.traffic.named(UPLOAD)).toHaveLength(uploads);
	});

	test('are open again after the workspace has ended the session, though their password was never saved', async () => {
		await start(() => {});
		await startAgain();
		const made = alice.stored('RANDOM_PASSWORD_KEY');
		// Ends the session from the workspace's side, not by the user's wish. The password leaves
		// its usual place, but must be back, unchanged, after the next login.
		alice.store.dispatch(alice.login.logout(true, 'Token_expired'));
		await alice.flows.until(({ app }) => app.root === 'outside');
		expect(alice.stored('RANDOM_PASSWORD_KEY')).toBeNull();
		await alice.flows.signInTo(workspace, 'alice');
		await alice.flows.until(({ encryption }) => encryption.enabled && encryption.banner === 'SAVE_PASSWORD');
		expect(alice.stored('RANDOM_PASSWORD_KEY')).toBe(made);
	});

	test('are asked for when those of the device are damaged', async () => {
		await start(() => {});
		await startAgain();
		// Without the generated password the device can't unlock the workspace's copy by itself,
		// so asking the user is the one way left.
		alice.preferences.default.removeItem(`${workspace.url}-VQ_E2E_RANDOM_PASSWORD_KEY`);
		// Leaves out one of the two primes, so the stored text is still valid JSON but no longer a
		// complete key.
		const { q: _, ...incomplete } = JSON.parse(alice.stored('PRIVATE_KEY') ?? '');
		alice.preferences.default.setString(`${workspace.url}-VQ_E2E_PRIVATE_KEY`, JSON.stringify(incomplete));
		alice.store.dispatch(alice.actions.encryptionInit());
		await alice.flows.until(({ encryption }) => encryption.banner === 'REQUEST_PASSWORD');
	});

	test('have the new password when the answer to its change is lost', async () => {
		await start(() => {});
		await startAgain();
		const former = heldFor()?.privateKey;
		workspace.traffic.cutOffNext(UPLOAD);
		await alice.service.Encryption.changePassword(alice.server.connectedWorkspace(), 'Chosen by alice');
		// The workspace took the new pair though its answer was lost. The device has to find that
		// out and drop the old password, or it would go on offering one that opens nothing.
		expect(heldFor()?.privateKey).not.toBe(former);
		expect(alice.stored('RANDOM_PASSWORD_KEY')).toBeNull();
	});

	test('are not offered with a password that no longer opens them, as it was changed on another device', async () => {
		await start(() => {});
		await startAgain();
		const made = alice.stored('RANDOM_PASSWORD_KEY') ?? '';
		await alice.service.Encryption.changePassword(alice.server.connectedWorkspace(), 'Chosen elsewhere');
		// Puts the old password and its banner back by hand, which gives the device the state of
		// one that hasn't heard of a change made elsewhere.
		alice.preferences.default.setString(`${workspace.url}-VQ_E2E_RANDOM_PASSWORD_KEY`, made);
		alice.store.dispatch(alice.actions.encryptionSetBanner('SAVE_PASSWORD'));
		alice.store.dispatch(alice.actions.encryptionInit());
		// The keys themselves are unchanged and stay open; just the offer to save the password has
		// to go.
		await alice.flows.until(({ encryption }) => encryption.enabled && !encryption.banner);
		expect(alice.stored('RANDOM_PASSWORD_KEY')).toBeNull();
	});

	test("aren't called locked by a wrong password when the workspace doesn't answer", async () => {
		await start(() => {});
		await startAgain();
		workspace.traffic.refuseNext('e2e.fetchMyKeys', new Refusal('', 'Bad gateway', 502));
		// The password is the right one, so `failure` would blame the user for what the workspace
		// did. They get an alert instead.
		alice.store.dispatch(alice.actions.encryptionDecodeKey(alice.stored('RANDOM_PASSWORD_KEY') ?? ''));
		await eventually(() => expect(alice.alert).toHaveBeenCalled());
		expect(alice.state.failure).toBe(false);
	});

	test('leave nothing behind when the user goes meanwhile', async () => {
		await start(() => {});
		await startAgain();
		const release = workspace.traffic.holdNextAnswer('e2e.fetchMyKeys');
		alice.store.dispatch(alice.actions.encryptionInit());
		// The first login and the second start have each fetched once, so the third call is the
		// one whose answer is being held.
		await eventually(() => expect(workspace.traffic.named('e2e.fetchMyKeys').length).toBeGreaterThan(2));
		// Stops before the answer is released, so that it arrives when nobody wants it. It must
		// neither enable encryption again nor bring back a banner or a room.
		alice.store.dispatch(alice.actions.encryptionStop());
		release();
		await new Promise(resolve => setTimeout(resolve, 200));
		expect(alice.state).toMatchObject({ enabled: false, banner: '' });
		expect(await alice.service.Encryption.getRoomInstance('P')).toBeNull();
	});

	test('give way to those that the user has made on another device', async () => {
		await start(() => {});
		await startAgain();
		// Another modulus makes it a different public key from the one on the device, and the
		// private part can't be opened with anything the device has. It must ask for the password
		// and not upload its own pair over this one.
		workspace.records.keyPairs.set(named(workspace.records, 'alice')._id, {
			publicKey: JSON.stringify({ ...JSON.parse(heldFor()?.publicKey ?? ''), n: 'another' }),
			privateKey: 'locked with the password of that device'
		});
		alice.store.dispatch(alice.actions.encryptionInit());
		await alice.flows.until(({ encryption }) => encryption.banner === 'REQUEST_PASSWORD');
	});
});
