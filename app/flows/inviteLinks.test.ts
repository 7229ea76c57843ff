/*
 * Runs invitations from both sides against a test workspace, through the store and the real flows.
 * A token that is dispatched gets validated, joins the room and ends in goRoom, while a link that
 * is created ends in the store's invite. Only the alert and goRoom are mocked, so these two show
 * what the user would see. The rooms are set up so that alice, who is signed in, belongs to crew
 * but not to garden.
 */
import { alert } from '@/platform/window/alert';
import { goRoom } from '@/services/rooms/goRoom';
import {
	inviteLinksCreate,
	inviteLinksRequest,
	inviteLinksSetParams,
	inviteLinksSetToken
} from '@/store/actions/inviteLinks';
import { store } from '@/store/holder';
import type { Workspace } from '../../workspace/startWorkspace';
import { endFlows, openWorkspace, shorten, signInTo, startFlows, until } from './testFlows';

jest.mock('@/platform/window/alert');
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}) }));

let workspace: Workspace;
beforeEach(async () => {
	jest.clearAllMocks();
	await startFlows();
	const rooms = [
		{ _id: 'garden', name: 'garden', type: 'p' as const, members: ['bob'] },
		{ _id: 'crew', name: 'crew', members: ['alice'] }
	];
	workspace = await openWorkspace({ rooms });
	await signInTo(workspace);
	// The flow waits 1000 ms between joining a room and opening it.
	shorten({ 1000: 0 });
});
afterEach(endFlows);

const person = (name: string) => {
	const found = workspace.records.people.named(name);
	if (!found) throw new Error(`${name} is missing`);
	return found;
};
/**
 * Title and message of the latest alert, or undefined as long as there was none, so it also serves
 * as a condition to wait for.
 */
const told = () => jest.mocked(alert).mock.lastCall?.slice(0, 2);

test('a link lets its reader into the room, as often as it may be used', async () => {
	const { records } = workspace;
	const garden = records.rooms.find('garden');
	if (!garden) throw new Error('The room is missing');
	const { _id: token } = records.invites.findOrCreate(garden, person('bob'), 1, 1);
	store.dispatch(inviteLinksRequest(token));
	await until(() => jest.mocked(goRoom).mock.calls.length);
	expect(goRoom).toHaveBeenCalledWith({ item: expect.objectContaining({ rid: 'garden', t: 'p' }) });
	expect(records.rooms.subscription(person('alice'), 'garden')).toBeTruthy();

	// The first request has used the link up, so the same token now fails and goRoom stays at one
	// call.
	store.dispatch(inviteLinksRequest(token));
	await until(told);
	expect(told()).toEqual(['Oops!', 'Invalid or expired invite token']);
	expect(goRoom).toHaveBeenCalledTimes(1);
});

test('an invitation that comes to its end leaves the next one alone', async () => {
	const refuse = workspace.traffic.holdNext('validateInviteToken');
	store.dispatch(inviteLinksRequest('gone'));
	await until(() => workspace.traffic.named('validateInviteToken').length);
	// A new token cancels the request that is still held. Otherwise its refusal would end in a
	// failure, which raises an alert.
	store.dispatch(inviteLinksSetToken('next', workspace.url));
	refuse();
	// Nothing is expected to happen, so there is no state to wait for.
	await new Promise(resolve => setTimeout(resolve, 100));
	expect(store.getState().inviteLinks.token).toBe('next');
	expect(told()).toBeUndefined();
});

test('a new link has the limits chosen, and a refusal is told', async () => {
	// The flow reads the limits from the store when the creation starts, so they have to be set
	// first. With 0 days the link has no end, and expires is empty.
	store.dispatch(inviteLinksSetParams({ days: 0, maxUses: 10 }));
	store.dispatch(inviteLinksCreate('crew'));
	await until(({ inviteLinks }) => inviteLinks.invite.url);
	const { invite } = store.getState().inviteLinks;
	expect(invite).toEqual({ rid: 'crew', url: expect.stringContaining('/invite/'), expires: '', maxUses: 10, uses: 0 });

	store.dispatch(inviteLinksCreate('garden'));
	await until(told);
	expect(told()).toEqual(['There was an error while creating invite!', expect.stringMatching(/./)]);
	// The link from before has other limits than those just chosen.
	expect(store.getState().inviteLinks.invite.url).toBe('');
});
