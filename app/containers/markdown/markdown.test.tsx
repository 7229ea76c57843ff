/*
 * Tests Markdown and MarkdownPreview by what they put into the DOM, with the real reducer and
 * parser, while links, toasts, the room request and navigation are mocked. Cases that need the
 * app's surroundings draw through show, and shown reads the text of the whole page. The store, the
 * user's preferences and the cache of parsed texts live as long as the module, so what one test
 * leaves in them is there for the next.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ReactElement } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import UserPreferences from '@/database/userPreferences';
import { openLink } from '@/helpers/openLink';
import { dateLib } from '@/i18n/dateLib';
import * as parser from '@/lib/messageParser/parse';
import { showToast } from '@/lib/signals/toast';
import { ROOM_MENTIONS_PREFERENCES_KEY, USER_MENTIONS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { getRoomInfo } from '@/server/calls/rooms';
import { openWorkspace } from '@/server/connectedWorkspace';
import { goRoom } from '@/services/rooms/goRoom';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { setUser } from '@/store/actions/login';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { themes } from '@/theme/colors';
import { Markdown, MarkdownPreview } from '.';

// Jest lifts these calls above the imports, so the components get the mocks although the imports
// stand first.
jest.mock('@/helpers/openLink', () => ({ openLink: jest.fn() }));
jest.mock('@/lib/signals/toast', () => ({ showToast: jest.fn() }));
jest.mock('@/server/calls/rooms', () => ({ getRoomInfo: jest.fn() }));
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn() }));
// The mock still parses with the real function. It is there to record the calls, which show
// whether a text came from the cache.
jest.mock('@/lib/messageParser/parse', () => {
	const actual: typeof parser = jest.requireActual('@/lib/messageParser/parse');
	return { ...actual, parse: jest.fn(actual.parse) };
});

const store = createStore(rootReducer);
initStore(store);
// The void drops what the call returns, so the hook does not wait for it.
beforeAll(() => void openWorkspace('https://chat.example'));

const show = (element: ReactElement) =>
	render(element, {
		wrapper: ({ children }) => <ComponentFrame store={store}>{children}</ComponentFrame>
	});

const shown = () => document.body.textContent;

/** As no workspace should send it. */
const FAULTS = [{ type: 'PARAGRAPH' }, { type: 'TASKS', value: [1, 'x', null] }, { type: 'NEW' }];

const PARAGRAPH = (value: string) => ({ type: 'PARAGRAPH', value: [{ type: 'PLAIN_TEXT', value }] });

describe('which tree is drawn', () => {
	test.each([
		["the workspace's", { md: [PARAGRAPH('tree')] }, 'tree'],
		['none for a translation', { md: [PARAGRAPH('tree')], isTranslated: true }, 'text'],
		['an empty one', { md: [] }, ''],
		['none when there is no text', { msg: '', md: [PARAGRAPH('tree')] }, ''],
		['one with faults', { md: [...FAULTS, PARAGRAPH('rest')] }, 'rest'],
		['none that is too deep', { md: [nested(5000)] }, 'text']
	])('%s', (_, props, text) => {
		// The props come after msg, so a case with its own msg, such as the empty one, replaces
		// this text. Where the tree is refused, the marked text is parsed instead and reads "text"
		// without its stars.
		show(<Markdown msg='*text*' {...props} />);
		expect(shown()).toBe(text);
	});

	// Builds from the inside out, with italic and bold in turn, so that each level is a node of
	// its own around the last.
	function nested(levels: number): { type: string } {
		let node: object = { type: 'PLAIN_TEXT', value: 'tree' };
		for (let level = 0; level < levels; level += 1) node = { type: level % 2 ? 'BOLD' : 'ITALIC', value: [node] };
		return { type: 'PARAGRAPH', value: [node] } as { type: string };
	}

	test('the latest 200 texts are parsed once', () => {
		const { rerender } = render(<div />);
		const parse = jest.mocked(parser.parse);
		const draw = (msg: string) => rerender(<Markdown msg={msg} />);
		// Whatever earlier tests left in the cache is pushed out here, so it holds exactly "text
		// 0" to "text 199".
		for (let text = 0; text < 200; text += 1) draw(`text ${text}`);
		// Clears the recorded calls but keeps the real parser behind the mock.
		parse.mockClear();
		draw('text 0');
		expect(parse).not.toHaveBeenCalled();
		// The cache is full, so this text pushes out "text 0", the oldest by insertion. Its
		// reading just before did not renew its place. Hence "text 1" is still known, and "text 0"
		// has to be parsed again.
		draw('one more');
		draw('text 1');
		draw('text 0');
		expect(parse.mock.calls).toEqual([['one more'], ['text 0']]);
	});
});

test.each([
	['[ ](https://x.y/1) [ ](https://x.y/2) Reply', 'Reply'],
	['[ ](https://x.y/1) ', ''],
	['[x](https://x.y/1) Reply', 'x Reply'],
	['3. a\n4. b', '3. a4. b'],
	['# a \\(b\\) c', 'a  c'],
	['a \\(b\\) c', 'a b c']
])('%j reads %j', (msg, text) => {
	show(<Markdown msg={msg} />);
	expect(shown()).toBe(text);
});

describe('names', () => {
	const navToRoomInfo = jest.fn();
	const mentions = [
		{ _id: '1', username: 'carol', name: 'bob', type: 'user' },
		{ _id: '2', username: 'bob', name: 'Bob B.', type: 'user' },
		{ _id: '3', name: 'crew', type: 'team' }
	];
	const channels = [{ _id: 'room', name: 'general' }];
	const message = (
		<Markdown
			msg='@bob @carol @crew @all @nobody #general #General'
			username='carol'
			{...{ mentions, channels, navToRoomInfo }}
		/>
	);

	test('those that the workspace knows stand out, with their signs if the user wants them', () => {
		const { rerender } = render(message, { wrapper: ({ children }) => <Provider store={store}>{children}</Provider> });
		expect(shown()).toBe('bob carol crew all @nobody general #General');
		const { statusFontWarning, statusFontDanger, statusFontService, fontInfo, fontDefault } = themes.light;
		expect(['bob', 'carol', 'all', 'general', '@nobody'].map(colourOf)).toEqual(
			[statusFontWarning, statusFontDanger, statusFontService, fontInfo, fontDefault].map(rgb)
		);

		act(() => {
			UserPreferences.setString(USER_MENTIONS_PREFERENCES_KEY, 'true');
			UserPreferences.setString(ROOM_MENTIONS_PREFERENCES_KEY, 'true');
		});
		expect(shown()).toBe('@bob @carol @crew @all @nobody #general #General');
		rerender(<Markdown msg='@bob' mentions={mentions} useRealName />);
		expect(shown()).toBe('@Bob B.');
	});

	test('a press shows the person; a room that is not on this device is looked up first', async () => {
		show(message);
		fireEvent.click(screen.getByText('@carol'));
		// The id of the person goes out as rid. The flag itsMe is there because carol is also the
		// username given to the message.
		expect(navToRoomInfo).toHaveBeenLastCalledWith({ t: 'd', rid: '1', itsMe: true });

		// The answer holds no room type, yet the call below is expected with "c". Each mocked
		// answer serves a single request, so the second press needs its own.
		jest.mocked(getRoomInfo).mockResolvedValueOnce({ success: true, room: { _id: 'room' } });
		fireEvent.click(screen.getByText('#general'));
		await waitFor(() => expect(navToRoomInfo).toHaveBeenLastCalledWith({ t: 'c', rid: 'room' }));

		jest.mocked(getRoomInfo).mockRejectedValueOnce(new Error('error-room-not-found'));
		fireEvent.click(screen.getByText('#general'));
		expect(await screen.findByText('Room not found')).toBeTruthy();
		fireEvent.click(screen.getByText('OK'));
	});

	test('a room that is not on this device opens itself where its information has no screen', async () => {
		// Without navToRoomInfo the press ends in goRoom, whose item carries the room's id both as
		// _id and as rid.
		jest.mocked(getRoomInfo).mockResolvedValueOnce({ success: true, room: { _id: 'room', t: 'c' } });
		show(<Markdown msg='#general' channels={channels} />);
		fireEvent.click(screen.getByRole('link'));
		await waitFor(() =>
			expect(goRoom).toHaveBeenCalledWith(expect.objectContaining({ item: { _id: 'room', rid: 'room', t: 'c' } }))
		);
	});
});

test('a link opens by press and key, in the way of the message if it has one', () => {
	const onLinkPress = jest.fn();
	const { rerender } = show(<Markdown msg='[a *b*](https://x.y)' />);
	const link = screen.getByRole('link');
	fireEvent.click(link);
	// Enter counts as a press of its own, which makes the second of the two calls.
	fireEvent.keyDown(link, { key: 'Enter' });
	expect(jest.mocked(openLink).mock.calls).toEqual([
		['https://x.y', 'light'],
		['https://x.y', 'light']
	]);
	rerender(<Markdown msg='[a](https://x.y)' onLinkPress={onLinkPress} />);
	fireEvent.click(screen.getByRole('link'));
	expect(onLinkPress).toHaveBeenCalledWith('https://x.y');
	// The count is still two, so the message's own handler takes the place of openLink and is not
	// called in addition to it.
	expect(openLink).toHaveBeenCalledTimes(2);
});

// The first three are one moment: seconds, milliseconds, and two o'clock at an offset of two
// hours, which is midnight UTC.
test.each([
	['1735689600', 't', 'hh:mm A'],
	['1735689600000', 'D', 'dddd, MMM DD, YYYY'],
	['2025-01-01T02:00:00.000+02:00', 'F', 'dddd, MMM DD, YYYY hh:mm:ss A'],
	['1735689600', 'x', '[Invalid Date]'],
	['never', 't', '[Invalid Date]']
])('the moment %s as %s', (timestamp, format, pattern) => {
	// The expected text goes through the same dateLib, so the time zone of the machine does not
	// matter. Brackets in a pattern print their content as it stands.
	const text = dateLib(1735689600000).format(pattern);
	show(
		<Markdown
			msg='-'
			md={[
				{ type: 'PARAGRAPH', value: [{ type: 'TIMESTAMP', value: { timestamp, format } }] } as object as {
					type: string;
				}
			]}
		/>
	);
	expect(shown()).toBe(` ${text} `);
	fireEvent.click(screen.getByRole('button'));
	// With the unknown format "x" the text is invalid but the moment is not, so the toast still
	// gives the date.
	expect(showToast).toHaveBeenLastCalledWith(
		timestamp === 'never' ? 'Invalid Date' : dateLib(1735689600000).format('dddd, MMM DD, YYYY hh:mm A')
	);
});

// Code, addresses and mentions are passed over in the search for the first letter. "1 + 1" has no
// letter and takes the direction of the layout.
test.each([
	['مرحبا *بكم*', 'rtl'],
	['`code` ثم https://x.y', 'rtl'],
	['https://x.y ثم', 'rtl'],
	['@ann مرحبا', 'rtl'],
	['- قائمة', 'rtl'],
	['Hello مرحبا', 'ltr'],
	['1 + 1', 'ltr']
])('%s is read in its own direction, %s', (msg, direction) => {
	const { container } = show(<Markdown msg={msg} />);
	const block = container.querySelector('[dir=auto]:last-of-type') as HTMLElement;
	expect(getComputedStyle(block).direction).toBe(direction);
});

test('a formula is drawn; one with a fault says so and shows its source', async () => {
	show(<Markdown msg={'\\[ \\frac12 \\]\n\\[ \\frac{ \\]'} />);
	expect(await screen.findByRole('img', { name: '\\frac12' })).toBeTruthy();
	// The sound formula is a picture and adds no text, so the page reads as the fault and the
	// source of the other one.
	expect(shown()).toBe('Missing close brace\n\\frac{');
});

test('emoji have their characters, or the picture of the workspace', async () => {
	// The key "party" is what the message types, while the name "big party" makes the label and,
	// encoded, the address of the picture.
	const emoji = { party: { name: 'big party', extension: 'gif' }, cat: { name: 'cat', extension: 'png' } };
	store.dispatch(setCustomEmojis(emoji));
	const { rerender } = show(<Markdown msg='a :joy: :+1::constructor: :party: :)' />);
	// ":constructor:" is also a property that every plain object inherits, so a careless lookup
	// would find something. The two spaces stand around the picture, which has no text.
	await waitFor(() => expect(shown()).toBe('a 😂 👍 :constructor:  :)'));
	expect(screen.getByRole('img', { name: ':big party:' }).getAttribute('src')).toBe('/emoji-custom/big%20party.gif');

	// The smiley turns into a character by the store's change alone, without a new render from the
	// test.
	act(() => void store.dispatch(setUser({ settings: { preferences: { convertAsciiEmoji: true } } })));
	expect(shown()).toBe('a 😂 👍 :constructor:  🙂');

	rerender(<Markdown msg='a :joy: :+1::constructor: :cat:' />);
	expect(screen.getByRole('img').getAttribute('src')).toBe('/emoji-custom/cat.png');
});

// The preview joins lines before it drops a leading mark, so "##" or "-" on a later line stays in
// the text.
test.each([
	['<https://x.y|a label> and [b](https://x.y/z_(1))', 'a label and b'],
	['[ ](https://x.y?msg=1) Reply\n## *not* a ~heading~', 'Reply ## not a heading'],
	['# Title `code` **bold** _it_ snake_case ![alt](u) #', 'Title code bold it snake_case alt'],
	['> quote\n\n- a', 'quote - a'],
	['**bold *in* bold** *_both_* _*both*_', 'bold in bold both both'],
	['[a [b] *c*](https://x.y/z_(1)) ![alt](u)', 'a [b] c alt'],
	['\n \n', '']
])('the preview of %j is %j', (msg, text) => {
	show(<MarkdownPreview msg={msg} testID='preview' />);
	expect(screen.getByTestId('preview').textContent?.trim()).toBe(text);
});

test.each(['<http://a', '<http://a|b', '[', '[a](', '[a]: ', '*a ', '**', '_a', '`a', ':a', '# ', '>', '~ '])(
	'the preview of a megabyte of %j takes a moment',
	piece => {
		// The time of this process alone, however busy the machine is.
		const start = process.cpuUsage();
		// A count with a fraction is cut to a whole number by repeat: nine characters give 111111
		// pieces.
		show(<MarkdownPreview msg={piece.repeat(1_000_000 / piece.length)} testID='preview' />);
		// The usage is in microseconds since the start, so the limit is three seconds.
		expect(process.cpuUsage(start).user).toBeLessThan(3_000_000);
	}
);

const colourOf = (text: string) => getComputedStyle(screen.getByText(text)).color;

/**
 * The DOM rewrites colours in its own notation. Sending the theme's colour through an element
 * gives it the form that getComputedStyle returns.
 */
function rgb(colour: string): string {
	const element = document.createElement('i');
	element.style.color = colour;
	return element.style.color;
}
