import './httpIdentity';
import { type AppClient, CorvaneChatClient } from './sdk/client';

export const isSsl = (address: string): boolean => !/^http:\/\//i.test(address);

/** A client of its own, for any workspace. */
export const createClient = (host: string, reopen?: number): AppClient =>
	new CorvaneChatClient({ host, protocol: 'ddp', useSsl: isSsl(host), reopen });
