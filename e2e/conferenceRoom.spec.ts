/*
 * Plays video calls between two people through the client's screen and checks the message, the
 * call sheet and the call buttons on the way. Each test opens its own workspace from the same
 * people and rooms, so that calls left by one test can't show in another. In the first test
 * requests sent outside the client play the other side, while the screen is only watched and
 * clicked. The second begins calls from the screen itself and reads the recorded traffic to learn
 * what was sent. The third takes away first the conference service and then the permission.
 */
import type { Page } from '@playwright/test';
import { signInAs } from '../workspace/testing/client';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/**
 * Each password is derived from the username, so 'alice' gets 'alice-demo'.
 */
const people = ['alice', 'bob'].map(username => ({ username, password: `${username}-demo` }));
const rooms = [
	{ _id: 'talk', type: 'd' as const, members: ['alice', 'bob'] },
	{ _id: 'garden', name: 'garden', members: ['bob', 'alice'] }
];

/** Where people may place voice calls, the room's header offers these. */
const permissions = { 'allow-internal-voice-calls': [], 'allow-external-voice-calls': [] };

/**
 * A locator is looked up anew at each use, so this one stays usable while the button comes and
 * goes.
 */
const callButton = (page: Page) => page.getByTestId('room-view-header-call');
const dialog = (page: Page) => page.getByRole('alertdialog');

test('the message of a call follows it from the first ring to its end', async ({ client }) => {
	const workspace = await openWorkspace({ people, rooms });
	const [alice, bob] = await Promise.all([signInAs(workspace, 'alice'), signInAs(workspace, 'bob')]);
	// Bob rings in the direct room, and the id of the new call is handed back because joining,
	// ending and cancelling all name the call by it.
	const ring = async () => {
		const { body } = await bob.ask('POST', 'video-conference.start', { roomId: 'talk', allowRinging: true });
		return (body.data as { callId: string }).callId;
	};
	await signInTo(client, workspace, 'alice');
	await roomRow(client, 'bob').click();
	// The room is already open when Bob rings, so the message has to appear without the room being
	// loaded again.
	const callId = await ring();
	const messages = client.getByTestId('room-view-messages');
	await expect(messages.getByText('Waiting for answer')).toBeVisible();

	// She answers on another device.
	await alice.ask('POST', 'video-conference.join', { callId, state: { cam: false, mic: true } });
	await expect(messages.getByText('Call ongoing')).toBeVisible();
	await expect(messages.getByTestId('video-conference-join')).toBeEnabled();

	// What happens while the connection is lost shows afterwards.
	await workspace.pause();
	// The call is ended directly in the records between pause and resume, so the client can learn
	// of it only by catching up once it is connected again.
	workspace.records.conferences.end(workspace.records.conferences.find(callId));
	await workspace.resume();
	// The long timeout leaves the client time to reconnect, which the usual one might not.
	await expect(messages.getByText('Call ended')).toBeVisible({ timeout: 30_000 });
	await expect(messages.getByText(/^Duration: 00:/)).toBeVisible();

	// By now the first call's message reads 'Call ended', so 'Waiting for answer' matches the new
	// message alone. Two matches would make the strict locator fail.
	const missed = await ring();
	await expect(messages.getByText('Waiting for answer')).toBeVisible();
	await bob.ask('POST', 'video-conference.cancel', { callId: missed });
	await expect(messages.getByText('Call was not answered')).toBeVisible();
	// The ended call above may offer a button of this kind too, so the last one is taken, which
	// belongs to the newest call.
	await messages.getByTestId('video-conference-call-back').last().click();
	await expect(client.getByTestId('start-a-call-button')).toBeVisible();
});

test('a call is begun from wherever the room offers it, and whoever thinks better of it leaves no ringing', async ({
	client
}, { project }) => {
	const workspace = await openWorkspace({ people, rooms });
	const start = client.getByTestId('start-a-call-button');
	// Waits until the start button is gone, since a click made while the sheet still closes could
	// land on the sheet instead of the room.
	const closeSheet = async () => {
		await client.getByTestId('action-sheet-handle').click();
		await expect(start).toBeHidden();
	};
	await signInTo(client, workspace, 'bob');
	await roomRow(client, 'alice').click();
	await client.getByTestId('room-header').last().click();
	await client.getByTestId('room-actions-call').click();
	await expect(start).toBeVisible();
	await closeSheet();
	await client.getByTestId('room-actions-info').click();
	await client.getByTestId('room-info-view-video').click();
	await expect(start).toBeVisible();

	// The camera shows what the others will see, and goes off with the sheet.
	await client.getByRole('button', { name: 'Turn camera on' }).click();
	const camera = client.locator('video');
	// The width of a video is 0 until its stream delivers picture data, so a value above 0 shows
	// more than a video element being present.
	await expect.poll(() => camera.evaluate((video: HTMLVideoElement) => video.videoWidth)).toBeGreaterThan(0);
	// The handle is taken while the sheet is open. It keeps the track within reach after the video
	// element has gone, and so its state can still be read.
	const track = await camera.evaluateHandle(
		(video: HTMLVideoElement) => (video.srcObject as MediaStream).getTracks()[0]
	);
	await closeSheet();
	expect(await track.evaluate(opened => opened?.readyState)).toBe('ended');

	await client.getByTestId('room-info-view-video').click();
	// Replaces the camera request in the running page with one that fails as a refused permission
	// does. The replacement lasts until the page is loaded again.
	await client.evaluate(() => {
		navigator.mediaDevices.getUserMedia = async () => {
			throw new DOMException('Permission denied', 'NotAllowedError');
		};
	});
	await client.getByRole('button', { name: 'Turn camera on' }).click();
	await expect(client.getByText(/^The camera can't be used/)).toBeVisible();
	await client.getByRole('button', { name: 'Turn camera off' }).click();

	await start.click();
	await expect(client.getByText('Calling...').last()).toBeVisible();
	await expect(client.getByRole('button', { name: 'Turn camera on' })).toBeDisabled();
	// The sheet is closed only once a notification to a user has gone out, so that there is a
	// ringing to be taken back.
	await expect.poll(() => workspace.traffic.named('stream-notify-user').length).toBeGreaterThan(0);
	await closeSheet();
	await expect.poll(() => workspace.traffic.named('video-conference.cancel').length).toBe(1);
	if (project.name === 'tablet') await expect(client.getByText('Call was not answered')).toBeVisible();
});

test('where no conference can take place there is a clear word or no button', async ({ client }) => {
	const workspace = await openWorkspace({ people, rooms, permissions, noConferences: 'no-videoconf-provider-app' });
	await signInTo(client, workspace, 'bob');
	await roomRow(client, 'garden').click();
	await callButton(client).click();
	await expect(dialog(client)).toContainText('Conference call not available');
	await dialog(client).getByRole('button', { name: 'OK' }).click();
	await expect(client.getByTestId('start-a-call-button')).toBeHidden();

	// The permission is left with no roles while the room is open, so the button has to vanish
	// without a reload.
	workspace.records.permissions.change('call-management', []);
	await expect(callButton(client)).toBeHidden();
	await client.getByTestId('room-header').last().click();
	// An element that has not been drawn yet counts as hidden too. Waiting for the view first
	// gives the check on the call button its meaning.
	await expect(client.getByTestId('room-actions-view')).toBeVisible();
	await expect(client.getByTestId('room-actions-call')).toBeHidden();
});
