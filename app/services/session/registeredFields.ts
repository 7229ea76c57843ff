/**
 * What newcomers have written into the workspace's own fields. It is taken only from people who are signed in, and for
 * that they may first have to confirm their address, wait for an administrator or choose another user name. Meanwhile it
 * is kept here, for as long as the app runs.
 */
import type { LoginUser } from '@/store/types';

type Owner = Pick<LoginUser, 'emails'>;
type Fields = Readonly<Record<string, string>>;

const waiting = new Map<string, Fields>();
const keyOf = (server: string, email: string) => `${server} ${email.toLowerCase()}`;

export function keepRegisteredFields(server: string, email: string, fields: Fields): void {
	if (Object.keys(fields).length) waiting.set(keyOf(server, email), fields);
}

const keysOf = (server: string, { emails = [] }: Owner) => emails.map(({ address }) => keyOf(server, address));

export const findRegisteredFields = (server: string, user: Owner): Fields | undefined =>
	keysOf(server, user)
		.map(key => waiting.get(key))
		.find(Boolean);

/** Once the workspace has them, or later ones. */
export function forgetRegisteredFields(server: string, user: Owner): void {
	for (const key of keysOf(server, user)) waiting.delete(key);
}
