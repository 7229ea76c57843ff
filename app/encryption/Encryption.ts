/**
 * End-to-end encryption of messages. This build has no room keys: encrypted messages stay as they came, and nothing is
 * ever sent in the clear into an encrypted room.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { store } from '@/store/holder';

interface OutgoingMessage {
	readonly rid: string;
	readonly msg?: string | null;
}

/** A file as it may leave the device. */
export interface OutgoingFile<File> {
	readonly file: File;
	/** What only the room's members may know of an encrypted file. */
	readonly fileContent?: object;
	/** The encrypted message for an encrypted file, once the workspace has given that an id and an address. */
	readonly getContent?: (id: string, url?: string) => Promise<object>;
}

export const Encryption = {
	/** Resolves with nothing when the room is encrypted and its key isn't at hand. */
	async encryptMessage<Message extends OutgoingMessage>(message: Message): Promise<Message | undefined> {
		if (!store.getState().settings.E2E_Enable) return message;
		const room = await getSubscriptionByRoomId(message.rid);
		return room?.encrypted ? undefined : message;
	},

	/** Resolves with nothing when the room is encrypted and its key isn't at hand. */
	async encryptFile<File extends object>(rid: string, file: File): Promise<OutgoingFile<File> | undefined> {
		return (await Encryption.encryptMessage({ rid })) && { file };
	},

	/** Gives a new room its key. */
	async encryptSubscription(_rid: string): Promise<void> {
		throw new Error('This build makes no room keys');
	},

	/** A message whose room's key isn't at hand comes back unchanged. */
	async decryptMessage<Message extends object>(message: Message): Promise<Message> {
		return message;
	},

	/**
	 * Decrypts a downloaded file in its place and resolves with its address, or with nothing when the result isn't what was
	 * sent.
	 */
	async addFileToDecryptFileQueue(
		_messageId: string,
		_uri: string,
		_encryption: { readonly key?: unknown; readonly iv: string },
		_checksum: string
	): Promise<string | undefined> {
		throw new Error('This build reads no encrypted files');
	},

	decryptMessages<Message extends object>(messages: readonly Message[]): Promise<Message[]> {
		return Promise.all(messages.map(message => Encryption.decryptMessage(message)));
	}
};
