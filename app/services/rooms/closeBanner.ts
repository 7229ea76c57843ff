import { changeRow } from '@/database/changeRow';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/** Hides the room's announcement until there is another one. Never rejects. */
export const closeBanner = (rid: string, { database }: ConnectedWorkspace): Promise<void> =>
	changeRow(database.get(SUBSCRIPTIONS_TABLE), rid, { bannerClosed: true }).catch(log);
