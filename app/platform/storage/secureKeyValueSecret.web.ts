/**
 * The secret with which the browser's key-value store encrypts its entries. It is kept wrapped by a key that the
 * browser never hands out, so a copy of the profile's files or of the page's storage doesn't give it away.
 */
import { recordError } from '../crashReporting';
import { randomBytes } from '../random';
import { openPageDatabase } from './pageDatabase.web';

const SECRET_LENGTH = 64;

const DATABASE = 'secureKeyValue';
const TABLE = 'secrets';
const ROW = 'default';

interface WrappedSecret {
	readonly wrappingKey: CryptoKey;
	readonly iv: Uint8Array<ArrayBuffer>;
	readonly wrapped: ArrayBuffer;
}

/** Fails when the browser offers no place or no key, as in some private windows and on pages without encryption. */
export async function loadStoreSecret(): Promise<Uint8Array> {
	let secret: WrappedSecret | undefined;
	// The entries would be unreadable from the next start on.
	const storeAgain = () => {
		if (secret) open(secret).catch(recordError);
	};
	const open = async (known?: WrappedSecret) => {
		const database = await openPageDatabase(DATABASE, TABLE, storeAgain);
		return (await readSecret(database)) ?? keepSecret(database, known ?? (await createSecret()));
	};
	secret = await open();
	const { wrappingKey, iv, wrapped } = secret;
	return new Uint8Array(await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, wrappingKey, wrapped));
}

async function createSecret(): Promise<WrappedSecret> {
	const wrappingKey = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
	const iv = randomBytes(12);
	const wrapped = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, wrappingKey, randomBytes(SECRET_LENGTH));
	return { wrappingKey, iv, wrapped };
}

function readSecret(database: IDBDatabase): Promise<WrappedSecret | undefined> {
	return answerOf(database.transaction(TABLE).objectStore(TABLE).get(ROW));
}

/**
 * Stores the secret unless another tab was faster, and returns the one that is stored. The browser runs such
 * transactions one after the other, whichever tab they come from.
 */
function keepSecret(database: IDBDatabase, secret: WrappedSecret): Promise<WrappedSecret> {
	return new Promise((resolve, reject) => {
		// Entries must never reach the disk before the secret that opens them.
		const transaction = database.transaction(TABLE, 'readwrite', { durability: 'strict' });
		const table = transaction.objectStore(TABLE);
		const stored: IDBRequest<WrappedSecret | undefined> = table.get(ROW);
		stored.onsuccess = () => {
			if (!stored.result) table.add(secret, ROW);
		};
		transaction.oncomplete = () => resolve(stored.result ?? secret);
		transaction.onabort = () => reject(transaction.error);
	});
}

function answerOf<Answer>(request: IDBRequest<Answer>): Promise<Answer> {
	return new Promise((resolve, reject) => {
		request.onsuccess = () => resolve(request.result);
		request.onerror = () => reject(request.error);
	});
}
