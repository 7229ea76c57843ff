/** For tests: a signed-in user in a workspace of the test's own, with a room in the database. */
import { Q } from '@nozbe/watermelondb';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { signIn, startSession } from '@/server/testSession';
import { connectSuccess } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import type { Workspace, WorkspaceOptions } from '../../../workspace/startWorkspace';
import { isLoaderType } from './history/loaderRows';

export const RID = 'room0000000000001';

type Seed = NonNullable<WorkspaceOptions['rooms']>[number];

export async function startInRoom(messages: Seed['messages'] = [], options: WorkspaceOptions = {}): Promise<Workspace> {
	const rooms = [{ _id: RID, name: 'garden', members: ['alice', 'bob', 'carol'], messages }];
	const workspace = await startSession({ rooms, ...options });
	await signIn('alice');
	store.dispatch(loginSuccess(store.getState().login.user as LoginUser));
	store.dispatch(connectSuccess());
	const room = { _id: 'subscription', rid: RID, t: 'c', name: 'garden' };
	await storeRecords(activeDatabase().get('subscriptions'), { records: [room], idOf: ({ rid }) => rid });
	return workspace;
}

export const roomRow = () => activeDatabase().get('subscriptions').find(RID);

/** Oldest first. */
export const storedRows = (table: 'messages' | 'threads' = 'messages') =>
	activeDatabase()
		.get<'messages'>(table as 'messages')
		.query(Q.where('rid', RID), Q.sortBy('ts'))
		.fetch();

/** The room as it shows: each message by its text, and the type of loader at each gap. */
export async function shown(): Promise<string[]> {
	return (await storedRows()).map(({ t, msg }) => (isLoaderType(t) ? t : (msg ?? '')));
}
