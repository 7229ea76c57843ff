import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { loadDraftMessage, saveDraftMessage } from '../messages/sending/drafts';
import { onRoomGone } from './announceRemoval';
import { hideRoom, toggleFav, toggleRead } from './roomListActions';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
	const table = activeDatabase().get('subscriptions');
	const records = ['GENERAL', 'elsewhere'].map(rid => ({ rid, f: false, alert: true, unread: 3, tunread: ['m'] }));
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
	expect(await loadDraftMessage('GENERAL', undefined, activeDatabase())).toBe('Half an answer');
});

test('leaves a room alone that the workspace refuses to change', async () => {
	await toggleFav('elsewhere', false);
	await toggleRead('elsewhere', false);
	await hideRoom('elsewhere', 'c');
	await hideRoom('elsewhere', 'unknown');
	expect(await row('elsewhere')).toMatchObject({ f: false, unread: 3 });
});
