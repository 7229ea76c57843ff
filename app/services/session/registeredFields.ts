/**
 * What newcomers have written into the workspace's own fields. It is taken only from people who are signed in, and for
 * that they may first have to confirm their address, wait for an administrator or choose another user name. Meanwhile it
 * is kept here, as that may take days.
 */
import * as v from 'valibot';
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { REGISTERED_FIELDS_KEY } from '@/lib/storageKeys';
import type { LoginUser } from '@/store/types';

type Owner = Pick<LoginUser, 'emails'>;

const fields = v.record(v.string(), v.string());
type Fields = Readonly<v.InferOutput<typeof fields>>;

const keyOf = (server: string, email: string) => `${REGISTERED_FIELDS_KEY}-${server} ${email.toLowerCase()}`;

export function keepRegisteredFields(server: string, email: string, written: Fields): void {
	if (!Object.keys(written).length) return;
	try {
		UserPreferences.setMap(keyOf(server, email), written);
	} catch (error) {
		// The store may be full. The account exists all the same.
		log(error);
	}
}

const keysOf = (server: string, { emails = [] }: Owner) => emails.map(({ address }) => keyOf(server, address));

export function findRegisteredFields(server: string, user: Owner): Fields | undefined {
	for (const key of keysOf(server, user)) {
		const found = UserPreferences.getMap(key, fields);
		if (found) return found;
	}
	return undefined;
}

/** Once the workspace has them, or later ones. */
export function forgetRegisteredFields(server: string, user: Owner): void {
	for (const key of keysOf(server, user)) UserPreferences.removeItem(key);
}
