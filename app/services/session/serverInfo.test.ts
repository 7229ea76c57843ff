/*
 * Checks that a failed connection resolves to a failure whose message mentions websockets,
 * whatever the error says.
 */
import { CorvaneChatClient } from '@/server/sdk/client';
import { getWebsocketInfo } from './serverInfo';

test.each([
	["Expected HTTP 101 response but was '400 Bad Request'"],
	// All that a browser tells.
	['The connection failed']
])('a workspace behind a proxy that takes no realtime connections: %s', async message => {
	// Replaced on the prototype, because getWebsocketInfo creates its own client.
	jest.spyOn(CorvaneChatClient.prototype, 'connect').mockRejectedValueOnce(new Error(message));
	const answer = { success: false, message: expect.stringMatching(/websocket/i) };
	expect(await getWebsocketInfo({ server: 'https://chat.example' })).toMatchObject(answer);
});
