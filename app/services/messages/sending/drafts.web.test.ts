/*
 * Checks that a draft can still be loaded when its room's row is destroyed while the draft is
 * being saved.
 */
import 'fake-indexeddb/auto';
import { activeDatabase } from '@/database/manager';
import { endSession } from '@/server/testSession';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RID, roomRow, startInRoom } from '../testRoom';
import { loadDraftMessage, saveDraftMessage } from './drafts';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

test('a draft outlasts its room, even if that goes before the browser has stored it', async () => {
	const database = activeDatabase();
	// Not awaited, so that the removal is queued right behind the save's own write. With the row
	// gone, only the note can supply the text.
	const saving = saveDraftMessage(RID, undefined, 'Half an answer', database);
	await database.write(async () => (await roomRow()).destroyPermanently());
	await saving;
	expect(await loadDraftMessage(RID, undefined, database)).toBe('Half an answer');
});
