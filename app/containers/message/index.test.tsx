/*
 * Draws whole message rows in a room made by `showRoom` and checks them from outside: their text,
 * their accessible names, the handlers they call and how often they are drawn. Plain items from
 * `messageOf` serve where a new item is handed in, and records from `recordOf` where a message
 * changes in place. `update` draws again in the same room, with other rows or other room values.
 */
import { act, screen, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { memo, Profiler } from 'react';
import { dateLib } from '@/i18n/dateLib';
import { updateSettings } from '@/store/actions/settings';
import { MessageContainer } from '.';
import type { MessageItem } from './messageItem';
import { alice, bob, messageOf, recordOf, showRoom } from './testRoom';

const iconNamed = (label: string) => screen.queryByRole('button', { name: label });

describe('what a row shows', () => {
	// Each case gives the fields that differ from the usual message, then the whole text of the
	// page. `constructor` is a name that plain objects inherit, so a careless lookup by kind would
	// find something for it.
	it.each<[string, Partial<MessageItem>, string]>([
		['a text', {}, 'bob12:00Hello'],
		['an alias', { alias: 'Robot' }, 'Robot @bob12:00Hello'],
		['a system message', { t: 'au', msg: 'carol' }, 'bob added carol'],
		['a kind of system message that is unknown', { t: 'constructor' }, 'Unsupported system message'],
		['an encrypted message', { t: 'e2e', msg: 'xyz' }, 'bob12:00Encrypted message'],
		['a decrypted one', { t: 'e2e', e2e: 'done' }, 'bob12:00Hello'],
		['a reply in the room', { tmid: 'thread', msg: '*Yes*' }, 'Yes'],
		['a reply that is a file', { tmid: 'thread', msg: '', attachments: [{ title: 'a.pdf' }] }, 'a.pdf'],
		['a file', { msg: '', attachments: [{ type: 'file', title: 'a.pdf' }] }, 'bob12:00a.pdfa.pdf'],
		['a discussion', { t: 'discussion-created', msg: 'Party' }, 'bob12:00Started a discussion:Party'],
		['a call', { t: 'jitsi_call_started' }, 'bob12:00Call started by bob'],
		['what an app has laid out', { msg: '', blocks: [{ type: 'actions' }] }, 'bob12:00Unsupported format']
	])('%s', (_, message, text) => {
		// The whole page is compared, so a stray label fails a case as much as a missing one.
		showRoom(<MessageContainer item={messageOf(message)} />);
		// Icons are characters of a font that has them in the private area.
		expect(document.body.textContent?.replace(/[\ue000-\uf8ff]/g, '')).toBe(text);
	});

	it('follows the settings for names and times', () => {
		const { store } = showRoom(<MessageContainer item={messageOf()} />);
		// Dispatched after the row is drawn: the row has to follow the store without being given
		// anew.
		act(() => void store.dispatch(updateSettings('UI_Use_Real_Name', true)));
		act(() => void store.dispatch(updateSettings('Message_TimeFormat', 'h A')));
		expect(screen.getByTestId('username-header-Bob Roe').textContent).toBe('Bob Roe12 PM');
	});

	it('a list may bring a time format of its own', () => {
		const { update } = showRoom(<MessageContainer item={messageOf()} />, { timeFormat: 'MMM Do YYYY, h:mm' });
		expect(screen.getByText('Jan 4th 2030, 12:00')).toBeTruthy();
		// A null format takes the list's own away, and the usual one applies again.
		update(<MessageContainer item={messageOf()} />, { timeFormat: null });
		expect(screen.getByText('12:00')).toBeTruthy();
	});

	it('stands below its separator', () => {
		showRoom(<MessageContainer item={messageOf()} dateSeparator={messageOf().ts} showUnreadSeparator />);
		// Pins the order too: the unread mark, the day, then the message at the very end.
		expect(document.body.textContent).toMatch(/^unreadJanuary 4, 2030.*Hello$/);
	});
});

describe('what can’t be drawn', () => {
	// As an item of the database may be, when a field has come in that nobody has thought of.
	const wrong: Partial<MessageItem> = { attachments: [{ image_url: '/x', altText: 5 as never }] };

	it('is a line with a menu, until its message changes', async () => {
		// React reports a caught drawing error to the console as well; this keeps it out of the
		// test's output.
		jest.spyOn(console, 'error').mockImplementation();
		const { record, change } = recordOf(wrong);
		const onLongPress = jest.fn();
		showRoom([
			<MessageContainer key='1' item={record} onLongPress={onLongPress} />,
			<MessageContainer key='2' item={messageOf({ id: 'm2', msg: 'Another one' })} />
		]);
		// Each row has its own error boundary, so the neighbour is still drawn.
		screen.getByText('Another one');
		// A plain tap on the replacement line calls the handler for long presses, so the menu
		// stays within reach.
		await userEvent.click(screen.getByText("This can't be shown"));
		expect(onLongPress).toHaveBeenCalledWith(record);
		// The record changes in place and no new props are given, yet the row has to try again.
		act(() => change({ attachments: [] }));
		screen.getByText('Hello');
	});

	// Each block holds an element of a kind that its slot doesn't take, with contents that would
	// break if drawn, such as `rows: 5`. The element has to be skipped before its contents are
	// read.
	it.each([
		['text', { type: 'section', text: { type: 'info_card', text: 'x', rows: 5 } }],
		['fields', { type: 'section', fields: [{ type: 'static_select', text: 'x', options: 5 }] }],
		['accessory', { type: 'section', accessory: { type: 'plain_text', text: { type: 'x', text: 'x' } } }],
		['elements', { type: 'actions', elements: [{ type: 'section', fields: [null] }] }],
		['elements of a line', { type: 'context', elements: [{ type: 'section', text: 'x', fields: null }] }]
	])('is left out where it has no place: %s', (_, block) => {
		// The valid section comes last, so finding it shows that drawing went on past the odd one.
		const blocks = [block, { type: 'section', text: { type: 'plain_text', text: 'The end' } }];
		showRoom(<MessageContainer item={messageOf({ msg: '', blocks })} />);
		screen.getByText('The end');
		expect(screen.queryByText("This can't be shown")).toBeNull();
	});
});

it('shows the choice that its app tells last, though it was the same before the user has chosen', async () => {
	const isOn = () => screen.getByRole('switch', { name: 'Done' }).getAttribute('aria-checked');
	const options = [{ text: 'Done', value: 'done' }];
	// Builds new arrays on each call, so an equal value still arrives as a new object.
	const row = (initialValue: string[]) => {
		const elements = [{ type: 'toggle_switch', actionId: 'state', options, initialValue }];
		return <MessageContainer item={messageOf({ msg: '', blocks: [{ type: 'actions', elements }] })} />;
	};
	const { update } = showRoom(row([]), { blockAction: async () => {} });
	await userEvent.click(screen.getByRole('switch', { name: 'Done' }));
	expect(isOn()).toBe('true');
	// The app now agrees with what the user chose, so nothing changes to the eye, but this value
	// has to be remembered.
	update(row(['done']));
	expect(isOn()).toBe('true');
	// Somebody else has thought better of it.
	update(row([]));
	// The app's values went from `[]` to `['done']` and back. Compared only with the first, the
	// last would look unchanged and the switch would stay on.
	expect(isOn()).toBe('false');
});

it('names the thread of a reply when the room finds it out, and not one that was asked for before', async () => {
	// Replaced by the promise's own `resolve` once the old thread is asked for, so the test
	// decides when that answer comes.
	let answer = (_: string) => {};
	const fetchThreadName = (id: string) =>
		id === 'old'
			? new Promise<string>(resolve => {
					answer = resolve;
				})
			: Promise.resolve('New thread');
	// Needed for the name to appear: a reply without an older neighbour doesn't count as the start
	// of a run in `useThreadPosition`.
	const previousItem = messageOf({ id: 'm0' });
	const row = (tmid: string) => <MessageContainer item={messageOf({ tmid })} previousItem={previousItem} />;
	const { update } = showRoom(row('old'), { fetchThreadName });
	update(row('new'));
	expect(await screen.findByText('New thread')).toBeTruthy();
	// The old answer comes after the new name is shown; `act` lets a wrong update reach the page
	// before the check.
	await act(async () => answer('Old thread'));
	expect(screen.queryByText('Old thread')).toBeNull();
});

describe('presses', () => {
	const handlers = () => ({ onThreadPress: jest.fn(), onDiscussionPress: jest.fn(), navToRoomInfo: jest.fn() });
	const row = () => screen.getByRole('button', { name: /Hello/ });

	it('a tap opens the thread, once for a double tap, and a button in the row acts alone', async () => {
		const room = handlers();
		// `tlm` is what makes this message the start of a thread that a tap can open.
		const item = messageOf({ tlm: new Date(), tcount: 1 });
		showRoom(<MessageContainer item={item} />, room);
		await userEvent.dblClick(row());
		// Two clicks, one call.
		expect(room.onThreadPress.mock.calls).toEqual([[item]]);
		await userEvent.click(screen.getByTestId('username-header-bob'));
		// `itsMe` is false because bob isn't the user of this room.
		expect(room.navToRoomInfo.mock.calls).toEqual([[{ t: 'd', rid: 'bob', itsMe: false }]]);
		// Still the one call from before: the press on the name didn't reach the row around it.
		expect(room.onThreadPress).toHaveBeenCalledTimes(1);
	});

	it('runs through what the screen has to close first', async () => {
		// The mock keeps the function it is given without running it, so the test can look at the
		// moment in between.
		const room = { ...handlers(), closeEmojiAndAction: jest.fn() };
		showRoom(<MessageContainer item={messageOf({ dlm: new Date(), drid: 'talk' })} />, room);
		await userEvent.click(row());
		expect(room.onDiscussionPress).not.toHaveBeenCalled();
		// The first argument is the postponed press; running it stands for the screen having
		// closed its panels.
		act(() => room.closeEmojiAndAction.mock.calls[0][0]());
		expect(room.onDiscussionPress).toHaveBeenCalledWith('talk');
	});

	it('an ignored message is shown by a tap, until the room ignores its author anew', async () => {
		const onPress = jest.fn();
		const ignored = (isIgnored: boolean) => (
			<MessageContainer item={messageOf()} isIgnored={isIgnored} onPress={onPress} />
		);
		const { update } = showRoom(ignored(true));
		const notice = () => screen.queryByText('Message ignored. Tap to display it.');
		expect(notice()).toBeTruthy();
		await userEvent.click(row());
		expect(notice()).toBeNull();
		// The first tap is used up by showing the message.
		expect(onPress).not.toHaveBeenCalled();
		// The row stays mounted through both updates, so what the tap revealed has to be forgotten
		// when `isIgnored` turns true again.
		update(ignored(false));
		update(ignored(true));
		expect(notice()).toBeTruthy();
	});

	// The two numbers are the expected calls for a tap and for a long press. An encrypted message
	// still takes a tap, but offers no menu.
	it.each<[string, Partial<MessageItem>, object, number, number]>([
		['sent', {}, {}, 1, 1],
		['being sent', { status: 1 }, {}, 0, 0],
		['in an archived room', {}, { archived: true }, 0, 0],
		['encrypted', { t: 'e2e' }, {}, 1, 0]
	])('%s', async (_, message, room, taps, longPresses) => {
		const item = messageOf(message);
		const [onPress, onLongPress] = [jest.fn(), jest.fn()];
		showRoom(<MessageContainer item={item} onPress={onPress} onLongPress={onLongPress} />, room);
		const pressable = screen.getByRole('button', { name: /^bob/ });
		// user-event throws on an element whose style turns pointer events off. Without that check
		// the click is sent anyway, and the counts tell whether the row reacts.
		await userEvent.click(pressable, { pointerEventsCheck: 0 });
		// The menu key asks for a context menu.
		act(() => void pressable.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true })));
		expect([onPress.mock.calls.length, onLongPress.mock.calls.length]).toEqual([taps, longPresses]);
	});

	it('a failed message offers what can be done through its icon alone', async () => {
		const errorActionsShow = jest.fn();
		const item = messageOf({ u: alice, status: 2 });
		showRoom(<MessageContainer item={item} />, { errorActionsShow });
		// The row itself is no button here, so its icon is the only way in.
		expect(screen.queryByRole('button', { name: /Hello/ })).toBeNull();
		await userEvent.click(iconNamed('Show message actions') as HTMLElement);
		expect(errorActionsShow).toHaveBeenCalledWith(item);
	});
});

describe('what a screen reader hears', () => {
	// Formatted by the same library as the app uses, so the labels don't depend on the time zone
	// of the machine.
	const time = dateLib(messageOf().ts ?? 0).format('LTS');
	it.each<[string, Partial<MessageItem>, object, string]>([
		['a text', {}, {}, `bob ${time} Hello.`],
		[
			'names without their marks',
			{
				msg: '@a.b and @eve in #$& see #x',
				mentions: [{ _id: '1', username: 'a.b' }],
				channels: [{ _id: '2', name: '$&' }]
			},
			{},
			`bob ${time} a.b and @eve in $& see #x.`
		],
		['a reply', { tmid: 'thread' }, {}, `bob ${time} thread message Hello.`],
		['an encrypted one', { t: 'e2e' }, {}, `bob ${time} Encrypted message. Encrypted message`],
		['unread', { unread: null }, { isReadReceiptEnabled: true }, `bob ${time} Hello. Message was not read`],
		[
			'a picture, and that it was read',
			{ unread: false, attachments: [{ image_url: '/x', description: ' A cat ' }] },
			{ isReadReceiptEnabled: true },
			`bob ${time} Hello. Image description: A cat Message was read`
		]
	])('%s', async (_, message, room, label) => {
		await act(async () => void showRoom(<MessageContainer item={messageOf(message)} />, room));
		// The row comes before the buttons inside it, so it is the first.
		expect(screen.getAllByRole('button')[0]?.getAttribute('aria-label')).toBe(label);
	});

	it('a translation in its own language', () => {
		const translations = [{ _id: '1', language: 'de', value: 'Hallo' }];
		const room = { autoTranslateRoom: true, autoTranslateLanguage: 'de' };
		showRoom(<MessageContainer item={messageOf({ autoTranslate: true, translations })} />, room);
		const row = screen.getByRole('button', { name: `bob ${time} Message translated into German.` });
		// The row's label says that there is a translation; the text inside carries `lang`, so
		// that a reader can pronounce it as German.
		expect(within(row).getAllByLabelText('Hallo')[0]?.lang).toBe('de');
	});
});

/**
 * Collects the profiler's reports, whose first argument is the id of the row.
 */
const drawn = jest.fn();

// A profiler reports also that it was itself given anew, so it stands within what the list gives.
const Row = memo((props: { item: MessageItem; previousItem?: MessageItem }) => (
	<Profiler id={props.item.id} onRender={drawn}>
		<MessageContainer {...props} />
	</Profiler>
));

describe('redraws', () => {
	it('a new message redraws no other row, and each row follows its message in place', () => {
		const records = ['a', 'b', 'c'].map(id => recordOf({ id, msg: id }));
		const [a, b, c] = records.map(({ record }) => record);
		// Emptying the calls while reading them makes each check see only what was drawn since the
		// one before. The set counts a row once, however many passes it took.
		const redrawn = () => [...new Set(drawn.mock.calls.splice(0).map(([id]) => id))];
		const rows = (...messages: (MessageItem | undefined)[]) =>
			messages.map((item, index) => item && <Row key={item.id} item={item} previousItem={messages[index - 1]} />);
		// Without a period each row would show its author, and the counts of names below would
		// mean nothing.
		const room = { Message_GroupingPeriod: 60 };
		const { update } = showRoom(rows(a, b), room);
		// Throws away the reports of the first draw.
		redrawn();

		update(rows(a, b, c));
		// `a` and `b` keep the same message and the same neighbour, so `memo` holds them back.
		expect(redrawn()).toEqual(['c']);
		// A change that a row doesn't show leaves it alone, and one that it shows redraws this row.
		act(() => records[0]?.change({ starred: true } as Partial<MessageItem>));
		// `starred` isn't among `SHOWN_FIELDS`.
		expect(redrawn()).toEqual([]);
		act(() => records[0]?.change({ msg: 'edited', editedBy: bob }));
		// `b` stays as it is, because `msg` and `editedBy` aren't among `NEIGHBOUR_FIELDS`.
		expect(redrawn()).toEqual(['a']);
		expect(screen.getByText('edited')).toBeTruthy();
		// When a message fails, the next one starts a group.
		expect(screen.getAllByTestId('username-header-bob')).toHaveLength(1);
		act(() => records[0]?.change({ status: 2 }));
		expect(screen.getAllByTestId('username-header-bob')).toHaveLength(2);
		// `status` is in both lists, so `a` is redrawn and so is `b`, which now shows its author.
		// The neighbour of `c` is `b`, whose fields are unchanged.
		expect(redrawn()).toEqual(['a', 'b']);

		update(null);
		// Rows that are gone must leave no subscription on their records, which live on without
		// them.
		expect(records.map(({ listeners }) => listeners.size)).toEqual([0, 0, 0]);
	});

	it('flags of the room reach its messages, later handlers do not', async () => {
		const [first, second] = [jest.fn(), jest.fn()];
		const row = <MessageContainer item={messageOf()} />;
		const { update } = showRoom(row, { replyBroadcast: first });
		// Changes a flag and a handler in one go, to tell them apart: the button appears only
		// through the new flag.
		update(row, { broadcast: true, replyBroadcast: second });
		await userEvent.click(screen.getByTestId('message-broadcast-reply'));
		// The press still goes to the handler that the room had at first, so a handler must not
		// rely on values from a later draw.
		expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
	});
});
