/*
 * Maps a room's row to typed properties and ties it to the messages, threads, replies and uploads
 * that belong to it. The associations say which column of each child table holds this row's id,
 * and the `children` queries are built from them. Lists and objects sit in JSON columns, each with
 * its schema from `values` or `texts`. `asPlain` takes the column values out of the live record,
 * and `RoomFields` derives from the same type a shape for rooms of which only a part is known.
 */
import { associations, Model, type Query } from '@nozbe/watermelondb';
import { children, date, field } from '@nozbe/watermelondb/decorators';
import * as v from 'valibot';
import { texts } from '@/lib/schema';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE, UPLOADS_TABLE } from '../../tables';
import { type ColumnValues, columnValues } from '../columns';
import { json } from '../jsonColumn';
import {
	type AccessAttribute,
	accessAttribute,
	type CustomFields,
	customFields,
	type LastMessage,
	lastMessage,
	type MemberWithoutKey,
	memberWithoutKey,
	type OldRoomKey,
	oldRoomKey,
	type Person,
	person,
	type RoomSource,
	roomSource,
	type Visitor,
	visitor
} from '../values';
import type { Message } from './Message';
import type { Thread } from './Thread';
import type { ThreadMessage } from './ThreadMessage';

/** A room as the signed-in user sees it. The row's id is the room's id, `_id` the server's own id of the subscription. */
export class Subscription extends Model {
	static override table = SUBSCRIPTIONS_TABLE;

	/**
	 * `children` looks its table up here, so a child query without an entry can't be built. The
	 * entries also let a query on rooms be narrowed with `Q.on`, which is all that uploads have,
	 * as they get no property below. Each foreign key must be the same as the `belongs_to` key in
	 * the child's model.
	 */
	static override associations = associations(
		[MESSAGES_TABLE, { type: 'has_many', foreignKey: 'rid' }],
		[THREADS_TABLE, { type: 'has_many', foreignKey: 'rid' }],
		// The "rid" of a thread's reply is the thread.
		[THREAD_MESSAGES_TABLE, { type: 'has_many', foreignKey: 'subscription_id' }],
		[UPLOADS_TABLE, { type: 'has_many', foreignKey: 'rid' }]
	);

	/**
	 * A query and not a list: nothing is loaded until it is fetched or observed. For the row with
	 * id "abc" it finds the messages whose `rid` is "abc".
	 */
	@children(MESSAGES_TABLE) messages!: Query<Message>;
	@children(THREADS_TABLE) threads!: Query<Thread>;
	/**
	 * The replies of all the room's threads together. Those of a single thread need a further
	 * condition on their `rid`.
	 */
	@children(THREAD_MESSAGES_TABLE) threadMessages!: Query<ThreadMessage>;
	@field('_id') _id!: string;
	@field('f') f!: boolean;
	@field('t') t!: string;
	/**
	 * The "!" is a promise to the compiler only: `date` gives null when the column holds no
	 * number, so a row has to be stored with this time.
	 */
	@date('ts') ts!: Date;
	@date('ls') ls!: Date;
	@field('name') name!: string;
	@field('fname') fname!: string;
	/**
	 * The key that the room search compares with the slug of the typed text; "Café Team" has the
	 * key "cafe-team". While it is null, the search can find the room only by `name` and `fname`.
	 */
	@field('sanitized_fname') sanitizedFname?: string | null;
	/**
	 * The child queries go by the row's id and not by this column, so changing it alone would move
	 * no message.
	 */
	@field('rid') rid!: string;
	@field('open') open!: boolean;
	@field('alert') alert!: boolean;
	@json('roles', texts) roles?: readonly string[] | null;
	@field('unread') unread!: number;
	@field('user_mentions') userMentions!: number;
	@field('group_mentions') groupMentions!: number;
	@json('tunread', texts) tunread?: readonly string[] | null;
	@json('tunread_user', texts) tunreadUser?: readonly string[] | null;
	@json('tunread_group', texts) tunreadGroup?: readonly string[] | null;
	@date('room_updated_at') roomUpdatedAt!: Date;
	@field('ro') ro!: boolean;
	@date('last_open') lastOpen?: Date | null;
	@field('description') description?: string | null;
	@field('announcement') announcement?: string | null;
	@field('banner_closed') bannerClosed?: boolean | null;
	@field('topic') topic?: string | null;
	@field('blocked') blocked?: boolean | null;
	@field('blocker') blocker?: boolean | null;
	@field('react_when_read_only') reactWhenReadOnly?: boolean | null;
	@field('archived') archived!: boolean;
	@field('join_code_required') joinCodeRequired?: boolean | null;
	@json('muted', texts) muted?: readonly string[] | null;
	@json('unmuted', texts) unmuted?: readonly string[] | null;
	@json('ignored', texts) ignored?: readonly string[] | null;
	@field('broadcast') broadcast?: boolean | null;
	@field('prid') prid?: string | null;
	@field('draft_message') draftMessage?: string | null;
	@date('last_thread_sync') lastThreadSync?: Date | null;
	@date('jitsi_timeout') jitsiTimeout?: Date | null;
	@field('auto_translate') autoTranslate?: boolean | null;
	@field('auto_translate_language') autoTranslateLanguage!: string;
	/**
	 * A copy within the row, not a link to the messages table: a change to the message's own row
	 * doesn't reach it and has to be written here too. Blocks that don't fit their schema become
	 * null by its fallback, so they don't cost the rest of the message.
	 */
	@json('last_message', lastMessage) lastMessage?: LastMessage | null;
	@field('hide_unread_status') hideUnreadStatus?: boolean | null;
	@field('hide_mention_status') hideMentionStatus?: boolean | null;
	/**
	 * Either a list of texts or a single boolean, so a reader has to tell them apart, for example
	 * with `Array.isArray`, before treating it as a list.
	 */
	@json('sys_mes', v.union([texts, v.boolean()])) sysMes?: readonly string[] | boolean | null;
	@json('uids', texts) uids?: readonly string[] | null;
	@json('usernames', texts) usernames?: readonly string[] | null;
	@json('visitor', visitor) visitor?: Visitor | null;
	@field('department_id') departmentId?: string | null;
	@json('served_by', person) servedBy?: Person | null;
	/**
	 * The schema leaves the values unknown, so each one needs a check of its type before use. The
	 * same goes for `federation`.
	 */
	@json('livechat_data', customFields) livechatData?: CustomFields | null;
	@json('tags', texts) tags?: readonly string[] | null;
	@field('e2e_key') E2EKey?: string | null;
	/**
	 * Each entry must have both its key id and its key, but `ts` may be missing, so code that
	 * orders them by time needs an answer for that.
	 */
	@json('old_room_keys', v.array(oldRoomKey)) oldRoomKeys?: readonly OldRoomKey[] | null;
	@field('e2e_suggested_key') E2ESuggestedKey?: string | null;
	@field('encrypted') encrypted?: boolean | null;
	@field('e2e_key_id') e2eKeyId?: string | null;
	@json('users_waiting_for_e2e_keys', v.array(memberWithoutKey)) usersWaitingForE2EKeys?:
		| readonly MemberWithoutKey[]
		| null;
	@field('avatar_etag') avatarETag?: string | null;
	@field('team_id') teamId!: string;
	@field('team_main') teamMain?: boolean | null;
	@field('on_hold') onHold?: boolean | null;
	@field('users_count') usersCount?: number | null;
	@json('source', roomSource) source?: RoomSource | null;
	@field('disable_notifications') disableNotifications?: boolean | null;
	@field('mute_group_mentions') muteGroupMentions?: boolean | null;
	@field('desktop_notifications') desktopNotifications?: string | null;
	@field('audio_notification_value') audioNotificationValue?: string | null;
	@field('mobile_push_notifications') mobilePushNotifications?: string | null;
	@field('email_notifications') emailNotifications?: string | null;
	@field('federated') federated?: boolean | null;
	@json('abac_attributes', v.array(accessAttribute)) abacAttributes?: readonly AccessAttribute[] | null;
	@json('federation', customFields) federation?: CustomFields | null;
	@field('status') status?: string | null;
	@json('inviter', person) inviter?: Person | null;

	/** What the row holds at this moment, for a screen's own state or a navigation parameter. */
	asPlain(): ColumnValues<this> {
		// Unlike the method of this name in `MessageRecord`, this one adds no `id`.
		return columnValues(this);
	}
}

/**
 * Taken from the class itself, so that `RoomFields` follows its columns without a second list.
 * `RoomFields<'name' | 't'>`, for instance, is a read-only object from which either may be absent.
 */
type Columns = ColumnValues<Subscription>;

/** What is known of a room: a row holds it all, a search result, a link or a server's answer only some of it. */
export type RoomFields<Name extends keyof Columns = keyof Columns> = Readonly<Partial<Pick<Columns, Name>>>;
