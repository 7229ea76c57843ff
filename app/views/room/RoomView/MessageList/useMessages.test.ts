/*
 * Runs the list hook against a workspace that holds one old message, then checks the ordering
 * function alone with rows written as short strings. The first test needs the history loaded
 * before the hook renders, and one workspace serves the whole run until it is ended.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { messagesStatus } from '@/services/messages/status';
import { RID, startInRoom } from '@/services/messages/testRoom';
import type { Workspace } from '../../../../../workspace/startWorkspace';
import { inOrderOfWriting, useMessages } from './useMessages';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startInRoom([{ from: 'bob', text: 'Yesterday', minutesAgo: 2000 }]);
});
afterAll(() => endSession(workspace));

test('a list that ends at the newest message goes on from there, even if older ones are fetched meanwhile', async () => {
	const query = { rid: RID, hideSystemMessages: [], showMessageInMainThread: false };
	const isReading = { current: false };
	await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
	const { result } = renderHook(() => useMessages(query, isReading));
	await waitFor(() => expect(result.current.messages).toHaveLength(1));

	// The bound is the message's own time and the query includes it, so the row stays. The wait
	// matters: fetchNewerMessages does nothing until rows for this bound are shown.
	act(() => result.current.setHighTs(result.current.messages[0]?.ts.getTime()));
	await waitFor(() => expect(result.current.isAnchored).toBe(true));
	await act(() => Promise.all([result.current.fetchNewerMessages(), result.current.fetchMessages()]));
	await waitFor(() => expect(result.current.isAnchored).toBe(false));
});

// Newest first: capitals are alice's, small letters bob's, ~ is still on its way, ! has failed. In
// 'A C~ B~' the sent A is at place 0, so C and B move ahead of it.
test.each([
	['those written later wait behind it', 'A C~ B~', 'C~ B~ A'],
	['what others write meanwhile stays where it is', 'x A y C~ B~ z', 'x C~ B~ A y z'],
	['an earlier one is above already', 'C~ x B A', 'C~ x B A'],
	['a failed one stays where it was written', 'B A! x', 'B A! x']
])('when a message has arrived, %s', (_, stored, shown) => {
	const rows = stored.split(' ').map(text => ({
		text,
		status: text.endsWith('~') ? messagesStatus.TEMP : text.endsWith('!') ? messagesStatus.ERROR : messagesStatus.SENT,
		u: { _id: /[a-z]/.test(text) ? 'bob' : 'alice' }
	}));
	expect(inOrderOfWriting(rows).map(({ text }) => text)).toEqual(shown.split(' '));
});
