/*
 * Checks that a failure which arrives after a switch of workspace raises no alert in the new one.
 * Each case starts a call that is held back, moves on to a second workspace, and then lets the
 * answer through. The three cases cover leaving a room, creating a channel, and a call made
 * without any flow, whose failure goes to tellFailure.
 */
import { tellFailure } from '@/helpers/alerts';
import { alert } from '@/platform/window/alert';
import { toggleStarMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { createChannelRequest } from '@/store/actions/createChannel';
import { leaveRoom } from '@/store/actions/room';
import { selectServerRequest } from '@/store/actions/server';
import { ERoomType } from '@/store/enums';
import { store } from '@/store/holder';
import { endFlows, openWorkspace, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/window/alert');

beforeEach(startFlows);
afterEach(endFlows);

const channel = { name: 'greenhouse', users: [], type: false, readOnly: false, broadcast: false, encrypted: false };

test.each<[string, () => unknown]>([
	['channels.leave', () => store.dispatch(leaveRoom(ERoomType.c, { rid: 'sea', t: 'c' }))],
	['channels.create', () => store.dispatch(createChannelRequest({ ...channel, isTeam: false }))],
	['chat.starMessage', () => carriedOut(toggleStarMessage('m', false, connectedWorkspace())).catch(tellFailure)]
])('what becomes of "%s" stands over no other workspace', async (call, act) => {
	const workspace = await openWorkspace({ rooms: [{ _id: 'sea', name: 'sea', members: ['bob', 'alice'] }] });
	await signInTo(workspace);
	await until(({ rooms }) => !rooms.isFetching);
	// The hold has to be in place before the action, or the call would be answered at once.
	const release = workspace.traffic.holdNext(call);
	act();
	await until(() => workspace.traffic.named(call).length);
	// Alerts from before the switch don't count.
	jest.mocked(alert).mockClear();
	const other = await openWorkspace();
	store.dispatch(selectServerRequest(other.url, '8.4.0', true));
	await until(({ server }) => server.server === other.url && server.connected);
	// The answer is let go when the other workspace is connected, so a late alert would stand over
	// that one.
	release();
	// A form's cover goes before its failure is told.
	await new Promise(resolve => setTimeout(resolve, 500));
	expect(alert).not.toHaveBeenCalled();
});
