/*
 * Checks that a press acts on what stood under the finger when it was made, though the screen
 * changes meanwhile. The first tests press twice in one place, the second puts an incoming call
 * over a button, and the third lets a message arrive during a long press. Where nothing further
 * should happen, the tests wait before they look, since a wrong reaction may need some time to
 * show.
 */
import { longHistory } from '../workspace/records/large';
import { inClient, placeOf, pressTwice, roomRow, setHasty, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

for (const press of ['tap', 'click'] as const)
	test(`a second ${press} doesn't act on what the first has brought up`, async ({ client: page }) => {
		// alice and guest10 to guest21, thirteen people. The list has to be long enough for
		// guest18 to stand where the sheet comes up.
		const people = ['alice', ...Array.from({ length: 12 }, (_, index) => `guest${index + 10}`)];
		const workspace = await openWorkspace({
			people: people.map(username => ({ username, password: `${username}-demo` })),
			rooms: [{ name: 'garden', members: people }]
		});
		await signInTo(page, workspace, 'alice');

		// The sheet with what can be done to a member comes up right where the finger is.
		await roomRow(page, 'garden').click();
		await page.getByTestId('room-view-title-garden').click();
		await page.getByTestId('room-actions-members').click();
		const member = page.getByTestId('room-members-view-item-guest18');
		await pressTwice(page, member, press);
		// Gives the second press time to do harm. The sheet may well be in sight for a moment even
		// if that press then chose something in it.
		await page.waitForTimeout(500);
		await expect(page.getByTestId('action-sheet-set-owner')).toBeInViewport();
		await page.keyboard.press('Escape');
		await expect(page.getByTestId('action-sheet')).toBeHidden();

		// But whoever goes back twice means it.
		const back = page.getByRole('button', { name: 'Back' }).filter({ visible: true });
		// Two steps back: from the members to the actions, and from there to the room. If the
		// second press were dropped, the actions would still be showing.
		await pressTwice(page, back, press);
		await expect(page.getByTestId('room-actions-members')).toBeHidden();
		await expect(page.getByTestId('room-view')).toBeVisible();

		// Below a room's "Back" lies the menu of the rooms list. A tablet shows both side by side.
		if (!(await back.isVisible())) return;
		// Here the second press must do nothing: the first one already leads to the rooms list,
		// and the menu button then lies under the finger.
		await pressTwice(page, back, press);
		await page.waitForTimeout(500);
		await expect(roomRow(page, 'garden')).toBeInViewport();
		await expect(page.getByTestId('sidebar-settings')).not.toBeInViewport();
	});

test('who presses a button as somebody calls gets what stood there, and the call rings on', async ({
	client: page
}) => {
	const workspace = await openWorkspace({
		rooms: [{ type: 'd', members: ['alice', 'bob'] }],
		permissions: { 'allow-internal-voice-calls': ['user'] }
	});
	const { people, voiceCalls } = workspace.records;
	const [alice, bob] = [people.named('alice'), people.named('bob')];
	if (!alice || !bob) throw new Error('Somebody is missing');
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'bob').click();
	const call = page.getByTestId('room-view-header-call');
	// Measured while nothing covers the button. Later the tap goes to these coordinates, because a
	// tap on the locator would wait until the button is free again.
	const { x, y, width, height } = await placeOf(call);
	// The call is placed once the client's media session runs, so that there is somebody to ring.
	await expect.poll(() => inClient(page, ({ calls }) => calls.mediaSessionInstance.isStarted())).toBe(true);
	await setHasty(page, false);
	// Both messages below carry the same two ids, which ties the request to the telephone
	// registered just before it.
	const own = { contractId: 'a-telephone', callId: 'a-call' };
	voiceCalls.take(bob, { ...own, type: 'register' });
	voiceCalls.take(bob, {
		...own,
		type: 'request-call',
		callee: { type: 'user', id: alice._id },
		supportedServices: []
	});
	const ring = page.getByTestId('incoming-call');
	await ring.waitFor();
	await page.touchscreen.tap(x + width / 2, y + height / 2);
	// The search field shows that the tap reached the header button, and the ring that is still
	// there shows that it neither took nor declined the call.
	await expect(page.getByTestId('new-media-call-search-input')).toBeVisible();
	await expect(ring).toBeVisible();
	await page.waitForTimeout(500);
	await page.getByTestId('incoming-call-decline').tap();
	await expect(ring).toBeHidden();
});

test('a message that comes in takes nobody their long press on another one', async ({ client: page }) => {
	const workspace = await openWorkspace({
		rooms: [{ name: 'garden', members: ['alice', 'bob'], messages: longHistory(100, ['bob']) }]
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const list = page.getByTestId('room-view-messages');
	await expect(list.getByText(/^100: /)).toBeInViewport();
	await list.hover();
	await page.mouse.wheel(0, -600);
	// Lets the list come to rest, so that the press holds one message and isn't taken for part of
	// the scrolling.
	await page.waitForTimeout(1000);
	// The button stays down until the sheet is open. The new message comes about 100 milliseconds
	// into the press, before it has become a long one.
	await page.mouse.down();
	await page.waitForTimeout(100);
	workspace.say('bob', 'garden', 'Look');
	await expect(page.getByTestId('action-sheet')).toBeVisible();
	await page.mouse.up();
});
