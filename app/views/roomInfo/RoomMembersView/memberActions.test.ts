/*
 * Runs the member actions against a test workspace and checks what they leave behind: toasts,
 * alerts, calls to the callbacks and the workspace's own records. One workspace serves the whole
 * run, so what one test changes is still changed in the next, while toasts and alert calls are
 * emptied before each test. Refusals and a lost connection are set up beforehand on the
 * workspace's traffic, for the next call of a given name.
 */
import { NavigationService } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { alert } from '@/platform/window/alert';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import {
	fetchRole,
	handleLeader,
	handleMute,
	handleOwner,
	handleRemoveFromTeam,
	handleRemoveUserFromRoom
} from './memberActions';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
const toasts: string[] = [];
beforeAll(async () => {
	workspace = await startInRoom();
	EventEmitter.addEventListener(LISTENER, ({ message }) => toasts.push(message));
});
beforeEach(() => {
	// Emptied in place, because the listener keeps pushing to this same array.
	toasts.length = 0;
	jest.mocked(alert).mockClear();
});
afterAll(() => endSession(workspace));

const room = { rid: RID, t: 'c', name: 'garden', teamId: 'team' };
/**
 * The id is looked up when a test calls this, since the workspace exists only after `beforeAll`.
 * An unknown name gives an empty id.
 */
const personNamed = (username: string) => ({
	_id: workspace.records.people.all().find(one => one.username === username)?._id ?? '',
	username
});
const alerts = () => jest.mocked(alert).mock.calls.map(([title, message]) => `${title} ${message}`);

test('a role is told from the list of those who hold one', () => {
	const roles = [{ u: { _id: 'b' }, roles: ['leader'] }];
	expect([fetchRole('leader', { _id: 'b' }, roles), fetchRole('owner', { _id: 'b' }, roles)]).toEqual([true, false]);
	// Another id gives false, and so does a missing list, which counts as empty.
	expect([fetchRole('leader', { _id: 'a' }, roles), fetchRole('leader', { _id: 'b' })]).toEqual([false, false]);
});

test('roles are changed, and read again also after a refusal: somebody else may have changed them', async () => {
	const fetchRoles = jest.fn();
	const change = { member: personNamed('bob'), room, username: 'Bob', fetchRoles };
	await handleLeader(true, change);
	expect(toasts).toEqual(['User Bob is now a leader of garden']);
	expect(fetchRoles).toHaveBeenCalledTimes(1);
	// The same change a second time is refused: it brings an alert and no toast, yet the roles are
	// read again.
	await handleLeader(true, change);
	expect(fetchRoles).toHaveBeenCalledTimes(2);
	await handleOwner(false, change);
	expect(fetchRoles).toHaveBeenCalledTimes(3);
	expect(toasts).toHaveLength(1);
	expect(alerts()).toHaveLength(2);
});

test('muting and its end', async () => {
	// `muted` is the state before the act, so false mutes bob and true gives him his voice back.
	await handleMute({ ...personNamed('bob'), muted: false }, RID);
	expect(workspace.records.rooms.find(RID)?.muted).toEqual(['bob']);
	await handleMute({ ...personNamed('bob'), muted: true }, RID);
	expect(toasts).toEqual(['User has been muted', 'User has been unmuted']);
});

test.each([
	[
		new Refusal('error-you-are-last-owner', 'x'),
		'You are the last owner. Please set new owner before leaving the room.'
	],
	[new Refusal('error-not-allowed', 'Not allowed'), 'Not allowed']
])('says why somebody stays in the room', async (refusal, reason) => {
	const onRemoved = jest.fn();
	workspace.traffic.refuseNext('channels.kick', refusal);
	await handleRemoveUserFromRoom(personNamed('bob'), room, onRemoved);
	expect(alerts()).toEqual([`Oops! ${reason}`]);
	// The callback takes somebody out of the list, so it must not run for one who stays.
	expect(onRemoved).not.toHaveBeenCalled();
});

test('a removal that reaches no server says so', async () => {
	workspace.traffic.cutOffNext('channels.kick');
	await handleRemoveUserFromRoom(personNamed('carol'), room, () => {});
	// The exact words aren't fixed here; the pattern only asks for some text after the title.
	expect(alerts()).toEqual([expect.stringMatching(/^Oops! ./)]);
});

test('from a team one is removed with those of its rooms that are picked', async () => {
	const { records } = workspace;
	const people = records.people.all().filter(({ username }) => username === 'alice' || username === 'bob');
	const team = records.rooms.add(people, { t: 'c', name: 'crew', teamId: 'team', teamMain: true });
	const onRemoved = jest.fn();
	const mainRoom = { ...room, rid: team._id, name: 'crew' };
	const navigate = jest.spyOn(NavigationService, 'navigate');
	const kitchen = records.rooms.add(people, { t: 'p', name: 'kitchen', teamId: 'team' });
	await handleRemoveFromTeam(personNamed('bob'), mainRoom, onRemoved);
	// The spy lets the call through and keeps its arguments. `nextAction` is then called by hand,
	// as the list's Next button would.
	const [, params] = navigate.mock.lastCall as unknown as [string, { data: object[]; nextAction(ids: string[]): void }];
	expect(params.data).toMatchObject([{ rid: kitchen._id, name: 'kitchen', alert: false }]);
	params.nextAction([kitchen._id]);
	// `nextAction` returns nothing to wait for, so the test waits for `onRemoved`. This is set in
	// the same turn as the call, before any answer can come.
	await new Promise<void>(resolve => onRemoved.mockImplementation(resolve));
	expect(records.rooms.membersOf(kitchen).map(({ username }) => username)).toEqual(['alice']);

	// Without a team id the kitchen is no longer a room of the team, so there is nothing to pick
	// and the plain question comes.
	records.rooms.update(kitchen, { teamId: undefined });
	await handleRemoveFromTeam(personNamed('alice'), mainRoom, onRemoved);
	expect(alerts()).toEqual(['Are you sure? You are removing alice from this team']);
});
