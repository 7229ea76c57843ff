/*
 * Replies in private to two messages of the same author and looks at the room that opens. It has
 * to be a direct one, even though a public room bears the author's name, and it has to carry the
 * id of the message to quote.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { NavigationService } from '@/lib/navigation/navigationService';
import { showPhone } from '@/lib/navigation/testNavigation';
import { replyBroadcast } from '@/store/actions/messages';
import { store } from '@/store/holder';
import { endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

beforeEach(startFlows);
afterEach(endFlows);

test('a reply in private goes to the author alone, and quotes the message', async () => {
	// A public room may bear the author's name.
	const workspace = await openWorkspace({ rooms: [{ _id: 'trap', name: 'bob', members: ['bob', 'alice'] }] });
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
	showPhone();
	const params = () => (NavigationService.getCurrentRoute()?.params ?? {}) as { rid?: string; messageId?: string };
	for (const id of ['first', 'second']) {
		store.dispatch(replyBroadcast({ id, u: { username: 'bob' } }));
		await until(() => params().messageId === id);
		expect(params().messageId).toBe(id);
		expect(await getSubscriptionByRoomId(params().rid ?? '', activeDatabase())).toMatchObject({ t: 'd', name: 'bob' });
	}
	// The first reply creates the direct room, the second has to find it again.
	expect(workspace.traffic.named('im.create')).toHaveLength(1);
});
