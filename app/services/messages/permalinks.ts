/** The addresses under which the workspace shows rooms and messages in a browser. A message quotes another by its link. */
import type { Relation } from '@nozbe/watermelondb';
import { getRoom } from '@/database/lookups/subscriptions';
import type { RoomFields, Subscription } from '@/database/models/workspace/Subscription';
import { isGroupChat } from '@/helpers/rooms';
import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

const SEGMENTS: Readonly<Record<string, string | undefined>> = { c: 'channel', p: 'group', d: 'direct' };

/** Customers' chats have no address. */
export const hasPermalink = ({ t }: RoomFields<'t'>): boolean => !!t && !!SEGMENTS[t];

export function buildPermalinkMessage(
	server: string,
	isGroup: boolean,
	{ t, rid, name }: RoomFields<'t' | 'name'> & { readonly rid: string },
	messageId: string
): string | null {
	const address = addressOf(server, t, isGroup ? rid : encodeURIComponent(name ?? ''));
	return address && `${address}?msg=${messageId}`;
}

function addressOf(server: string, t: string | undefined, name: string): string | null {
	const segment = t && SEGMENTS[t];
	return segment ? `${server}/${segment}/${name}` : null;
}

/** Null when the message's room isn't known here, or is of a kind that has no address. */
export async function getPermalinkMessage(
	message: { readonly id: string; readonly subscription?: Relation<Subscription> },
	{ server, database }: ConnectedWorkspace
): Promise<string | null> {
	if (!message.subscription?.id) return null;
	try {
		const room = await getRoom(message.subscription.id, database);
		return buildPermalinkMessage(server, isGroupChat(room), room, message.id);
	} catch (error) {
		log(error);
		return null;
	}
}

export const getPermalinkChannel = (
	{ t, name }: RoomFields<'t' | 'name'>,
	{ server }: Pick<ConnectedWorkspace, 'server'>
): string | null => addressOf(server, t, encodeURIComponent(name ?? ''));

export const getQuoteMessageLink = (
	attachments?: readonly { readonly message_link?: string }[] | null
): string | undefined => attachments?.find(attachment => 'message_link' in attachment)?.message_link;
