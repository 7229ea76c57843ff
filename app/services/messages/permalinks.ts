/** The addresses under which the workspace shows messages in a browser. A message quotes another by such a link. */
import type { Relation } from '@nozbe/watermelondb';
import { getRoom } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { isGroupChat } from '@/helpers/rooms';
import log from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';

const SEGMENTS: Readonly<Record<string, string | undefined>> = { c: 'channel', p: 'group', d: 'direct' };

/** Null when the message's room isn't known here, or is of a kind that has no address. */
export async function getPermalinkMessage(
	message: { readonly id: string; readonly subscription?: Relation<Subscription> },
	{ server, database } = connectedWorkspace()
): Promise<string | null> {
	if (!message.subscription?.id) return null;
	try {
		const room = await getRoom(message.subscription.id, database);
		const segment = SEGMENTS[room.t];
		const name = isGroupChat(room) ? room.rid : encodeURIComponent(room.name ?? '');
		return segment ? `${server}/${segment}/${name}?msg=${message.id}` : null;
	} catch (error) {
		log(error);
		return null;
	}
}
