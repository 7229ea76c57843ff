/*
 * Checks which room a tap on a listed discussion opens. The discussion is made through the real
 * call against a test workspace, and only the last step, goRoom, is replaced.
 */
import { fireEvent, screen } from '@testing-library/react';
import { createDiscussion } from '@/server/calls/discussions';
import { Sdk } from '@/server/service';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { goRoom } from '@/services/rooms/goRoom';
import { showScreen } from '@/views/testScreen';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { DiscussionsView } from '.';

// It must return a promise, because the view calls catch on the result.
jest.mock('@/services/rooms/goRoom', () => ({ goRoom: jest.fn(async () => {}) }));

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

test.each([
	['c', 'c'],
	// As a direct message it would have a field to write in for those who have yet to join.
	['d', 'p']
])('a discussion begun in a room of type %s opens as one of type %s', async (t, type) => {
	const { discussion } = await createDiscussion({ prid: RID, t_name: 'Soup', reply: '', users: [] }, Sdk);
	await showScreen('DiscussionsView', DiscussionsView, { rid: RID, t });
	fireEvent.click(await screen.findByTestId('discussions-view-Soup'));
	// The name is the one the discussion was created with, and only the type differs between the
	// two cases.
	const item = { rid: discussion?.rid, prid: RID, name: 'Soup', t: type };
	expect(goRoom).toHaveBeenLastCalledWith({ item });
});
