/*
 * Draws useRoom over a stored row and checks both sides of what it follows: changed rights reach
 * the room, while unread counts, the last message, times and the draft cause no draw.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import { endSession } from '@/server/testSession';
import { RID, roomRow, startInRoom } from '@/services/messages/testRoom';
import { useRoom } from './useRoom';

test('an open room follows what its owner changes, and is not drawn again for each message', async () => {
	const workspace = await startInRoom();
	const row = await roomRow();
	const write = (fields: object) => act(() => activeDatabase().write(() => row.update(() => copyFields(row, fields))));
	const drawn = jest.fn();
	const { result, unmount } = renderHook(() => {
		drawn();
		return useRoom({ rid: RID });
	});
	await write({ ro: true, reactWhenReadOnly: false });
	await waitFor(() => expect(result.current.room).toMatchObject({ ro: true, reactWhenReadOnly: false }));
	// True after false shows that a second change of the same field arrives too.
	await write({ reactWhenReadOnly: true });
	await waitFor(() => expect(result.current.room.reactWhenReadOnly).toBe(true));

	// The draws up to here were wanted, so the count starts anew.
	drawn.mockClear();
	const now = new Date();
	await write({
		unread: 3,
		alert: true,
		userMentions: 1,
		groupMentions: 1,
		lastMessage: { _id: 'm' },
		roomUpdatedAt: now
	});
	await write({ ls: now, lastOpen: now, lastThreadSync: now, draftMessage: 'Half a th' });
	expect(drawn).not.toHaveBeenCalled();
	// The hook stops watching the database before the session ends.
	unmount();
	await endSession(workspace);
});
