import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { type AppStore, initStore } from '@/store/holder';
import { openLaterLinks } from './laterLinks';

const dispatch = jest.fn();
const opened = (rid: string) => [deepLinkingOpen({ kind: 'room', host: 'a', rid })];

beforeEach(() => {
	jest.useFakeTimers();
	dispatch.mockClear();
	initStore({ dispatch } as Partial<AppStore> as AppStore);
});

function follow(link: string) {
	window.history.replaceState(null, '', `/#link=${encodeURIComponent(link)}`);
	window.dispatchEvent(new HashChangeEvent('hashchange'));
}

test('the last link that comes during the start is opened after it, a later one at once', () => {
	const stop = openLaterLinks();
	follow('sorvel://room?host=a&rid=first');
	jest.advanceTimersByTime(3000);
	follow('sorvel://room?host=a&rid=second');
	follow('sorvel://nowhere');
	expect(dispatch).not.toHaveBeenCalled();

	jest.advanceTimersByTime(2000);
	expect(dispatch.mock.calls).toEqual([opened('second')]);

	follow('sorvel://room?host=a&rid=third');
	expect(dispatch.mock.calls).toEqual([opened('second'), opened('third')]);
	stop();
	follow('sorvel://room?host=a&rid=fourth');
	expect(dispatch).toHaveBeenCalledTimes(2);
});

test('things that are shared one after another during the start are shared together', () => {
	const stop = openLaterLinks();
	follow('sorvel://shareextension?text=One&mediaUris=file%3A%2F%2F%2Fa');
	follow('sorvel://shareextension?text=Two');
	jest.advanceTimersByTime(5000);
	const content = { kind: 'shared', text: 'One\nTwo', mediaUris: 'file:///a' } as const;
	expect(dispatch.mock.calls).toEqual([[deepLinkingOpen(content)]]);
	stop();
});

test('a window that closes during the start opens nothing', () => {
	const stop = openLaterLinks();
	follow('sorvel://room?host=a&rid=first');
	stop();
	jest.advanceTimersByTime(10_000);
	expect(dispatch).not.toHaveBeenCalled();
});
