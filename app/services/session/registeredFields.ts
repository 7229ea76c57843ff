/**
 * What newcomers have written into the workspace's own fields. It is taken only from people who are signed in, and for
 * that they may first have to confirm their address, wait for an administrator or choose another user name. Meanwhile it
 * is kept here, for as long as the app runs.
 */
import type { LoginUser } from '@/store/types';

type Fields = Readonly<Record<string, string>>;

const waiting = new Map<string, Fields>();
const keyOf = (server: string, email: string) => `${server} ${email.toLowerCase()}`;

export function keepRegisteredFields(server: string, email: string, fields: Fields): void {
	if (Object.keys(fields).length) waiting.set(keyOf(server, email), fields);
}

export function takeRegisteredFields(server: string, { emails = [] }: LoginUser): Fields | undefined {
	const key = emails.map(({ address }) => keyOf(server, address)).find(one => waiting.has(one));
	if (key === undefined) return undefined;
	const fields = waiting.get(key);
	waiting.delete(key);
	return fields;
}
