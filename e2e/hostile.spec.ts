/*
 * Feeds the client huge, malformed and script-bearing content and checks that it stays responsive
 * and usable and runs none of it. Content is posted from the workspace's side, mostly as bob,
 * while alice's page has the room open. The timing tests start `watchPauses` before the content
 * arrives; each `take` empties the collected pauses, so a reading covers only the time since the
 * last one. Workspaces from `startWorkspace` are not known to the fixtures and are closed by the
 * test itself, whereas those from `openWorkspace` close on their own.
 */
import type { Page } from '@playwright/test';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { openLogin, roomRow, showScreen, signIn, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';
import { spoil, spoilAnswers } from './wrongTypes';

/**
 * Used with `length` and `repeat`, so it counts UTF-16 units of a string and not bytes; many of
 * the letters below take more than one byte each when sent.
 */
const MEGABYTE = 1_000_000;
/** The longest that the page may take for anything, in milliseconds, on a slow machine too. */
const LONGEST_PAUSE = 2000;

/**
 * `lettersFrom(0x300, 3)` gives U+0300, U+0301 and U+0302. `fromCodePoint` is needed because the
 * flags start above 0xffff, where `fromCharCode` would cut the number off.
 */
const lettersFrom = (first: number, count: number) =>
	Array.from({ length: count }, (_, index) => String.fromCodePoint(first + index));

/**
 * Each piece strains another part of drawing or parsing: the choice of fonts, 80 marks stacked on
 * one letter, a thousand levels of emphasis, or tens of thousands of links. The tests repeat a
 * piece up to the wanted size, so its own length matters only for rounding.
 */
const PIECES = {
	// Letters that the device may have to look for in all its fonts.
	flags: lettersFrom(0x1f1e6, 26).join(' '),
	accents: `a${lettersFrom(0x300, 80).join('')} `,
	'mixed scripts': lettersFrom(0x4e00, 5000).join(' word '),
	'nested marks': `${'*_~'.repeat(1000)}x${'~_*'.repeat(1000)} `,
	links: '[a](https://x.y/z) '
};

/** Macros that expand a few letters to millions, and what the typesetter takes long for. */
const FORMULAS = {
	'expanding macros': `\\def\\a{${'x'.repeat(1000)}}${'\\a'.repeat(400)}`,
	'nested fractions': `${'\\left(\\frac1{'.repeat(90)}x${'}\\right)'.repeat(90)}`,
	'a long source': 'x+'.repeat(MEGABYTE / 2)
};

/** Collects how long the page stood still at a time, in milliseconds; `take` gives the longest since the last time. */
async function watchPauses(page: Page) {
	// The array stays in the page and only a handle to it comes back, so the observer goes on
	// filling it between readings. A reload would lose both. The browser reports tasks of this
	// type from 50 milliseconds on, so shorter ones are not collected.
	const pauses = await page.evaluateHandle(() => {
		const found: number[] = [];
		new PerformanceObserver(list => found.push(...list.getEntries().map(({ duration }) => duration))).observe({
			type: 'longtask'
		});
		return found;
	});
	// `splice(0)` returns the pauses and empties the array in one step. After pauses of 80, 310
	// and 120 the result is 310, and the next call gives 0 if nothing has come since; without the
	// 0, `Math.max` of nothing would be -Infinity.
	return { take: async () => Math.max(0, ...(await pauses.evaluate(found => found.splice(0)))) };
}

async function openGarden(page: Page): Promise<Workspace> {
	const workspace = await startWorkspace({ report: () => {}, rooms: [{ name: 'garden', members: ['alice', 'bob'] }] });
	await signInTo(page, workspace, 'alice');
	await page.getByTestId('rooms-list-view-item-garden').click();
	// The subscription has to be with the workspace before a test posts anything, so that the
	// messages come in live to an open room. Whoever calls this closes the workspace.
	await expect.poll(() => workspace.traffic.named('stream-room-messages').length).toBeGreaterThan(0);
	return workspace;
}

test('a megabyte made to harm does not stop the page', async ({ client: page }) => {
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const pauses = await watchPauses(page);
	// Wheel events go to whatever is under the mouse, so it has to rest on the messages for the
	// scrolling below.
	await messages.hover();
	for (const [name, piece] of Object.entries(PIECES)) {
		// `repeat` drops the fraction. The nested marks are 6002 units long, which gives 166
		// copies and 996,332 units, just under a megabyte.
		const text = piece.repeat(MEGABYTE / piece.length);
		// The text is also sent as the alias, so the line with the sender's name has to cope with
		// the same megabyte.
		const { _id } = workspace.say('bob', 'garden', text, { alias: text, groupable: false });
		await expect(messages.locator(`[data-row="${_id}"]`)).toBeInViewport();
		for (let turn = 0; turn < 2; turn++) await page.mouse.wheel(0, -500);
		await page.waitForTimeout(300);
		// Scrolls far past the end again after the two turns upwards, so that the next message
		// comes into view by itself.
		await page.mouse.wheel(0, 1_000_000);
		// The name is the label of the expectation and tells which piece was too slow. Since
		// `take` has emptied the list, the next piece starts from nothing.
		expect(await pauses.take(), name).toBeLessThan(LONGEST_PAUSE);
	}
	await workspace.close();
});

test("an app's blocks that are wrong or endless leave the rest of the message, and don't stop the page", async ({
	client: page
}) => {
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const pauses = await watchPauses(page);
	// One piece is 5000 letters with 4999 separators of six units between them, 34,994 in all;
	// twenty of them make 699,880.
	const endless = (type: string) => ({ type, text: PIECES['mixed scripts'].repeat(20) });
	const plain = (text: string) => ({ type: 'plain_text', text });
	// All thousand options share one value, so they can be told apart only by text or position.
	// Searching for 999 leaves a single one, as the names run from 0 to 999.
	const options = Array.from({ length: 1000 }, (_, index) => ({ text: plain(`Option ${index}`), value: 'same' }));
	// `constructor` and `__proto__` are found on every plain object, so looking up a block type by
	// name could yield something that is no block. `{ length: 5 }` resembles an array without
	// being one. The good block comes last: it shows only if the client gets past all the others.
	workspace.say('bob', 'garden', '', {
		blocks: [
			{ type: 'constructor' },
			{ type: 'section', text: 5, fields: 'none', accessory: [{}] },
			{ type: 'actions', elements: [{ type: '__proto__' }, 7, { type: 'button', text: {}, confirm: 'yes', style: 1 }] },
			{ type: 'conditional', when: 3, render: { length: 5 } },
			{ type: 'section', text: endless('plain_text') },
			{ type: 'section', text: endless('mrkdwn') },
			{ type: 'context', elements: [endless('mrkdwn')] },
			{ type: 'section', text: plain('The end'), accessory: { type: 'static_select', actionId: 'many', options } }
		]
	});
	await expect(messages.getByText('The end')).toBeInViewport();
	await page.getByTestId('select-many').click();
	await page.getByTestId('multi-select-search').fill('999');
	await page.getByTestId('multi-select-item-option 999').click();
	expect(await pauses.take()).toBeLessThan(LONGEST_PAUSE);
	await workspace.close();
});

test('a message of countless parts does not stop the page', async ({ client: page }) => {
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const pauses = await watchPauses(page);
	// Every entry is the same object, which costs the test little memory, but the client receives
	// each one written out in full.
	const many = <Part>(part: Part, count = 20_000) => Array.from({ length: count }, () => part);
	const preview = { url: 'https://a.example', meta: { title: 'A page' } };
	// The nested case makes 100 cards with 100 each, so 10,000 inner ones. The reactions take the
	// index into their key, `:0:` to `:19999:`, because equal keys would collapse into one.
	for (const [name, parts] of Object.entries({
		sounds: { attachments: many({ audio_url: '/a' }) },
		cards: { attachments: many({ title: 'A card' }) },
		'cards in cards': { attachments: many({ attachments: many({ title: 'A card' }, 100) }, 100) },
		links: { urls: many(preview) },
		reactions: {
			reactions: Object.fromEntries(many(0).map((_, n) => [`:${n}:`, { usernames: ['bob'], names: ['Bob'] }]))
		}
	})) {
		const { _id } = workspace.say('bob', 'garden', name, { ...parts, groupable: false });
		await expect(messages.locator(`[data-row="${_id}"]`)).toBeInViewport();
		await page.waitForTimeout(300);
		expect(await pauses.take(), name).toBeLessThan(LONGEST_PAUSE);
	}
	await workspace.close();
});

/** A few shapes that stand for a billion. */
const BOMB = `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 9 9">${Array.from(
	{ length: 9 },
	(_, level) => `<g id="g${level + 1}">${`<use xlink:href="#g${level}"/>`.repeat(10)}</g>`
).join('')}<path id="g0" d="M0 0h9v9z"/></svg>`;

// In the drawing, `g1` holds ten copies of `g0`, `g2` ten of `g1`, and so on up to `g9`, which
// makes 10 to the power of 9 shapes from nine short groups.
test('a drawing made to harm is shown nowhere', async ({ client: page }) => {
	// Any request with "plan" in its address gets the drawing, labelled as SVG whatever type the
	// message claims. So the upload that calls itself a PNG delivers an SVG too. The header lets
	// the client read it from another origin.
	await page.route(/plan/, route =>
		route.fulfill({ contentType: 'image/svg+xml', body: BOMB, headers: { 'access-control-allow-origin': '*' } })
	);
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const picture = `${workspace.url}/plan`;
	const preview = { url: 'https://a.example', meta: { title: 'A page', ogImage: picture } };
	// Each entry takes another way by which a picture gets into a message, and the text of every
	// message adds one more through Markdown.
	for (const [name, parts] of Object.entries({
		upload: { attachments: [{ type: 'file', title: 'Plan', image_url: '/plan.svg', image_type: 'image/svg+xml' }] },
		'upload of another type': { attachments: [{ type: 'file', image_url: '/plan', image_type: 'image/png' }] },
		thumbnail: { attachments: [{ title: 'A card', thumb_url: picture }] },
		link: { urls: [preview] },
		avatar: { avatar: picture },
		blocks: { blocks: [{ type: 'image', imageUrl: picture, altText: 'x' }] }
	})) {
		const { _id } = workspace.say('bob', 'garden', `![plan](${picture})`, { ...parts, groupable: false });
		await expect(messages.locator(`[data-row="${_id}"]`), name).toBeInViewport();
		await page.waitForTimeout(300);
	}
	await expect(messages.getByText('Plan', { exact: true }).first()).toBeVisible();
	// `fill` waits for the field to react, so a page stuck in drawing would let it run into its
	// timeout.
	await page.getByTestId('message-composer-input').fill('Still here');
	await workspace.close();
});

test('formulas made to harm do not stop the page, nor the formula after them', async ({ client: page }) => {
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const pauses = await watchPauses(page);
	// The harmful formulas are posted first, so that the good one has to come through behind them.
	for (const source of Object.values(FORMULAS)) workspace.say('bob', 'garden', `\\[ ${source} \\]`);
	workspace.say('bob', 'garden', '\\[ \\frac12 \\]');
	// The good formula may take long to appear, since others are ahead of it. That wait is
	// separate from the limit on pauses, which still holds for the page.
	await expect(messages.getByRole('img', { name: '\\frac12' })).toBeVisible({ timeout: 30_000 });
	// Each harmful formula must end as a notice instead of a picture, so there are as many notices
	// as entries, and none for the good formula.
	await expect(messages.getByText(/^Formula too/)).toHaveCount(Object.keys(FORMULAS).length);
	expect(await pauses.take()).toBeLessThan(LONGEST_PAUSE);
	await workspace.close();
});

test('names of a megabyte stop no list', async ({ client: page }) => {
	// 28 whole copies of 34,994 units fit, which gives a name of 979,832. People and the room all
	// bear it.
	const name = PIECES['mixed scripts'].repeat(MEGABYTE / PIECES['mixed scripts'].length);
	const people = ['alice', 'bob', 'eve'].map(username => ({ username, password: `${username}-demo`, name }));
	const workspace = await startWorkspace({ report: () => {}, people, rooms: [{ name, members: ['alice', 'bob'] }] });
	const pauses = await watchPauses(page);
	await signInTo(page, workspace, 'alice');
	// The name is far too long to spell out in a test id, so the room is found by the beginning of
	// the id.
	const rooms = page.getByTestId(/^rooms-list-view-item-/);
	await rooms.first().click();
	await expect(page.getByTestId('message-composer-input')).toBeVisible();
	// The watch began before the sign-in, so this first reading also covers the loading of the
	// list and the opening of the room. The later ones cover one screen each.
	expect(await pauses.take(), 'rooms').toBeLessThan(LONGEST_PAUSE);
	await page.getByTestId('room-header').click();
	await page.getByTestId('room-actions-members').click();
	await expect(page.getByTestId('room-members-view-item-bob')).toBeVisible();
	expect(await pauses.take(), 'members').toBeLessThan(LONGEST_PAUSE);
	await showScreen(page, 'DirectoryView');
	await expect(page.getByTestId(/^directory-view-item/).first()).toBeVisible();
	expect(await pauses.take(), 'directory').toBeLessThan(LONGEST_PAUSE);
	await workspace.close();
});

test('nothing that a message holds is run', async ({ client: page, context }) => {
	const workspace = await openGarden(page);
	// The title serves as the trace: if any of the planted scripts runs, the check at the end
	// reads "run".
	const run = "document.title='run'";
	const faults: Error[] = [];
	page.on('pageerror', fault => faults.push(fault));
	workspace.say('bob', 'garden', `[script](javascript:${run}) <javascript:${run}|angles>`);
	workspace.say('bob', 'garden', `<img src=x onerror="${run}"> :constructor: @__proto__ #constructor :__proto__: end`);
	const messages = page.getByTestId('room-view-messages');
	await expect(messages.getByText('end')).toBeVisible();
	// A `javascript:` address does nothing until it is followed, so both texts have to be clicked
	// before the title means anything.
	for (const name of ['script', 'angles']) await messages.getByText(name, { exact: true }).click();
	await page.waitForTimeout(300);
	expect(await page.title()).not.toBe('run');
	// The clicks must not have opened another tab either, where a script could have run without
	// touching this page's title.
	expect(context.pages()).toEqual([page]);
	expect(faults).toEqual([]);
	await workspace.close();
});

test('wrong types in every field leave a working client, also after a reload', async ({ client: page }) => {
	const faults: Error[] = [];
	page.on('pageerror', fault => faults.push(fault));
	const rooms = ['garden', 'broken'].map(name => ({ name, members: ['alice', 'bob'] }));
	const workspace = await openWorkspace({ report: () => {}, rooms });
	const { settings, streams, people } = workspace.records;
	for (const { _id, value } of settings.all()) {
		// These two keep their values because the test signs in through the form and relies on the
		// way calls are sent. The length of the id is passed as a number that differs among
		// settings but is the same in every run.
		const isNeeded = _id === 'Accounts_ShowFormLogin' || _id === 'API_Use_REST_For_DDP_Calls';
		if (!isNeeded) settings.change(_id, spoil({ value }, [], _id.length).value);
	}
	for (const text of ['before', 'broken', 'after']) workspace.say('bob', 'garden', text);
	// Has to be in place before the login screen opens, so that it covers the client's answers
	// from the first one on.
	await spoilAnswers(page);
	await openLogin(page, workspace);
	await signIn(page, 'alice', 'alice-demo');

	const messages = page.getByTestId('room-view-messages');
	// Goes once through reading and writing: open the room, find the old messages, send a new one
	// and see it appear. "broken" is deliberately not asked for. The text has to differ between
	// calls, as the earlier one is still in the room after the reload.
	const expectWorking = async (text: string) => {
		await roomRow(page, 'garden').click();
		for (const known of ['before', 'after']) await expect(messages.getByText(known, { exact: true })).toBeVisible();
		await page.getByTestId('message-composer-input').fill(text);
		await page.getByTestId('message-composer-send').click();
		await expect(messages.getByText(text)).toBeVisible();
	};
	await expectWorking('first');

	const id = people.named('alice')?._id ?? '';
	const rid = workspace.say('bob', 'garden', 'now').rid;
	const message = {
		_id: 'wrong',
		rid,
		ts: new Date(),
		msg: 'x',
		u: {},
		attachments: [],
		md: [],
		reactions: {},
		urls: []
	};
	// Eight values go to sixteen streams, so 128 events arrive in quick succession, each with the
	// wrong value as both of its arguments.
	for (const wrong of [undefined, 5, 'text', null, {}, [], [5], { _id: 5 }]) {
		for (const [stream, key] of [
			['stream-notify-all', 'public-settings-changed'],
			['stream-notify-logged', 'permissions-changed'],
			['stream-notify-logged', 'updateAvatar'],
			['stream-notify-logged', 'Users:NameChanged'],
			['stream-roles', 'roles'],
			['stream-room-messages', rid],
			...['user-activity', 'deleteMessage', 'deleteMessageBulk', 'messagesRead'].map(event => [
				'stream-notify-room',
				`${rid}/${event}`
			]),
			...['userData', 'subscriptions-changed', 'rooms-changed', 'message', 'notification', 'video-conference'].map(
				event => ['stream-notify-user', `${id}/${event}`]
			)
		] as const) {
			// The mapped entries are typed as plain string arrays, whose elements count as
			// possibly undefined here; the fallbacks satisfy the type and are not reached by the
			// entries above.
			streams.publish(stream ?? '', key ?? '', wrong, wrong);
		}
	}
	// After the bare wrong values come events with a proper outer shape, such as a `diff` or the
	// id of a setting, and wrong values further in. Four turns vary what is wrong.
	for (let turn = 0; turn < 4; turn++) {
		streams.publish('stream-room-messages', rid, spoil(message, ['_id', 'rid', 'ts'], turn));
		streams.publishToPerson(id, 'userData', { diff: spoil({ bio: '', emails: [], avatarETag: '' }, [], turn) });
		streams.publish('stream-notify-all', 'public-settings-changed', 'updated', { _id: 'CDN_PREFIX', value: [turn] });
	}
	// Comes after all the broken events, so its appearance shows that the client still listens to
	// the stream.
	workspace.say('bob', 'garden', 'still there');
	await expect(messages.getByText('still there')).toBeVisible();

	// The client now starts again from whatever it has kept of the spoiled data. Nobody signs in a
	// second time, so the session has to survive as well.
	await page.reload();
	await expectWorking('second');
	expect(faults).toEqual([]);
	// Answers may still be on their way through the test.
	await page.unrouteAll({ behavior: 'ignoreErrors' });
});
