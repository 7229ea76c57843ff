/** The user's own pair of keys: everybody may have the public one, and encrypts room keys for the user with it. */
import * as v from 'valibot';
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { type Checked, check, checkOrThrow } from '@/lib/schema';
import { E2E_PRIVATE_KEY, E2E_PUBLIC_KEY, E2E_RANDOM_PASSWORD_KEY } from '@/lib/storageKeys';
import { parseJson } from '@/lib/text';
import { rsaExportKey, rsaGenerateKeysCustom, rsaImportKey } from '@/platform/crypto/crypto';
import { e2eFetchMyKeys, e2eRequestSubscriptionKeys, e2eSetUserPublicAndPrivateKeys } from '@/server/calls/encryption';
import { carriedOut } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { stringifyEJSON } from '@/server/ejson';
import type { KeySession } from './KeySession';
import { generatePassphrase } from './primitives';
import { decodePrivateKey, encodePrivateKey } from './privateKey';

const privateJwk = v.looseObject({
	kty: v.literal('RSA'),
	n: v.string(),
	e: v.string(),
	d: v.string(),
	alg: v.optional(v.string())
});

type PrivateJwk = Checked<typeof privateJwk>;

const publicJwk = v.looseObject({ n: v.string() });

/** What this device holds, if it can be used. */
function storedPrivateKey(server: string): PrivateJwk | null {
	return UserPreferences.getMap(`${server}-${E2E_PRIVATE_KEY}`, privateJwk);
}

/** A private key tells its public half. */
const publicHalfOf = ({ kty, n, e, alg }: PrivateJwk): JsonWebKey => ({
	...(alg && { alg }),
	e,
	ext: true,
	key_ops: ['encrypt'],
	kty,
	n
});

/**
 * Opens the pair that this device holds. False when it holds none, or another than the workspace: the user has begun anew
 * elsewhere, and nobody encrypts for the old pair any more.
 */
export async function loadKeys(session: KeySession, heldByWorkspace?: string): Promise<boolean> {
	const { server } = session.workspace;
	const text = UserPreferences.getString(`${server}-${E2E_PRIVATE_KEY}`);
	const stored = storedPrivateKey(server);
	if (!text || !stored) return false;
	if (!isPublicHalf(heldByWorkspace, stored)) return false;
	try {
		await persistKeys(session, text);
		return true;
	} catch (error) {
		session.ensureOn();
		// A damaged pair is as good as none.
		log(error);
		return false;
	}
}

/** False only when it is known to be that of another pair. */
function isPublicHalf(text: string | undefined, { n }: Pick<PrivateJwk, 'n'>): boolean {
	const held = text && check(publicJwk, UserPreferences.tryParseJson(text), 'public key');
	return !held || held.n === n;
}

/** Whether the workspace still has the user's pair that this device uses. */
export async function holdsPair({ workspace }: KeySession): Promise<boolean> {
	const { publicKey } = await e2eFetchMyKeys(workspace);
	const stored = storedPrivateKey(workspace.server);
	return !!stored && isPublicHalf(publicKey, stored);
}

/** Keeps the pair on this device and has the session use it. The private key is the text of its JWK. */
export async function persistKeys(session: KeySession, privateKey: string): Promise<void> {
	// An error of the parser would quote the key, which is for nobody's log.
	const jwk = checkOrThrow(privateJwk, parseJson(privateKey), 'private key');
	const imported = await rsaImportKey(jwk as JsonWebKey);
	session.ensureOn();
	const { server } = session.workspace;
	const publicText = stringifyEJSON(publicHalfOf(jwk));
	UserPreferences.setString(`${server}-${E2E_PUBLIC_KEY}`, publicText);
	UserPreferences.setString(`${server}-${E2E_PRIVATE_KEY}`, privateKey);
	session.privateKey = imported;
	session.publicKey = publicText;
}

/**
 * Makes the user's first pair and a password for it, which the user has to save. Both are stored before the workspace gets
 * them: its answer may be lost, and it would hold a key whose password nobody has ever seen. What an earlier attempt has
 * left is used again.
 */
export async function createKeys(session: KeySession): Promise<void> {
	const { workspace } = session;
	const { server } = workspace;
	if (!(await loadKeys(session))) {
		const pair = await rsaGenerateKeysCustom();
		await persistKeys(session, stringifyEJSON(await rsaExportKey(pair.private)));
	}
	const password =
		UserPreferences.getString(`${server}-${E2E_RANDOM_PASSWORD_KEY}`) ?? (await createRandomPassword(session));
	await upload(session, password);
	session.ensureOn();
	// Each room asks for its key too, so nothing depends on it.
	e2eRequestSubscriptionKeys(workspace).catch(log);
}

async function createRandomPassword(session: KeySession): Promise<string> {
	const password = await generatePassphrase();
	session.ensureOn();
	UserPreferences.setString(`${session.workspace.server}-${E2E_RANDOM_PASSWORD_KEY}`, password);
	return password;
}

/** Locks the private key at the workspace with another password. Rejects when the old one still holds. */
export async function changePassword(session: KeySession, password: string): Promise<void> {
	await upload(session, password, session.workspace.isAtLeast('6.10.0'));
	session.ensureOn();
	// It opens nothing any more.
	UserPreferences.removeItem(`${session.workspace.server}-${E2E_RANDOM_PASSWORD_KEY}`);
}

/**
 * After the password was changed on another device, the one that this device has made opens nothing any more. Whoever saved
 * it would rely on it in vain.
 */
export async function forgetOutdatedPassword({ server, user }: ConnectedWorkspace, locked = ''): Promise<void> {
	const name = `${server}-${E2E_RANDOM_PASSWORD_KEY}`;
	const password = UserPreferences.getString(name);
	if (!password || !locked) return;
	const opened = await decodePrivateKey(locked, password, user.id ?? '').catch(() => '');
	// With a wrong password the older form may open to nonsense.
	if (typeof parseJson(opened) !== 'object' && UserPreferences.getString(name) === password)
		UserPreferences.removeItem(name);
}

/** Gives this device's pair to the workspace, the private key under the password. */
async function upload(session: KeySession, password: string, force = false): Promise<void> {
	const { workspace, userId } = session;
	const publicKey = UserPreferences.getString(`${workspace.server}-${E2E_PUBLIC_KEY}`);
	const privateKey = UserPreferences.getString(`${workspace.server}-${E2E_PRIVATE_KEY}`);
	if (!publicKey || !privateKey) throw new Error('Public key not found in local storage, password not changed');
	const locked = await encodePrivateKey(privateKey, password, userId, workspace);
	session.ensureOn();
	const uploading = carriedOut(e2eSetUserPublicAndPrivateKeys(publicKey, locked, force, workspace));
	const isDone = await uploading.catch(async error => {
		// The answer may have got lost after the workspace had taken them, and the old password would open nothing any more.
		const held = await e2eFetchMyKeys(workspace).catch(log);
		if (held?.privateKey === locked) return true;
		throw error;
	});
	if (!isDone) throw new Error('The workspace has not taken the keys');
}
