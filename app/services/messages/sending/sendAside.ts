import { getDatabase } from '@/database/manager';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { askWhetherEncrypted } from '@/server/calls/uploads';
import { callAside } from '../../session/callAside';
import { timeOfWriting } from '../../session/serverClock';
import { getStoredUser } from '../../session/storedSession';
import { writtenMessages } from './outbox';
import { MESSAGE_ID_LENGTH } from './sendMessage';

interface Message {
	readonly rid: string;
	readonly msg: string;
	readonly tmid?: string;
}

/**
 * Sends a message to a workspace that isn't in use. False when it has to wait until the user goes there: the network may
 * have failed, or the room be encrypted, whose key is at hand only then.
 */
export async function sendAside(server: string, { rid, msg, tmid }: Message): Promise<boolean> {
	const user = await getStoredUser(server);
	// The session may have ended since.
	if (!user?.id) return false;
	const { id, username, name } = user;
	const database = getDatabase(server);
	const message = { _id: random(MESSAGE_ID_LENGTH), rid, msg, ...(tmid && { tmid }) };
	// The next login there takes up what is noted.
	const author = { _id: id, username, name };
	writtenMessages.note(database, {
		...message,
		ts: timeOfWriting(server).getTime(),
		u: author,
		isAnswer: true
	});
	try {
		// What the database knows may be old.
		if (await askWhetherEncrypted({ server, user }, rid)) return false;
		await callAside(server, client => client.post('chat.sendMessage', { message }));
	} catch (error) {
		log(error);
		return false;
	}
	await writtenMessages.forgetWhenStored(database, message);
	return true;
}
