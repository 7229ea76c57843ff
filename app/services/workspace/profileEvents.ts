/** People change their names and pictures, and rooms their pictures. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import { USERS_TABLE } from '@/database/tables';
import type { Checked } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { setUser } from '@/store/actions/login';
import { noteChangedAvatar } from '@/store/changedAvatars';
import { store } from '@/store/holder';

/** A user's, or without a user name a room's. */
const avatarChange = v.looseObject({ username: v.optional(v.string()), etag: v.optional(v.string()) });

/**
 * A changed name comes as a user record with its _id, so storeRecords can file it directly. A
 * changed picture names its user only by user name and takes the longer way through changeAvatar.
 */
export const profileEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-notify-logged',
	events: {
		updateAvatar: streamEvent(v.looseTuple([avatarChange]), ([change], workspace) => changeAvatar(workspace, change)),
		'Users:NameChanged': streamEvent(v.looseTuple([v.looseObject({ _id: v.string() })]), ([user], { database }) =>
			storeRecords(database.get(USERS_TABLE), { records: [user], idOf: ({ _id }) => _id })
		)
	}
};

async function changeAvatar(
	{ server, database, user }: ConnectedWorkspace,
	{ username, etag }: Checked<typeof avatarChange>
): Promise<void> {
	// A room's change ends here, before the store or the database is touched.
	if (!username) return;
	noteChangedAvatar(server, username, etag);
	// The signed-in user's picture is also held in the login state, which the users table below
	// doesn't feed.
	if (username === user.username) store.dispatch(setUser({ avatarETag: etag }));
	// The lookup goes by name because the event has no id. A user without a row gets none made.
	const [row] = await database.get(USERS_TABLE).query(Q.where('username', username)).fetch();
	if (row) await database.write(() => row.update(() => copyFields(row, { avatarETag: etag })));
}
