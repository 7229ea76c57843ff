/*
 * Sends malformed actions to running flows and checks that syncing, signing in and logging out
 * still work afterwards.
 */
import { logout } from '@/store/actions/login';
import { roomsRequest } from '@/store/actions/rooms';
import type { AppAction } from '@/store/appAction';
import { store } from '@/store/holder';
import { dispatched, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('a flow that fails ends neither itself nor the others', async () => {
	const first = await openWorkspace();
	const second = await openWorkspace();
	await signInTo(first);
	const faults = [
		{ type: 'USER_SET', user: { language: 5 } },
		...['ROOMS_REQUEST', 'DEEP_LINKING_OPEN', 'MESSAGES_REPLY_BROADCAST', 'ROOM_HISTORY_REQUEST'].map(type => ({
			type
		}))
	];
	// Twice, as a flow may fail once more after it has begun anew.
	for (const fault of [...faults, ...faults]) {
		// ROOMS_REQUEST without `params`, for example, throws outside the sync's own error
		// handling and ends the whole flow.
		store.dispatch(fault as unknown as AppAction);
		// A failed flow restarts after a delay of 0, and would miss an action sent before that.
		await new Promise(resolve => setTimeout(resolve, 5));
	}

	const synced = () => dispatched.filter(type => type === 'ROOMS_SUCCESS').length;
	const before = synced();
	store.dispatch(roomsRequest());
	await until(() => synced() > before);
	await signInTo(second);
	store.dispatch(logout());
	// Leaving the second workspace leads back to the first.
	await until(isIn(first));
});
