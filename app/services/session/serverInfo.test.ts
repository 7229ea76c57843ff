import { CorvaneChatClient } from '@/server/sdk/client';
import { getWebsocketInfo } from './serverInfo';

test.each([
	['refuses the connection', new Error("Expected HTTP 101 response but was '400 Bad Request'"), false],
	['is out of reach', new Error('Connection refused'), true]
])('a workspace that %s', async (_, error, success) => {
	jest.spyOn(CorvaneChatClient.prototype, 'connect').mockRejectedValueOnce(error);
	expect(await getWebsocketInfo({ server: 'https://chat.example' })).toMatchObject({ success });
});
