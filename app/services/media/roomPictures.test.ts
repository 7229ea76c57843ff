/*
 * Fills a room and a thread of it with one picture per message, then checks which pictures can be
 * paged through from an opened one, and in which order. The messages are named after their part in
 * the cases, and a picture's address follows from the id: "late" has "/late.png".
 */
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import { storeRecords } from '@/database/storeRecords';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getRoomPictures } from './roomPictures';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
	const message = (_id: string, rid: string, author: string, ts: number) => ({
		_id,
		rid,
		u: { _id: author, username: author },
		attachments: [{ image_url: `/${_id}.png` }],
		ts
	});
	const database = activeDatabase();
	const idOf = ({ _id }: { _id: string }) => _id;
	const room = [message('head', RID, 'bob', 1), message('rude', RID, 'carol', 2), message('late', RID, 'bob', 3)];
	const fill = (row: Message, fields: object) => {
		copyFields(row, fields);
		row.subscription.id = RID;
	};
	await storeRecords(database.get('messages'), { records: room, idOf, fill });
	// Rows of this table are looked up with the id of their thread as rid, so the reply carries
	// "head" there and not the id of the room.
	await storeRecords(database.get('thread_messages'), { records: [message('reply', 'head', 'bob', 4)], idOf });
	const row = await roomRow();
	await database.write(() => row.update(() => copyFields(row, { ignored: ['carol'] })));
});
afterEach(() => endSession(workspace));

test.each([
	['of a room leaves out those of ignored people', undefined, 'late', ['head', 'late']],
	['from a revealed one of theirs leads on to the others', undefined, 'rude', ['head', 'rude', 'late']],
	['of a thread begins with its first message', 'head', 'head', ['head', 'reply']]
])('the way through the pictures %s', async (_, tmid, opened, names) => {
	// Ignored people are let through by the address of the opened picture, so "rude" shows up when
	// the user sets out from it.
	const place = { rid: RID, tmid, opened: { image_url: `/${opened}.png` } };
	const pictures = await getRoomPictures(place, activeDatabase());
	expect(pictures.map(({ image_url }) => image_url)).toEqual(names.map(name => `/${name}.png`));
});
