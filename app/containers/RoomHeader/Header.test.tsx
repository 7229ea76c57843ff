/*
 * Renders the header's container over a real store and compares what is seen with what is spoken.
 * The state comes from dispatched actions, so the selectors and the choice between topic, notice,
 * typing and presence are tested together. A last test covers who gets the focus.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentProps } from 'react';
import { createStore } from 'redux';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { connectRequest, connectSuccess } from '@/store/actions/connect';
import { loginFailure } from '@/store/actions/login';
import { selectServerSuccess } from '@/store/actions/server';
import { addUserTyping } from '@/store/actions/usersTyping';
import { rootReducer } from '@/store/rootReducer';
import { RoomHeaderContainer } from '.';

// The mocked lookup returns nothing, so the presence in these tests is what setActiveUsers puts
// into the store.
jest.mock('@/services/workspace/presence', () => ({ getUserPresence: jest.fn() }));

const general = { type: 'c', title: 'general', subtitle: 'Welcome' };
const ann = { type: 'd', title: 'Ann', roomUserId: 'ann' };

/**
 * The actions run in the given order before the first render, so the header is drawn once the
 * state is complete.
 */
function show(props: Partial<ComponentProps<typeof RoomHeaderContainer>>, actions: readonly { type: string }[]) {
	const store = createStore(rootReducer);
	store.dispatch(selectServerSuccess({ server: 'https://chat.example', version: '8.4.0', name: null }));
	for (const action of actions) store.dispatch(action as Parameters<typeof store.dispatch>[0]);
	render(
		<ComponentFrame store={store}>
			<RoomHeaderContainer {...props} />
		</ComponentFrame>
	);
	// A test may call this twice, and the earlier header is then still in the document. The last
	// heading is the new one.
	const header = screen.getAllByRole('heading').at(-1) as HTMLElement;
	// Icons are letters of a font of their own.
	const texts = [header.textContent?.replace(/[\ue000-\uf8ff]/g, ''), header.getAttribute('aria-label')];
	return { store, header, texts };
}

/**
 * One action for each name, since the store takes up those who type one by one.
 */
const typing = (...names: string[]) => names.map(addUserTyping);
const presence = (statusText: string, statusExpiresAt?: string) =>
	setActiveUsers({ ann: { status: 'online', statusText, statusExpiresAt } });

// Each row holds a name, props, actions, the text seen and the text spoken. The two lines are seen
// without a space between them: "general" and "Welcome" give "generalWelcome". Typing changes what
// is seen but not what is spoken. In the last row a presence is stored, but as nothing has
// connected it is ignored, and "Ann" stands alone.
it.each<[string, Parameters<typeof show>[0], Parameters<typeof show>[1], string, string]>([
	['a topic', general, [connectSuccess()], 'generalWelcome', 'public channel general Welcome.'],
	['no topic', { ...general, subtitle: '' }, [connectSuccess()], 'general', 'public channel general.'],
	['connecting', general, [connectRequest()], 'generalConnecting...', 'public channel general Connecting...'],
	[
		'a login that is tried again',
		general,
		[connectSuccess(), loginFailure({ status: 404 })],
		'generalConnecting...',
		'public channel general Connecting...'
	],
	['no connection', general, [], 'generalWaiting for network...', 'public channel general Waiting for network...'],
	[
		'one person typing',
		general,
		[connectSuccess(), ...typing('Ann')],
		'generalAnn is typing...',
		'public channel general Welcome.'
	],
	[
		'two people typing',
		general,
		[connectSuccess(), ...typing('Ann', 'Bob')],
		'generalAnn and Bob are typing...',
		'public channel general Welcome.'
	],
	[
		'a thread',
		{ ...general, title: 'Lunch?', tmid: 'm1', parentTitle: 'general' },
		[connectSuccess(), ...typing('Ann')],
		'Lunch?general',
		'public channel Lunch? general.'
	],
	['a person', ann, [connectSuccess(), presence('')], 'AnnOnline', 'Ann. Online.'],
	['a status of their own', ann, [connectSuccess(), presence('At lunch')], 'AnnAt lunch', 'Online Ann At lunch.'],
	[
		'a status that has run out',
		ann,
		[connectSuccess(), presence('At lunch', '2020-01-01')],
		'AnnAt lunch',
		'Online Ann At lunch.'
	],
	['a person without a connection', ann, [presence('At lunch')], 'Ann', 'Offline Ann.']
])('%s', (_, props, actions, shown, spoken) => {
	expect(show(props, actions).texts).toEqual([shown, spoken]);
});

// The header that is already there when the key is pressed must not take the focus, not even when
// typing redraws it. One that is mounted afterwards must.
it('takes the focus from those who come by keyboard, and later on from nobody', async () => {
	const { store, header } = show(general, [connectSuccess()]);
	await userEvent.tab();
	act(() => void store.dispatch(addUserTyping('Ann')));
	expect(document.activeElement).not.toBe(header);
	// The new header is rendered before the active element is read, because the argument of expect
	// is evaluated first.
	expect(show(general, []).header).toBe(document.activeElement);
});
