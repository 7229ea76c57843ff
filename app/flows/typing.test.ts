/*
 * Follows the typing notices that reach the workspace while alice writes, pauses and sends. The
 * clock is faked only after the sign-in, which needs real time, and is real again before the final
 * wait.
 */
import { waitFor } from '@testing-library/react';
import { userTyping } from '@/store/actions/room';
import { store } from '@/store/holder';
import { endFlows, openWorkspace, signInTo, startFlows } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('others see that the user writes, until they stop', async () => {
	const workspace = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'] }] });
	await signInTo(workspace);
	const notices = () =>
		workspace.traffic.named('stream-notify-room').flatMap(({ kind, given }) => (kind === 'method' ? [given] : []));
	const typing = ['tea/user-activity', 'alice', ['user-typing'], { tmid: 'T' }];
	const stopped = ['tea/user-activity', 'alice', [], {}];

	jest.useFakeTimers();
	try {
		// Alice types at 0, 1, 2, 3 and 4 seconds. The throttle lets the first through and then
		// the latest one waiting, at 3 and at 6 seconds: three notices.
		for (let second = 0; second < 5; second++) {
			store.dispatch(userTyping('tea', true, { tmid: 'T' }));
			await jest.advanceTimersByTimeAsync(1000);
		}
		// This reaches 11.1 seconds. The idle limit of 5 seconds, counted from the notice at 6,
		// has run out at 11 and sent the first stop.
		await jest.advanceTimersByTimeAsync(6100);
		store.dispatch(userTyping('tea', true, { tmid: 'T' }));
		store.dispatch(userTyping('tea', false));
		// Long enough for a leftover throttled action or idle timer to send a notice too many.
		await jest.advanceTimersByTimeAsync(9000);
	} finally {
		jest.useRealTimers();
	}
	// One in three seconds, and none once the message is out.
	await waitFor(() => expect(notices()).toEqual([typing, typing, typing, stopped, typing, stopped]));
});
