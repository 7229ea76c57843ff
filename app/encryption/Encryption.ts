/**
 * End-to-end encryption: what is said in an encrypted room is for its members alone, not for the workspace. Messages and
 * files pass here on their way out and in, and come back as they are wherever there is nothing to do.
 */
import { Q } from '@nozbe/watermelondb';
import { findMessage } from '@/database/lookups/messages';
import type { EncryptedContent, LastMessage } from '@/database/models/values';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { rowsById } from '@/database/rowsById';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { E2E_BANNER_TYPE, E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { withLimit } from '@/lib/waits/withLimit';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { encryptionSetBanner } from '@/store/actions/encryption';
import { store } from '@/store/holder';
import { EncryptionRoom } from './EncryptionRoom';
import { isRoomEncrypted } from './encryptedRooms';
import { addFileToDecryptFileQueue } from './fileQueue';
import { decryptFileContent, encryptFile, type FileRecord, type OutgoingFile } from './formats/files';
import { getE2EEMentions } from './formats/mentions';
import {
	decrypt,
	decryptSubscription,
	type EncryptedMessage,
	encrypt,
	filesToKeep,
	fillQuotes,
	type ReceivedMessage
} from './formats/messages';
import { isWordless, notQuoted } from './formats/quotes';
import { KeySession } from './KeySession';
import { initiateKeyDistribution } from './keyDistribution';
import { isEncryptionOff, isReleased, mayWriteOpenly } from './openWriting';
import { decryptPendingMessages, decryptPendingSubscriptions } from './pending';
import { keyIdIn } from './primitives';
import { changePassword, createKeys, loadKeys, persistKeys } from './userKeys';

interface OutgoingMessage {
	/** Of a message that is new to the workspace. */
	readonly _id?: string;
	readonly rid: string;
	readonly msg?: string | null;
}

/** From then on a workspace takes encrypted files. */
const ENCRYPTED_FILES_VERSION = '6.10.0';

class EncryptionService {
	private session: KeySession | null = null;
	private readonly roomInstances = new Map<string, EncryptionRoom>();
	/** Two pairs made at the same time would leave the device with one and the workspace with the other. */
	private creating?: Promise<void>;

	readonly addFileToDecryptFileQueue = addFileToDecryptFileQueue;

	/** Makes the user's pair of keys and gives it to the workspace. */
	createKeys(workspace: ConnectedWorkspace): Promise<void> {
		const session = this.sessionIn(workspace);
		this.creating ??= createKeys(session).finally(() => {
			if (this.session === session) this.creating = undefined;
		});
		return this.creating;
	}

	/** Opens the pair on this device. False when there is none, or another than the workspace holds. */
	async loadKeys(workspace: ConnectedWorkspace, publicKey?: string): Promise<boolean> {
		const session = this.sessionIn(workspace);
		const isOpen = await loadKeys(session, publicKey);
		if (!isOpen && this.session === session) this.stop();
		return isOpen;
	}

	/** Keeps a pair that was opened with the user's password. The private key is the text of its JWK. */
	async persistKeys(workspace: ConnectedWorkspace, privateKey: string): Promise<void> {
		await persistKeys(this.sessionIn(workspace), privateKey);
		// They have tried what was encrypted for this pair with another one.
		this.roomInstances.clear();
	}

	/** The user's keys are at hand. What came before they were is read now. */
	initialize(workspace: ConnectedWorkspace): void {
		const session = this.sessionIn(workspace);
		const isFirst = !session.isReady;
		session.isReady = true;
		this.takeUpAllRooms(workspace).catch(log);
		if (isFirst) initiateKeyDistribution(session, this.getRoomInstance);
	}

	/** The user leaves. Nothing that still runs may bring a key back. */
	stop(): void {
		this.session?.end();
		this.session = null;
		this.creating = undefined;
		this.roomInstances.clear();
	}

	async changePassword(workspace: ConnectedWorkspace, password: string): Promise<void> {
		await changePassword(this.sessionIn(workspace), password);
		const { banner } = store.getState().encryption;
		if (workspace.isCurrent() && banner === E2E_BANNER_TYPE.SAVE_PASSWORD) store.dispatch(encryptionSetBanner());
	}

	/** The room with its key, if that can be had. Never rejects. */
	readonly getRoomInstance = async (rid: string): Promise<EncryptionRoom | null> => {
		const room = await this.keyringOf(rid);
		await room?.handshake();
		return room;
	};

	/**
	 * The room with the keys that this device holds, for reading. The workspace may take a minute to answer when it is asked
	 * about keys, and nothing that it sends may wait for that.
	 */
	private readonly keyringOf = async (rid: string): Promise<EncryptionRoom | null> => {
		const { session } = this;
		if (!session?.privateKey) return null;
		const known = this.roomInstances.get(rid);
		const room = known ?? new EncryptionRoom(rid, session, this.keyringOf);
		if (!known) this.roomInstances.set(rid, room);
		await room.lookUp();
		return room;
	};

	/** Gives a room that the user has just created its first key. */
	encryptSubscription(rid: string): Promise<EncryptionRoom | null> {
		return this.getRoomInstance(rid);
	}

	/** The user has left the room. */
	stopRoom(rid: string): void {
		this.roomInstances.delete(rid);
	}

	/** A member asks for a room's key. */
	async provideRoomKeyToUser(keyID: string, rid: string): Promise<void> {
		const room = await this.getRoomInstance(rid);
		await room?.provideKeyToUser(keyID);
	}

	/**
	 * To be asked right before each request: the room may have been encrypted since the last one. Resolves with nothing when
	 * the message must not be sent, since its room is encrypted and the key isn't at hand, or was when it was written; rejects when nobody can tell
	 * whether the room is.
	 * @param replaced The message so far, when it is edited: its files stay.
	 */
	async encryptMessage<Message extends OutgoingMessage>(
		message: Message,
		workspace: ConnectedWorkspace,
		replaced?: ReceivedMessage | null
	): Promise<Message | EncryptedMessage<Message> | undefined> {
		const { rid } = message;
		if (await this.isOpen(rid, workspace)) return (await isHeldBack(message, workspace)) ? undefined : message;
		try {
			const key = await this.currentKey(rid, workspace);
			const room = replaced && (await this.keyringOf(rid));
			const files = room ? await filesToKeep(room, replaced) : undefined;
			const e2eMentions = key && (await getE2EEMentions(message, workspace));
			return key && (await encrypt(key, { ...message, ...(e2eMentions && { e2eMentions }) }, files));
		} catch (error) {
			log(error);
			return undefined;
		}
	}

	/** Rejects rather than let a file go openly into a room that is encrypted. */
	async encryptFile<File extends FileRecord>(
		rid: string,
		file: File,
		workspace: ConnectedWorkspace
	): Promise<OutgoingFile<File>> {
		const takesOpenFiles = workspace.isCurrent() && !encryptsFiles(workspace);
		if (takesOpenFiles || (await this.isOpen(rid, workspace))) return { file };
		const key = await this.currentKey(rid, workspace);
		if (!key) throw new Error("The room's key isn't at hand");
		return encryptFile(key, file);
	}

	/** Whether what is written in the room may leave as it is. */
	async isOpen(rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
		return !(await isRoomEncrypted(rid, workspace)) || mayWriteOpenly(rid, workspace);
	}

	/** A message that can't be read comes back unchanged, to be tried again later. */
	async decryptMessage<Message extends ReceivedMessage & { readonly rid?: string }>(
		message: Message,
		page?: ReadonlyMap<string, ReceivedMessage>
	): Promise<Message> {
		if (message.t !== E2E_MESSAGE_TYPE || message.e2e === E2E_STATUS.DONE || !message.rid) return message;
		const room = await this.keyringOf(message.rid);
		if (!room) return message;
		const read = await decrypt(room, message, notQuoted(page));
		if (read.e2e !== E2E_STATUS.DONE) room.missKey();
		return read;
	}

	/** For messages that are stored next. */
	async decryptMessages<Message extends ReceivedMessage & { readonly rid?: string }>(
		messages: readonly Message[]
	): Promise<Message[]> {
		const page = new Map(messages.map(message => [message._id ?? '', message]));
		const read = await Promise.all(
			messages.map(async message => {
				if (message.t === E2E_MESSAGE_TYPE) return this.decryptMessage(message, page);
				const room = message.attachments?.some(isWordless) && (await this.keyringOf(message.rid ?? ''));
				return room ? fillQuotes(room, message, notQuoted(page)) : message;
			})
		);
		// Some take long, for what they quote. A key that came meanwhile has looked for the others in the database in vain.
		return Promise.all(read.map(message => this.decryptMessage(message)));
	}

	/** The last messages that the rooms list shows. Without the user's keys the rooms come back unchanged. */
	async decryptSubscriptions<Room extends { readonly rid: string; readonly lastMessage?: LastMessage | null }>(
		rooms: readonly Room[]
	): Promise<readonly Room[]> {
		if (!this.session?.privateKey) return rooms;
		return Promise.all(
			rooms.map(async room => {
				if (room.lastMessage?.t !== E2E_MESSAGE_TYPE) return room;
				const instance = await this.keyringOf(room.rid);
				if (!instance) return room;
				const read = await decryptSubscription(instance, room, instance.subscription);
				if (read.lastMessage?.e2e !== E2E_STATUS.DONE) instance.missKey();
				return read;
			})
		);
	}

	async decryptFiles<File extends { readonly rid?: string; readonly content?: EncryptedContent | null }>(
		files: readonly File[]
	): Promise<File[]> {
		return Promise.all(
			files.map(async file => {
				const room = file.rid && file.content ? await this.keyringOf(file.rid) : null;
				return room ? decryptFileContent(room, file) : file;
			})
		);
	}

	private async takeUpAllRooms({ database }: ConnectedWorkspace): Promise<void> {
		await decryptPendingSubscriptions(database, this.keyringOf);
		await decryptPendingMessages(database, this.keyringOf);
		const encrypted = await database.get(SUBSCRIPTIONS_TABLE).query(Q.where('encrypted', true)).fetch();
		await Promise.all(encrypted.filter(lacksKey).map(({ id }) => this.getRoomInstance(id)));
	}

	/**
	 * The workspace has told something new of these rooms, perhaps a key. Whoever lacks one asks for it now, and what waited
	 * for it is read. Never rejects.
	 */
	async takeUpRooms(rids: readonly string[], database: WorkspaceDatabase): Promise<void> {
		if (!this.session?.privateKey || this.session.workspace.database !== database) return;
		try {
			const rooms = await rowsById(database.get(SUBSCRIPTIONS_TABLE), rids);
			const encrypted = [...rooms.values()].filter(room => room.encrypted);
			const instances = await Promise.all(encrypted.map(({ id }) => this.keyringOf(id)));
			for (const room of instances) void room?.handshake();
			const readable = instances.flatMap(room => (room?.takeNews() ? room.roomId : []));
			if (!readable.length) return;
			await decryptPendingSubscriptions(database, this.keyringOf, readable);
			await decryptPendingMessages(database, this.keyringOf, readable);
		} catch (error) {
			log(error);
		}
	}

	/** A reconnection is a login too, and goes on with what is there. */
	private sessionIn(workspace: ConnectedWorkspace): KeySession {
		if (this.session?.isOn && this.session.workspace === workspace) return this.session;
		this.stop();
		this.session = new KeySession(workspace);
		return this.session;
	}

	private async currentKey(rid: string, workspace: ConnectedWorkspace) {
		// No further device would ever get the keys to read it.
		if (isEncryptionOff(workspace)) return undefined;
		const hasKeys = () => this.session?.workspace === workspace && !!this.session.privateKey;
		// What was written before a launch is sent right after the login, while the user's keys are still to come.
		if (!hasKeys() && workspace.isCurrent()) await whenKeysAreKnown();
		if (this.session?.workspace !== workspace) return undefined;
		const room = await this.keyringOf(rid);
		return room ? withLimit(room.keyForWriting(), KEY_LIMIT) : undefined;
	}
}

export const Encryption = new EncryptionService();

/** The user has yet to agree that it may leave openly. */
async function isHeldBack({ _id, rid }: OutgoingMessage, workspace: ConnectedWorkspace): Promise<boolean> {
	if (!_id || mayWriteOpenly(rid, workspace) || isReleased(_id, workspace)) return false;
	const written = await findMessage(_id, workspace.database);
	return written?.t === E2E_MESSAGE_TYPE;
}

/** For a second or two after somebody has made a room's key, the others don't have it yet. */
const KEY_LIMIT = 15_000;

/** After a change of the key the user's copy of the old one may still be there. */
const lacksKey = ({ E2EKey, e2eKeyId }: Subscription): boolean =>
	!E2EKey || (Boolean(e2eKeyId) && keyIdIn(E2EKey) !== e2eKeyId);

const encryptsFiles = (workspace: ConnectedWorkspace): boolean =>
	workspace.settings.E2E_Enable_Encrypt_Files !== false && !workspace.isBelow(ENCRYPTED_FILES_VERSION);

const PATIENCE = 30_000;

/** Resolves when they are open, when the user has to type the password first, or when neither comes about. */
function whenKeysAreKnown(): Promise<void> {
	return new Promise(resolve => {
		const look = () => {
			const { enabled, banner } = store.getState().encryption;
			if (enabled || banner === E2E_BANNER_TYPE.REQUEST_PASSWORD) end();
		};
		const end = () => {
			unsubscribe();
			clearTimeout(timer);
			resolve();
		};
		const timer = setTimeout(end, PATIENCE);
		const unsubscribe = store.subscribe(look);
		look();
	});
}
