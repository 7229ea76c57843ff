/**
 * On a new device the user enters the encryption password and opens a room full of messages that nobody could read there
 * before. Beside it stand the bare decryption of the same messages and the opening of a room with as many plain ones.
 */
import { constants, createCipheriv, createPublicKey, publicEncrypt, randomBytes, randomUUID } from 'node:crypto';
import type { BrowserContext, Page } from '@playwright/test';
import { inClient, roomRow, signInTo } from '../e2e/client';
import { longHistory } from '../workspace/records/large';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { inBare, type Lab, leave } from './pages';
import type { SideBySide } from './report';
import { signIn } from './session';
import { timeUntilPainted } from './untilPainted';

const COUNT = 1000;
const MEMBERS = ['alice', 'bob'];
const [SECRET, PLAIN] = ['secret', 'plain'];
const WARM_UP = 3;

interface EncryptedRoomTimes extends SideBySide {
	/** Until the page has answered a key that was pressed meanwhile: the slowest of each run. */
	readonly keys: number[];
}

/**
 * Prepares one profile whose database holds both rooms, then measures in it repeatedly. The order
 * of the preparation matters: the history is encrypted before the client signs in, and the
 * password is read before the keys are forgotten.
 */
export async function measureEncryptedRoom(lab: Lab, runs: number): Promise<EncryptedRoomTimes> {
	const workspace = await startWorkspace({
		report: () => {},
		settings: { E2E_Enable: true },
		rooms: [SECRET, PLAIN].map(rid => ({ _id: rid, name: rid, type: 'p', members: MEMBERS, messages: historyOf(rid) }))
	});
	const key = { id: randomUUID(), bytes: randomBytes(32) };
	encryptHistory(workspace, key);
	const profile = await lab.newProfile();
	const client = await lab.openClient(profile);
	await signInTo(client, workspace, 'alice');
	// `giveKey` needs alice's public key in the workspace's records and throws without it, so the
	// client must have set up encryption first.
	await client.waitForFunction('globalThis.appForTests?.offered.store?.getState().encryption.enabled');
	giveKey(workspace, key);
	for (const rid of [SECRET, PLAIN]) {
		await openRoom(client, rid);
		await client.waitForTimeout(500);
		await client.getByTestId('header-back').tap();
	}
	// Has to be read now, since `forgetKeys` removes this very entry.
	const password = await inClient(
		client,
		({ preferences }, url) => preferences.getString(`${url}-VQ_E2E_RANDOM_PASSWORD_KEY`) ?? '',
		workspace.url
	);
	await forgetKeys(client, workspace);
	await leave(client);
	await storeRooms(lab, profile, workspace);

	const times: EncryptedRoomTimes = { client: [], bare: [], keys: [] };
	for (let run = 0; run < runs; run++) {
		// Comes before `openRooms` in each run, because it locks the messages again that the
		// client decrypted in the run before.
		const decryption = await decryptAll(lab, profile, workspace, key);
		const { opening, plainOpening, slowestKey } = await openRooms(lab, profile, workspace, password);
		times.client.push(opening);
		// The client does both in one go, so the bare figure is their sum: 40 for the decryption
		// and 120 for the plain room make 160.
		times.bare.push(decryption + plainOpening);
		times.keys.push(slowestKey);
	}
	await profile.close();
	await workspace.close();
	return times;
}

/**
 * Both rooms get a history from the same generator, so the prefix keeps their message ids apart.
 * `openRoom` also looks for rows that begin with it.
 */
const historyOf = (rid: string) => longHistory(COUNT, MEMBERS).map(one => ({ ...one, _id: `${rid}-${one._id}` }));

async function storeRooms(lab: Lab, profile: BrowserContext, workspace: Workspace): Promise<void> {
	const page = await lab.openBare(profile);
	const session = await signIn(workspace, 'alice');
	for (const rid of [SECRET, PLAIN]) {
		// Both rooms are of type "p", whose history is asked for under "groups" and not under the
		// default "channels".
		await inBare(page, ({ storeHistory }, room) => storeHistory(room), { session, rid, kind: 'groups' });
	}
	await leave(page);
}

/** Leaves the messages as they were before anybody could read them. */
async function decryptAll(lab: Lab, profile: BrowserContext, { url }: Workspace, { bytes }: Key): Promise<number> {
	const page = await lab.openBare(profile);
	const room = { url, rid: SECRET, key: bytes.toString('base64') };
	// Locking once is enough: `decryptRoom` reads the stored contents and writes nothing back, so
	// the rows stay locked for its repeats and for the client that opens them next.
	await inBare(page, ({ lockRoom }, given) => lockRoom(given), room);
	let time = 0;
	// Runs four times and keeps only the last time, so the earlier ones serve as warm-up.
	for (let run = 0; run <= WARM_UP; run++)
		time = await inBare(page, ({ decryptRoom }, given) => decryptRoom(given), room);
	await leave(page);
	return time;
}

/**
 * The plain room is opened four times and the last time counts. The secret room gets a single try,
 * as its messages are no longer locked after it.
 */
async function openRooms(lab: Lab, profile: BrowserContext, workspace: Workspace, password: string) {
	const client = await lab.openClient(profile);
	await client.waitForFunction(
		'globalThis.appForTests?.offered.store?.getState().encryption.banner === "REQUEST_PASSWORD"'
	);
	let plainOpening = 0;
	for (let run = 0; run <= WARM_UP; run++) {
		plainOpening = await openRoom(client, PLAIN);
		await client.waitForTimeout(500);
		await client.getByTestId('header-back').tap();
		await client.waitForTimeout(500);
	}
	const enterPassword = { type: 'ENCRYPTION_DECODE_KEY', password };
	// The password is dispatched in the same act as the tap, so the measured time includes
	// unlocking the keys and decrypting, not just drawing the room.
	const opening = await openRoom(
		client,
		SECRET,
		`appForTests.offered.store.dispatch(${JSON.stringify(enterPassword)})`
	);
	const slowestKey = await pressKeys(client);
	// The next run opens a client in the same profile and waits for the password request, which
	// would not come if the keys were still there.
	await forgetKeys(client, workspace);
	await leave(client);
	return { opening, plainOpening, slowestKey };
}

const forgetKeys = (client: Page, { url }: Workspace): Promise<void> =>
	inClient(
		client,
		({ preferences }, url) => {
			for (const name of ['PUBLIC_KEY', 'PRIVATE_KEY', 'RANDOM_PASSWORD_KEY']) {
				preferences.removeItem(`${url}-VQ_E2E_${name}`);
			}
		},
		url
	);

async function openRoom(client: Page, rid: string, before = ''): Promise<number> {
	await roomRow(client, rid).waitFor();
	// `before` runs first, within the measured time. When it is empty, the leading semicolon is
	// just an empty statement.
	const tap = `${before};document.querySelector('[data-testid="rooms-list-view-item-${rid}"]').click()`;
	// Searches the list around the room's first row for "1000: ", which comes from `COUNT`. While
	// no such row exists, the optional chaining gives undefined, which counts as not shown.
	const isShown = `document.querySelector('[data-row^="${rid}"]')?.parentElement.textContent.includes('${COUNT}: ')`;
	return timeUntilPainted(client, tap, isShown, 0);
}

async function pressKeys(client: Page): Promise<number> {
	await client.evaluate(() => {
		const slowest = { key: 0 };
		// Kept on the global object, because the `evaluate` that reads it later has a scope of its
		// own.
		Object.assign(globalThis, { slowest });
		const observer = new PerformanceObserver(list => {
			for (const { name, duration } of list.getEntries()) {
				if (name === 'keydown') slowest.key = Math.max(slowest.key, duration);
			}
		});
		// Events shorter than 16 ms are not reported. Key presses of 24, 56 and 32 ms give 56, and
		// if all stay below the threshold the result is 0.
		observer.observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
	});
	await client.getByTestId('message-composer-input').pressSequentially('A few words meanwhile', { delay: 20 });
	// Entries reach the observer some time after the event, so the last keys need a moment to be
	// counted.
	await client.waitForTimeout(300);
	return client.evaluate(() => (globalThis as unknown as { slowest: { key: number } }).slowest.key);
}

interface Key {
	readonly id: string;
	readonly bytes: Buffer;
}

function encryptHistory({ records }: Workspace, key: Key): void {
	for (const message of records.messages.of(SECRET)) {
		// Fresh for every message, since GCM loses its protection when an IV is used twice with
		// one key.
		const iv = randomBytes(12);
		const cipher = createCipheriv('aes-256-gcm', key.bytes, iv);
		const text = cipher.update(JSON.stringify({ msg: message.msg }));
		// Node hands out the authentication tag separately, while Web Crypto expects it at the end
		// of the ciphertext. Joined like this, `decryptRoom` can pass the bytes on as they are.
		const ciphertext = Buffer.concat([text, cipher.final(), cipher.getAuthTag()]).toString('base64');
		const content = { algorithm: 'vq.v2.aes-sha2', kid: key.id, iv: iv.toString('base64'), ciphertext };
		// Changes the workspace's own record in place and empties `msg`, so the text remains only
		// inside the ciphertext.
		Object.assign(message, { t: 'e2e', msg: '', content });
	}
	const room = records.rooms.find(SECRET);
	if (room) records.rooms.update(room, { encrypted: true, e2eKeyId: key.id });
}

/** As another member would. */
function giveKey({ records }: Workspace, { id, bytes }: Key): void {
	const alice = records.people.named('alice');
	const subscription = alice && records.rooms.subscription(alice, SECRET);
	const publicKey = alice && records.keyPairs.get(alice._id)?.publicKey;
	if (!subscription || !publicKey) throw new Error('alice has no keys');
	// The room key in JSON Web Key form, which is then encrypted with alice's public key so that
	// only her private key opens it.
	const jwk = {
		kty: 'oct',
		alg: 'A256GCM',
		k: bytes.toString('base64url'),
		ext: true,
		key_ops: ['encrypt', 'decrypt']
	};
	const reader = {
		key: createPublicKey({ key: JSON.parse(publicKey), format: 'jwk' }),
		padding: constants.RSA_PKCS1_OAEP_PADDING,
		oaepHash: 'sha256'
	};
	const encrypted = publicEncrypt(reader, Buffer.from(JSON.stringify(jwk)));
	// The id is a UUID of 36 characters, so the encrypted key begins at index 36 without any
	// separator.
	records.rooms.updateSubscription(subscription, { E2EKey: id + encrypted.toString('base64') });
}
