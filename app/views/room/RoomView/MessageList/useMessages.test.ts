import { act, renderHook, waitFor } from '@testing-library/react';
import { endSession } from '@/server/testSession';
import { loadMessagesForRoom } from '@/services/messages/history';
import { RID, startInRoom } from '@/services/messages/testRoom';
import type { Workspace } from '../../../../../workspace/startWorkspace';
import { useMessages } from './useMessages';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startInRoom([{ from: 'bob', text: 'Yesterday', minutesAgo: 2000 }]);
});
afterAll(() => endSession(workspace));

test('a list that ends at the newest message goes on from there, even if older ones are fetched meanwhile', async () => {
	const query = { rid: RID, hideSystemMessages: [], showMessageInMainThread: false };
	const isReading = { current: false };
	await loadMessagesForRoom({ rid: RID, t: 'c' });
	const { result } = renderHook(() => useMessages(query, isReading));
	await waitFor(() => expect(result.current.messages).toHaveLength(1));

	act(() => result.current.setHighTs(result.current.messages[0]?.ts.getTime()));
	await waitFor(() => expect(result.current.isAnchored).toBe(true));
	await act(() => Promise.all([result.current.fetchNewerMessages(), result.current.fetchMessages()]));
	await waitFor(() => expect(result.current.isAnchored).toBe(false));
});
