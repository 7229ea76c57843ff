/*
 * Runs the room list's actions against a test workspace and compares what the local database holds
 * afterwards. Each test starts with the same two stored rooms: one that the workspace lets alice
 * change, and one for which it refuses. Failures are counted through the mocked alert, so the
 * tests also show that a refusal is told and not merely that the row stayed as it was.
 */
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { alert } from '@/platform/window/alert';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { loadDraftMessage, saveDraftMessage } from '../messages/sending/drafts';
import { onRoomGone } from './announceRemoval';
import { hideRoom, toggleFav, toggleRead } from './roomListActions';

jest.mock('@/platform/window/alert');

let workspace: Workspace;
beforeEach(async () => {
	// Calls would otherwise add up from test to test and spoil the exact totals.
	jest.mocked(alert).mockClear();
	workspace = await startSession();
	await signIn('alice');
	const table = activeDatabase().get('subscriptions');
	const room = { open: true, f: false, alert: true, unread: 3, tunread: ['m'] };
	const records = ['GENERAL', 'elsewhere'].map(rid => ({ rid, ...room }));
	await storeRecords(table, { records, idOf: ({ rid }) => rid });
});
afterEach(() => endSession(workspace));

const row = async (rid: string) => {
	const rows = await activeDatabase().get('subscriptions').query().fetch();
	return rows.find(({ id }) => id === rid)?.asPlain();
};

test('changes the room once the workspace has agreed', async () => {
	await toggleFav('GENERAL', false);
	expect(await row('GENERAL')).toMatchObject({ f: true, unread: 3 });
	// Below 5.4.0 threads are left out, so `tunread` keeps its 'm'. From 5.4.0 on the next toggle
	// empties it.
	pretendVersion(workspace, '5.3.9');
	await toggleRead('GENERAL', false);
	expect(await row('GENERAL')).toMatchObject({ alert: false, unread: 0, tunread: ['m'] });
	pretendVersion(workspace, '5.4.0');
	await toggleRead('GENERAL', true);
	expect(await row('GENERAL')).toMatchObject({ alert: true, unread: 0, tunread: [] });
	expect(workspace.traffic.named('subscriptions.read').at(-1)?.given).toEqual({ rid: 'GENERAL' });
	await saveDraftMessage('GENERAL', undefined, 'Half an answer', activeDatabase());
	const gone: unknown[] = [];
	const stopHearing = onRoomGone((...room) => gone.push(room));
	await hideRoom('GENERAL', 'c');
	stopHearing();
	expect(gone).toEqual([['GENERAL', true]]);
	expect(await row('GENERAL')).toBeUndefined();
	// The row is destroyed, but its draft was put aside first and still loads.
	expect(await loadDraftMessage('GENERAL', undefined, activeDatabase())).toBe('Half an answer');
});

test('leaves a room alone that the workspace refuses to change or never hears about, and says so', async () => {
	const told = () => jest.mocked(alert).mock.calls.length;
	await toggleFav('elsewhere', false);
	await toggleRead('elsewhere', false);
	await hideRoom('elsewhere', 'c');
	await hideRoom('elsewhere', 'unknown');
	// Already hidden, as from another device.
	await hideRoom('gone', 'c');
	// Four refusals, each told once. 'gone' adds nothing, as the user already has what they
	// wanted.
	expect(told()).toBe(4);
	await workspace.pause();
	await Promise.all([toggleRead('elsewhere', false), hideRoom('elsewhere', 'c')]);
	expect(told()).toBe(6);
	expect(await row('elsewhere')).toMatchObject({ f: false, unread: 3 });
});
