/** The workspace passes keys on from member to member, and takes nothing that it could read. */
import { startWorkspace, type Workspace } from '../startWorkspace';
import { openRealtime, type Reply, type SignedIn, signInAs } from '../testing/client';

/**
 * Each test gets a workspace of its own, so keys and messages from one can't show up in the other.
 */
let workspace: Workspace;
let alice: SignedIn;
let bob: SignedIn;

beforeEach(async () => {
	workspace = await startWorkspace({
		report: () => {},
		settings: { E2E_Enable: true },
		rooms: [{ _id: 'P', name: 'plans', type: 'p', members: ['alice', 'bob'], encrypted: true }]
	});
	[alice, bob] = [await signInAs(workspace, 'alice'), await signInAs(workspace, 'bob')];
});
afterEach(() => workspace.close());

const rid = 'P';
const codeOf = ({ body }: Reply) => body.errorType;
/**
 * Builds a string that passes the workspace's check of encrypted keys: an id, 342 characters and
 * '=='. The default id has 12 characters, the shortest that is allowed, and the name at the front
 * makes each member's key different.
 */
const keyFor = (name: string, id = 'first-key-id') => `${id}${name.padEnd(342, 'x')}==`;
/**
 * What is in 'more' comes last, so a test can replace one of the valid keys with a bad one.
 */
const publish = ({ ask }: SignedIn, n: string, more = {}) =>
	ask('POST', 'e2e.setUserPublicAndPrivateKeys', {
		public_key: JSON.stringify({ kty: 'RSA', n }),
		private_key: '{"ciphertext":"sealed"}',
		...more
	});
/**
 * Reads the subscription straight from the records, since the replies to these calls don't contain
 * it.
 */
const ownView = ({ userId }: SignedIn) => {
	const person = workspace.records.people.byIdOrNone(userId);
	return person && workspace.records.rooms.subscription(person, rid);
};

test('a room key goes from the first member to the next, and a reset leaves the old one for reading', async () => {
	await publish(alice, 'a');
	await alice.ask('POST', 'e2e.setRoomKeyID', { rid, keyID: 'first-key-id' });
	await alice.ask('POST', 'e2e.updateGroupKey', { rid, uid: alice.userId, key: keyFor('alice') });
	// The id of a room's key can be set once. After that another member gets a refusal instead of
	// replacing it.
	expect(codeOf(await bob.ask('POST', 'e2e.setRoomKeyID', { rid, keyID: 'another' }))).toBe(
		'error-room-e2e-key-already-exists'
	);
	expect(codeOf(await bob.ask('POST', 'e2e.acceptSuggestedGroupKey', { rid }))).toBe(
		'error-no-suggested-key-available'
	);

	await publish(bob, 'b');
	// The first pair stays, unless the caller says that it replaces it.
	await publish(bob, 'c');
	// Bob's second pair came without 'force', so the list has to show the public key with 'b' and
	// not the one with 'c'.
	const waiting = await alice.ask('GET', `e2e.fetchUsersWaitingForGroupKey?roomIds[]=${rid}`);
	expect(waiting.body.usersWaitingForE2EKeys).toEqual({
		[rid]: [{ _id: bob.userId, public_key: '{"kty":"RSA","n":"b"}' }]
	});

	const oldKeys = [{ e2eKeyId: 'key-before-it', E2EKey: keyFor('bob', 'key-before-it') }];
	const offer = { [rid]: [{ _id: bob.userId, key: keyFor('bob'), oldKeys }] };
	await alice.ask('POST', 'e2e.provideUsersSuggestedGroupKeys', { usersSuggestedGroupKeys: offer });
	// The offer alone takes bob off the waiting list, before he has accepted it.
	expect(workspace.records.rooms.find(rid)?.usersWaitingForE2EKeys).toBeUndefined();
	await bob.ask('POST', 'e2e.acceptSuggestedGroupKey', { rid });
	expect(ownView(bob)).toMatchObject({ E2EKey: keyFor('bob'), oldRoomKeys: oldKeys, E2ESuggestedKey: undefined });

	const next = { rid, e2eKeyId: 'second-keyid', e2eKey: keyFor('alice', 'second-keyid') };
	// Being a member isn't enough for a reset: it takes a right that alice has in this room and
	// bob doesn't.
	expect(codeOf(await bob.ask('POST', 'e2e.resetRoomKey', next))).toBe('error-not-allowed');
	await alice.ask('POST', 'e2e.resetRoomKey', next);
	expect(ownView(alice)).toMatchObject({ E2EKey: next.e2eKey, oldRoomKeys: [{ e2eKeyId: 'first-key-id' }] });
	// Bob's key moves to the end of his old ones, behind 'key-before-it', which came with the
	// offer. Hence the empty object in the first place, which matches whatever stands there.
	expect(ownView(bob)).toMatchObject({ E2EKey: undefined, oldRoomKeys: [{}, { E2EKey: keyFor('bob') }] });
	expect(workspace.records.rooms.find(rid)?.usersWaitingForE2EKeys).toMatchObject([{ userId: bob.userId }]);

	const phone = await openRealtime(workspace, bob.token);
	// Bob has to be subscribed before alice asks, as the event goes out at the moment of her call.
	await phone.subscribe('stream-notify-user', `${bob.userId}/e2ekeyRequest`);
	await (await openRealtime(workspace, alice.token)).call(
		'stream-notify-room-users',
		`${rid}/e2ekeyRequest`,
		rid,
		'id'
	);
	await phone.frame({ fields: { eventName: `${bob.userId}/e2ekeyRequest`, args: [rid, 'id'] } });

	await bob.ask('POST', 'users.resetE2EKey', {});
	// The reset takes the old room keys along with the pair. Fields that are undefined vanish from
	// the JSON, so only 'success' is left in the reply.
	expect(ownView(bob)?.oldRoomKeys).toBeUndefined();
	expect((await bob.ask('GET', 'e2e.fetchMyKeys')).body).toEqual({ success: true });
});

test('takes neither open texts nor open keys', async () => {
	// The field 'd' marks an open private key, and there is no ciphertext either.
	const openly = await publish(alice, 'a', { private_key: '{"kty":"RSA","d":"secret"}' });
	expect(codeOf(openly)).toBe('invalid-params');

	const send = (message: object) => alice.ask('POST', 'chat.sendMessage', { message: { rid, ...message } });
	const content = { algorithm: 'a', ciphertext: 'sealed' };
	expect(codeOf(await send({ msg: 'Hello' }))).toBe('error-not-allowed');
	// Sealed content doesn't excuse open text beside it: the two together are refused as well.
	expect(codeOf(await send({ msg: 'Hello', content }))).toBe('invalid-params');
	// The spy must be in place before the message is sent, or it would miss the notification.
	const tell = jest.spyOn(workspace.records.streams, 'publishToPerson');
	await send({ _id: 'm', content, e2eMentions: { e2eUserMentions: ['@bob'], e2eChannelMentions: [] } });
	// The notification can only name the sender, because the workspace has no text to quote.
	const notice = expect.objectContaining({ text: 'alice: Encrypted message' });
	expect(tell).toHaveBeenCalledWith(bob.userId, 'notification', notice);
	expect(workspace.records.messages.find('m')).toMatchObject({ t: 'e2e', msg: '', content });
	// The mention is counted from the names sent beside the sealed content.
	expect(ownView(bob)).toMatchObject({ unread: 1, userMentions: 1 });

	const edited = { ...content, ciphertext: 'sealed anew' };
	// An edit must not turn a sealed message into an open one, so only the edit with new content
	// goes through.
	expect(codeOf(await alice.ask('POST', 'chat.update', { roomId: rid, msgId: 'm', text: 'Open' }))).toBeDefined();
	await alice.ask('POST', 'chat.update', { roomId: rid, msgId: 'm', content: edited });
	expect(workspace.records.messages.find('m')).toMatchObject({ t: 'e2e', content: edited });
});
