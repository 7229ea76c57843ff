/** The workspace decides who may call whom, and what has become of a call. */
import { CallStatus } from '../records/conferences';
import { startWorkspace, type Workspace } from '../startWorkspace';
import { asker, openRealtime, type Reply, type SignedIn, signInAs } from '../testing/client';

let workspace: Workspace;
let alice: SignedIn;
let bob: SignedIn;
let eve: SignedIn;

// Each test gets a workspace of its own, because the tests change its limits, settings and
// permissions. `talk` is a conversation of two, `crew` a named room with the same members, and eve
// is in neither.
beforeEach(async () => {
	workspace = await startWorkspace({
		report: () => {},
		people: ['alice', 'bob', 'eve'].map(username => ({ username, password: `${username}-demo` })),
		rooms: [
			{ _id: 'talk', type: 'd', members: ['alice', 'bob'] },
			{ _id: 'crew', name: 'crew', members: ['alice', 'bob'] }
		]
	});
	[alice, bob, eve] = await Promise.all([
		signInAs(workspace, 'alice'),
		signInAs(workspace, 'bob'),
		signInAs(workspace, 'eve')
	]);
});
afterEach(() => workspace.close());

const DEVICES = { cam: true, mic: false };
/**
 * A refusal without a code, like that for a missing provider, carries its text in `error` alone.
 */
const codeOf = ({ body }: Reply) => body.errorType ?? body.error;
const info = async ({ ask }: SignedIn, callId: string) =>
	(await ask('GET', `video-conference.info?callId=${callId}`)).body;
const join = ({ ask }: SignedIn, callId: string) => ask('POST', 'video-conference.join', { callId, state: DEVICES });

async function start({ ask }: SignedIn, roomId: string): Promise<string> {
	// Asking to ring matters in `talk` alone: in `crew` there is no single other person, so nobody
	// is called and a conference begins.
	const { body } = await ask('POST', 'video-conference.start', { roomId, allowRinging: true });
	return (body.data as { callId: string }).callId;
}

/** What the conference's page does for somebody who has joined. */
async function open(reply: Reply): Promise<(what: string, given?: object) => Promise<Reply>> {
	const page = new URL(String(reply.body.url));
	// The ticket from the address stands for the person: the page's requests carry it in their
	// body and need no sign-in.
	const ticket = page.searchParams.get('jwt');
	const ask = asker(workspace);
	return (what, given = {}) => ask('POST', `${page.pathname}/${what}`, { ...given, ticket });
}

test('a call between two rings, goes on and ends, and the room hears of each', async () => {
	// Shortens the time between the last one leaving and the call's end to 50 ms, so that the wait
	// of 100 ms below outlasts it.
	workspace.records.conferences.limits.left = 50;
	const phone = await openRealtime(workspace, alice.token);
	await phone.subscribe('stream-notify-room', 'talk/videoconf');
	await phone.subscribe('stream-notify-user', `${alice.userId}/video-conference`);
	const callId = await start(alice, 'talk');
	const [message] = workspace.records.messages.of('talk');
	expect(message).toMatchObject({ t: 'videoconf', blocks: [{ type: 'video_conf', callId, blockId: callId }] });
	// Starting a call isn't joining it: `users` is empty although alice has begun it. Bob may read
	// it as a member of the room, while eve is refused.
	expect(await info(bob, callId)).toMatchObject({ rid: 'talk', type: 'direct', status: CallStatus.ringing, users: [] });
	expect(codeOf(await eve.ask('GET', `video-conference.info?callId=${callId}`))).toBe('error-room-not-found');

	const bobsPage = await open(await join(bob, callId));
	await phone.frame({ fields: { eventName: 'talk/videoconf', args: [callId] } });
	// Alice's phone hears of bob's joining on her own stream, with his id as `uid`; the frame
	// before it tells the whole room that the call has changed.
	await phone.frame({ fields: { args: [{ action: 'join', params: { callId, rid: 'talk', uid: bob.userId } }] } });
	await bobsPage('enter');
	const alicesPage = await open(await join(alice, callId));
	const { body } = await alicesPage('enter');
	// Bob entered first, so alice finds him there, and she isn't listed among the others herself.
	expect(body.others).toMatchObject([{ name: 'bob' }]);
	await alicesPage('tell', { news: { type: 'devices', ...DEVICES } });
	expect((await bobsPage('news')).body.news).toMatchObject([{ type: 'devices', name: 'alice', ...DEVICES }]);

	await alicesPage('leave');
	await bobsPage('leave');
	// With both gone the call isn't over at once: it stays started and is marked as ending until
	// the limit has passed.
	expect(await info(bob, callId)).toMatchObject({ status: CallStatus.started, ending: true });
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(await info(bob, callId)).toMatchObject({ status: CallStatus.ended, endedAt: expect.any(String) });
	expect(codeOf(await join(bob, callId))).toBe('error-conference-ended');
	// The end also makes bob's ticket worthless: his page is refused, not just a new attempt to
	// join.
	expect((await bobsPage('news')).status).toBe(403);
	phone.close();
});

test('a call that nobody answers, and a conference to which nobody comes, end by themselves', async () => {
	// `ringing` concerns the call in `talk`, `unvisited` the conference in `crew`. Both must be
	// shorter than the wait below.
	Object.assign(workspace.records.conferences.limits, { ringing: 50, unvisited: 50 });
	const calls = [await start(alice, 'talk'), await start(alice, 'crew')];
	await new Promise(resolve => setTimeout(resolve, 100));
	const ends = await Promise.all(calls.map(async callId => (await info(bob, callId)).status));
	// The order follows `calls`: an unanswered call expires, whereas an unvisited conference just
	// ends.
	expect(ends).toEqual([CallStatus.expired, CallStatus.ended]);
});

test('only the two of a call tell each other of it, each in their own name', async () => {
	const callId = await start(alice, 'talk');
	// All the signals below carry alice's id, which is right for her own ring and wrong for an
	// answer from bob.
	const params = { callId, rid: 'talk', uid: alice.userId };
	const to = (uid: string) => `${uid}/video-conference`;
	const [hers, his, eves] = await Promise.all([alice, bob, eve].map(({ token }) => openRealtime(workspace, token)));
	const refused = { error: { error: 'error-not-allowed' } };
	const ring = { action: 'call', params };
	expect(await hers?.call('stream-notify-user', to(bob.userId), ring)).not.toHaveProperty('error');
	// Eve isn't the other one of the two, so alice can't ring her about this call.
	expect(await hers?.call('stream-notify-user', to(eve.userId), ring)).toMatchObject(refused);
	// Only the caller may send `call`, and bob is the callee.
	expect(await his?.call('stream-notify-user', to(alice.userId), ring)).toMatchObject(refused);
	// Eve can't see the room, so she fails before the rules of ringing are asked, and any error
	// will do here.
	expect(await eves?.call('stream-notify-user', to(bob.userId), ring)).toHaveProperty('error');
	const answer = { action: 'accepted', params };
	// Bob may accept as the callee, but `uid` has to be his own id, and here it is alice's.
	expect(await his?.call('stream-notify-user', to(alice.userId), answer)).toMatchObject(refused);
	for (const phone of [hers, his, eves]) phone?.close();
});

test('who may not call, or has no provider, learns why', async () => {
	const begin = (roomId: string) => alice.ask('POST', 'video-conference.start', { roomId, allowRinging: true });
	const { settings, permissions, conferences } = workspace.records;
	settings.change('VideoConf_Enable_DMs', false);
	expect(codeOf(await begin('talk'))).toBe('error-not-allowed');
	permissions.change('call-management', ['admin']);
	// Tried in `crew`, which the setting for direct conversations doesn't touch, so the refusal
	// must come from the missing right.
	expect(codeOf(await begin('crew'))).toBe('error-not-allowed');
	conferences.noProvider = 'no-videoconf-provider-app';
	// Compared as a whole, because clients know this refusal by its text: there must be no
	// `errorType` beside it.
	expect(await alice.ask('GET', 'video-conference.capabilities')).toEqual({
		status: 400,
		body: { success: false, error: 'no-videoconf-provider-app' }
	});
});
