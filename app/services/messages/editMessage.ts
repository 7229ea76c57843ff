import type { EncryptedContent } from '@/database/models/values';
import { Encryption } from '@/encryption/Encryption';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { updateMessage } from '@/server/messages';

interface EditedMessage {
	readonly id: string;
	readonly rid: string;
	readonly msg?: string | null;
	readonly content?: EncryptedContent;
}

/** Sends the new text, encrypted where the room is. */
export async function editMessage(message: EditedMessage) {
	const workspace = connectedWorkspace();
	const encrypted = await Encryption.encryptMessage(message);
	if (!encrypted) throw new Error('Failed to encrypt message');
	return updateMessage(encrypted, workspace);
}
