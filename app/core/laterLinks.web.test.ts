/*
 * Drives openLaterLinks with a fake store and real hash changes of the page. The tests change the
 * app's state by hand and call the store's listener, or move the fake clock, to end the start.
 * What was opened is read from the dispatch mock, which changes no state itself.
 */
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { RootEnum } from '@/store/enums';
import { type AppStore, initStore } from '@/store/holder';
import { openLaterLinks } from './laterLinks';

const dispatch = jest.fn();
let app: { ready: boolean; root?: RootEnum };
/**
 * The listener of the fake store, which holds one at most. It does nothing before subscribing and
 * after unsubscribing.
 */
let tell: () => void;
const change = (changes: Partial<typeof app>) => {
	Object.assign(app, changes);
	tell();
};
const opened = (rid: string) => [deepLinkingOpen({ kind: 'room', host: 'a', rid })];

beforeEach(() => {
	jest.useFakeTimers();
	dispatch.mockClear();
	app = { ready: false };
	tell = () => {};
	const subscribe = (listener: () => void) => {
		tell = listener;
		return () => {
			tell = () => {};
		};
	};
	// getState reads the variable at each call, so it sees the fresh object of each test and what
	// change() writes into it.
	initStore({ dispatch, subscribe, getState: () => ({ app }) } as unknown as AppStore);
});

function follow(link: string) {
	window.history.replaceState(null, '', `/#link=${encodeURIComponent(link)}`);
	// replaceState fires no hashchange, so the event is sent by hand.
	window.dispatchEvent(new HashChangeEvent('hashchange'));
}

test('the last link that comes during the start is opened with the first screens, a later one at once', () => {
	const stop = openLaterLinks();
	follow('sorvel://room?host=a&rid=first');
	change({ ready: true, root: RootEnum.ROOT_LOADING });
	follow('sorvel://room?host=a&rid=second');
	// A link that parses to nothing doesn't push out the one that waits: 'second' stays.
	follow('sorvel://nowhere');
	expect(dispatch).not.toHaveBeenCalled();

	change({ root: RootEnum.ROOT_INSIDE });
	expect(dispatch.mock.calls).toEqual([opened('second')]);

	// The start is over, so this goes straight to dispatch without waiting.
	follow('sorvel://room?host=a&rid=third');
	expect(dispatch.mock.calls).toEqual([opened('second'), opened('third')]);
	stop();
	follow('sorvel://room?host=a&rid=fourth');
	expect(dispatch).toHaveBeenCalledTimes(2);
});

test('things that are shared one after another during a start that hangs are shared together', () => {
	const stop = openLaterLinks();
	follow('sorvel://shareextension?text=One&mediaUris=file%3A%2F%2F%2Fa');
	follow('sorvel://shareextension?text=Two');
	// The app never gets ready here; the limit of 5000 ms alone opens what waits.
	jest.advanceTimersByTime(5000);
	const content = { kind: 'shared', text: 'One\nTwo', mediaUris: 'file:///a' } as const;
	expect(dispatch.mock.calls).toEqual([[deepLinkingOpen(content)]]);
	stop();
});

test('a window that closes during the start opens nothing', () => {
	const stop = openLaterLinks();
	follow('sorvel://room?host=a&rid=first');
	stop();
	// Twice the limit, so a timer that stop() had left running would have fired.
	jest.advanceTimersByTime(10_000);
	expect(dispatch).not.toHaveBeenCalled();
});
