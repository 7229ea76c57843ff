/*
 * Tests voice calls between the app and two other devices that run beside it, all connected to one
 * workspace. One call is dialled, two overlap on the system's call screen, and one is taken before
 * the app starts. After each part the phone must hold no sound, microphone or call, since the next
 * part counts from there.
 */
import type { Device } from '@/media-signaling/testDevice';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { device, startApp } from './phone';

let workspace: Workspace;
const { calls } = device;

beforeAll(async () => {
	// The library that carries the sound tells of every step.
	jest.spyOn(console, 'log').mockImplementation(() => {});
	const members = ['alice', 'bob', 'carol'];
	workspace = await startWorkspace({
		people: members.map(username => ({ username, password: `${username}-demo`, roles: ['user'] })),
		rooms: [{ _id: 'GENERAL', name: 'general', members }]
	});
	// Carol's call has to get through while alice is still talking to bob.
	workspace.records.voiceCalls.callWaiting = true;
});

afterAll(() => workspace.close());

test('a phone dials, is rung up, and hears one call at a time', async () => {
	let phone = startApp();
	// Of the app's own copies of all modules, as the connections are numbered there.
	const { openDevice }: typeof import('@/media-signaling/testDevice') = require('@/media-signaling/testDevice');
	const bob = await openDevice(workspace, 'bob');
	const carol = await openDevice(workspace, 'carol');
	const aliceId = workspace.records.people.named('alice')?._id ?? '';
	// Calls alice from another device, waits until her phone's system knows of the call and
	// returns the newest call's id. The default condition suits an idle phone. During a call one
	// is known already, so the caller must ask for more than one.
	const ringFrom = async ({ session }: Device, isExpected = () => calls.known.size > 0) => {
		session.startCall('user', aliceId);
		await phone.eventually(() => expect(isExpected()).toBe(true));
		return workspace.records.voiceCalls.all().at(-1)?.id ?? '';
	};
	// Compares with a count taken just now, so sound from an earlier call can't pass for a live
	// one. Ringtone and ringback must have stopped too.
	const talk = async () => {
		const before = calls.heard();
		await phone.eventually(() => expect(calls.heard()).toBeGreaterThan(before + 10));
		expect([...calls.sounds]).toEqual(['call']);
	};
	const nothingIsLeft = async () => {
		await phone.gone('media-call-header');
		await phone.eventually(() => expect([calls.openMicrophones(), calls.known.size]).toEqual([0, 0]));
		expect([calls.sounds.size, calls.kept.size, workspace.records.voiceCalls.all()]).toEqual([0, 0, []]);
	};

	await phone.type('new-server-view-input', workspace.url);
	await phone.press('new-server-view-button');
	await phone.press('workspace-view-login');
	await phone.type('login-view-email', 'alice');
	await phone.type('login-view-password', 'alice-demo');
	await phone.press('login-view-submit');
	await phone.press('rooms-list-view-sidebar');
	await phone.pressInDrawer('sidebar-media-call');
	await phone.type('new-media-call-search-input', '030 1234');
	await phone.press('new-media-call-option-030 1234');
	await phone.press('new-media-call-button');
	await phone.eventually(() => expect(calls.sounds).toContain('ringback'));
	await talk();
	await phone.press('call-view-end');
	await nothingIsLeft();

	// Taken and ended on the device's own call screen, with another call in between.
	device.show(false);
	const first = await ringFrom(bob);
	await phone.eventually(() =>
		expect(device.notifications.shown.at(-1)).toMatchObject({ title: 'Incoming call from', body: 'bob' })
	);
	// Answered while the app is still out of sight, as from a lock screen.
	calls.answer(first);
	device.show(true);
	await talk();
	const second = await ringFrom(carol, () => calls.known.size > 1);
	calls.answer(second);
	// Taking the second call ends the first instead of holding it.
	await phone.eventually(() => expect([bob.calls[0]?.isOver(), carol.calls[0]?.state]).toEqual([true, 'active']));
	await talk();
	expect([...calls.kept]).toEqual([second]);
	// Acts as the system's own end button: the system forgets the call and then tells the app.
	calls.end(second);
	await nothingIsLeft();
	expect(carol.calls[0]?.isOver()).toBe(true);

	// Taken before the app ran.
	phone.end();
	bob.session.startCall('user', aliceId);
	// Bob's device keeps its earlier call at index 0, so this one is at 1.
	await phone.eventually(() => expect(bob.calls[1]?.state).toBe('ringing'));
	const callId = workspace.records.voiceCalls.all()[0]?.id;
	// The app asks for this at its start, so it must be set before.
	calls.taken = { callId, host: workspace.url, type: 'incoming_call' };
	phone = startApp();
	await phone.see('call-view-end');
	await phone.eventually(() => expect(bob.calls[1]?.state).toBe('active'));
	bob.calls[1]?.hangup();
	await nothingIsLeft();
});
