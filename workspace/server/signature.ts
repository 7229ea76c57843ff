/**
 * Signs documents as their issuer would. The key is made when it is first needed and stays in this folder; the browser
 * client that is built here trusts it, and no other client does.
 */
import { createPrivateKey, createPublicKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';

const file = resolve(__dirname, '../../dist/demo-signing-key.pem');

/** In PEM form. */
export const publicKey = (): string => createPublicKey(signingKey()).export({ type: 'spki', format: 'pem' }).toString();

/** A compact JSON web signature. */
export function signed(content: object): string {
	const parts = [{ alg: 'RS256', typ: 'JWT' }, content].map(part =>
		Buffer.from(JSON.stringify(part)).toString('base64url')
	);
	const input = parts.join('.');
	return `${input}.${sign('RSA-SHA256', Buffer.from(input), signingKey()).toString('base64url')}`;
}

let known: KeyObject | undefined;

function signingKey(): KeyObject {
	known ??= createPrivateKey(readKey() ?? makeKey());
	return known;
}

function readKey(): string | null {
	try {
		return readFileSync(file, 'utf8');
	} catch {
		return null;
	}
}

function makeKey(): string {
	const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
	const key = privateKey.export({ type: 'pkcs8', format: 'pem' }).toString();
	mkdirSync(dirname(file), { recursive: true });
	try {
		writeFileSync(file, key, { flag: 'wx', mode: 0o600 });
		return key;
	} catch (error) {
		// Another process has been quicker.
		const other = readKey();
		if (!other) throw error;
		return other;
	}
}
