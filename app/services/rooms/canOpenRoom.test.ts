/*
 * Checks that a link to a conversation begun by somebody else gets its title from the room's
 * members, as the workspace reports them.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { signInAs } from '../../../workspace/testing/client';
import { canOpenRoom } from './canOpenRoom';

test('a conversation that somebody has just begun bears their name before it is stored here', async () => {
	const workspace = await startSession();
	await signIn('alice');
	const { ask } = await signInAs(workspace, 'bob');
	const rooms = [{ username: 'alice' }, { usernames: 'alice,carol' }].map(async whom => {
		const { body } = await ask('POST', 'im.create', whom);
		const { _id: rid } = body.room as { _id: string };
		// With a `rid`, the path only has to name a known type. Its "bob" isn't used, as the
		// group's missing name shows.
		return canOpenRoom({ rid, path: 'direct/bob' }, connectedWorkspace());
	});
	// The members of a group conversation are its title.
	expect(await Promise.all(rooms)).toMatchObject([
		{ t: 'd', name: 'bob' },
		{ t: 'd', name: undefined }
	]);
	await endSession(workspace);
});
