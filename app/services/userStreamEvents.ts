/** The events of the user stream that aren't about the list of rooms. */
import { getRoom } from '@/database/lookups/subscriptions';
import type { Person } from '@/database/models/values';
import { getRoomAvatar, getRoomTitle } from '@/helpers/rooms';
import EventEmitter from '@/lib/EventEmitter';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import { updateMessages } from './messagesPending';

export interface UserData {
	readonly diff?: Partial<LoginUser> & Readonly<Record<string, unknown>>;
	readonly unset?: Readonly<Record<string, unknown>>;
}

export interface Notification {
	readonly title?: string;
	readonly text?: string;
	readonly payload: { readonly rid: string; readonly [field: string]: unknown };
}

interface MessageToUser {
	readonly _id: string;
	readonly rid: string;
	readonly u?: Person;
	readonly [field: string]: unknown;
}

/** A preference counts even when it is off; of the other fields only those that have a value. */
const PREFERENCES = ['showMessageInMainThread', 'alsoSendThreadToChannel'] as const;
const FIELDS = ['emails', 'statusLivechat', 'avatarETag', 'bio', 'nickname'] as const;

/** The user has changed their account, perhaps on another device. */
export function handleUserData({ diff = {}, unset = {} }: UserData): void {
	const preferences = PREFERENCES.map(name => [name, diff[`settings.preferences.${name}`]] as const);
	const changes: Partial<LoginUser> = Object.fromEntries([
		...(unset.avatarETag ? [['avatarETag', '']] : []),
		...preferences.filter(([, value]) => value !== undefined),
		...FIELDS.filter(name => hasContent(diff[name])).map(name => [name, diff[name]])
	]);
	if (Object.keys(changes).length) store.dispatch(setUser(changes));
}

const hasContent = (value: unknown): boolean => (Array.isArray(value) ? value.length > 0 : Boolean(value));

/** A line that the workspace shows to this user only, such as the answer to a command. */
export async function storeMessageToUser(message: MessageToUser): Promise<void> {
	const author = { _id: random(17), username: 'corvane.cat', name: 'Corvane Cat' };
	await updateMessages({ rid: message.rid, update: [{ u: author, ...message }] });
}

/** The banner bears the room's name, and the workspace's own title when the room isn't known yet. */
export async function notify(notification: Notification): Promise<void> {
	const room = await getRoom(notification.payload.rid).catch(log);
	const shown = room && { title: getRoomTitle(room), avatar: getRoomAvatar(room) };
	EventEmitter.emit('NotificationInApp', { ...notification, ...shown });
}
