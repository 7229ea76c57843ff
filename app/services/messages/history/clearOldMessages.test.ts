/*
 * Loads a whole room page by page, makes it look long unopened, clears it, and then loads one page
 * back. What the database holds is compared after each stage, for the room's messages and for the
 * replies of a thread.
 */
import { activeDatabase } from '@/database/manager';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RID, roomRow, shown, startInRoom, storedRows } from '../testRoom';
import { loadThreadMessages } from '../threads/threads';
import { clearOldMessages } from './clearOldMessages';
import { getMoreMessages, loadMessagesForRoom } from './history';
import { isLoaderType } from './loaderRows';

/**
 * A room is cleared only above 600 messages.
 */
const COUNT = 700;
const texts = Array.from({ length: COUNT }, (_, index) => `${index}`);

let workspace: Workspace;
afterEach(() => endSession(workspace));

test('a room that nobody opens keeps its newest messages, and the others come back when they are asked for', async () => {
	const replies = [{ from: 'carol', text: 'Early', minutesAgo: COUNT }];
	workspace = await startInRoom(
		texts.map((text, index) => ({
			from: 'bob',
			text,
			minutesAgo: COUNT - index,
			...(!index && { _id: 'head', replies })
		}))
	);
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	const loadMore = async () => {
		const loaderItem = (await storedRows()).find(({ t }) => isLoaderType(t));
		if (loaderItem) await getMoreMessages({ rid: RID, t: 'c', loaderItem }, connectedWorkspace());
		return !!loaderItem;
	};
	while (await loadMore());
	expect(await shown()).toEqual(texts);
	const [oldest] = await storedRows();
	const countReplies = () => activeDatabase().get('thread_messages').query().fetchCount();
	await loadThreadMessages({ rid: RID, tmid: 'head' }, connectedWorkspace());
	expect(await countReplies()).toBe(1);
	await activeDatabase().write(async () => {
		// The later of the two times counts, so both have to lie more than 14 days back.
		await (await roomRow()).update(row => Object.assign(row, { lastOpen: new Date(0), ls: new Date(0) }));
		// Only rows with the status SENT are cleared, so this one outlives the others.
		await oldest?.update(row => Object.assign(row, { status: 2 }));
	});
	await clearOldMessages(connectedWorkspace());
	// The newest 300 are 400 to 699, with the new loader row directly below them.
	expect(await shown()).toEqual(['0', 'load_more', ...texts.slice(-300)]);

	expect(await countReplies()).toBe(0);

	await loadMore();
	// One page of 50 brings back 350 to 399.
	expect((await shown()).slice(1)).toEqual(['load_more', ...texts.slice(-350)]);
});
