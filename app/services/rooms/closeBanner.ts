import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/** Hides the room's announcement until there is another one. Never rejects. */
export async function closeBanner(rid: string, { database }: ConnectedWorkspace): Promise<void> {
	try {
		await database.write(async () => {
			const room = await database.get(SUBSCRIPTIONS_TABLE).find(rid);
			await room.update(() => {
				room.bannerClosed = true;
			});
		});
	} catch (error) {
		log(error);
	}
}
