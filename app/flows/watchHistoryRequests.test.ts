/*
 * Signs in to a test workspace whose room holds 120 messages, loads a first page of its history
 * and then asks for two gaps at once. The store shows which requests are open, the local database
 * which rows have come, and the recorded action types how often a request has ended.
 */
import { activeDatabase } from '@/database/manager';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { roomHistoryRequest } from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { store } from '@/store/holder';
import { longHistory } from '../../workspace/records/large';
import { dispatched, endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('loads the gaps of the history one after the other, and ends every request', async () => {
	const members = ['alice', 'bob'];
	const tea = { rid: 'tea', t: 'c' };
	const workspace = await openWorkspace({
		rooms: [{ _id: 'tea', name: 'tea', members, messages: longHistory(120, members) }]
	});
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
	await loadMessagesForRoom(tea, connectedWorkspace());
	const rows = () => activeDatabase().get('messages').query().fetch();
	// The id of a row that marks a gap, or an empty string once no such row is left.
	const loader = async () => (await rows()).find(({ t }) => t === 'load_more')?.id ?? '';
	const first = await loader();
	store.dispatch(roomHistoryRequest({ ...tea, loaderId: first }));
	// No row has this id, so nothing is loaded for it, yet it has to be ended like the first.
	store.dispatch(roomHistoryRequest({ ...tea, loaderId: 'gone' }));
	expect(store.getState().room.historyLoaders).toEqual([first, 'gone']);
	await until(({ room }) => !room.historyLoaders.length);
	expect(await loader()).not.toBe(first);
	expect((await rows()).length).toBeGreaterThan(100);
	expect(dispatched.filter(type => type === ROOM.HISTORY_FINISHED)).toHaveLength(2);
});
