/*
 * Checks the presence icon against a store built from the root reducer, and the texts that go with
 * a status. The presence service is mocked, so the first test can count requests while it
 * dispatches connection, presence and settings actions in turn. The later tests fix the clock,
 * because the expiry text depends on the current time.
 */
import { act, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { getUserPresence } from '@/services/workspace/presence';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { connectRequest, connectSuccess } from '@/store/actions/connect';
import { updateSettings } from '@/store/actions/settings';
import { rootReducer } from '@/store/rootReducer';
import font from '@/theme/fonts/selection.json';
import { formatStatusExpiry, StatusContainer, StatusRows } from '.';

jest.mock('@/services/workspace/presence');

/**
 * Returns the store so that a test can change it after rendering.
 */
const show = (children: ReactNode) => {
	const store = createStore(rootReducer);
	render(<Provider store={store}>{children}</Provider>);
	return store;
};
/** The name of the icon that is drawn. */
const glyph = () => {
	// The icon is a character of the icon font. Its code point is looked up in the font's list to
	// get a readable name.
	const shown = screen.getByTestId('dot').textContent?.codePointAt(0);
	return font.icons.find(({ properties }) => properties.code === shown)?.properties.name;
};

it("follows a user's presence and asks for it while it is missing", () => {
	const store = show(<StatusContainer id='bob' testID='dot' />);
	expect(glyph()).toBe('status-offline');
	expect(getUserPresence).not.toHaveBeenCalled();

	// Presence is asked for only once connected. Here, void keeps the dispatched action from being
	// returned to act, which expects nothing or a promise.
	act(() => void store.dispatch(connectSuccess()));
	expect(getUserPresence).toHaveBeenCalledTimes(1);
	act(() => void store.dispatch(setActiveUsers({ bob: { status: 'busy' } })));
	expect(glyph()).toBe('status-busy');
	// A new connection attempt takes the icon back to offline, although bob was last known to be
	// busy.
	act(() => void store.dispatch(connectRequest()));
	expect(glyph()).toBe('status-offline');
	act(() => void store.dispatch(updateSettings('Presence_broadcast_disabled', true)));
	expect(glyph()).toBe('status-disabled');
	// Still the single request from before: neither the lost connection nor the disabled broadcast
	// led to another.
	expect(getUserPresence).toHaveBeenCalledTimes(1);
});

describe('until when a status holds', () => {
	// Months count from 0, so this is January 4 at 2 PM. It is local time, as are the dates below,
	// so the results don't depend on the machine's time zone.
	beforeEach(() => jest.useFakeTimers({ now: new Date(2030, 0, 4, 14, 0) }));
	afterEach(() => jest.useRealTimers());

	// Later the same day gives only the time, and the next day adds the date, even though 12:05 AM
	// is just ten hours away. A moment equal to now has already expired and gives nothing, like an
	// unreadable or missing date.
	it.each([
		[new Date(2030, 0, 4, 15, 5), 'Until 3:05 PM'],
		[new Date(2030, 0, 5, 0, 5), 'Until Jan 5, 12:05 AM'],
		[new Date(2030, 0, 4, 14, 0), undefined],
		['not a time', undefined],
		[undefined, undefined]
	])('%s: %s', (expiresAt, text) => {
		expect(formatStatusExpiry(expiresAt)).toBe(text);
	});

	// The user's own text comes before the name of the status, and an empty one counts as none.
	// Loading has no name to show.
	it.each([
		[{ statusText: 'On a train', status: 'busy' }, 'On a train'],
		[{ statusText: '', status: 'busy' }, 'Busy'],
		[{ status: 'loading' }, ''],
		[{ statusExpiresAt: new Date(2030, 0, 4, 15, 5) }, 'Until 3:05 PM']
	])('a user with %j', (props, text) => {
		const { container } = render(<StatusRows {...props} />);
		// Icons are drawn as characters from the private use range, U+E000 to U+F8FF. They are
		// removed so that only the words are compared.
		expect(container.textContent?.replace(/[\ue000-\uf8ff]/g, '')).toBe(text);
	});
});
