import { appSchema, tableSchema } from '@nozbe/watermelondb';
import {
	CUSTOM_EMOJIS_TABLE,
	FREQUENTLY_USED_EMOJIS_TABLE,
	MESSAGES_TABLE,
	PERMISSIONS_TABLE,
	ROLES_TABLE,
	ROOMS_TABLE,
	SETTINGS_TABLE,
	SLASH_COMMANDS_TABLE,
	SUBSCRIPTIONS_TABLE,
	THREAD_MESSAGES_TABLE,
	THREADS_TABLE,
	UPLOADS_TABLE,
	USERS_TABLE
} from '../tables';
import { boolean, number, text } from './columns';

/** What a message holds wherever it is kept. */
const messageColumns = [
	text('msg', 'optional'),
	text('t', 'optional'),
	text('rid', 'indexed'),
	number('_updated_at'),
	number('ts'),
	text('u'),
	boolean('groupable', 'optional'),
	text('avatar', 'optional'),
	text('emoji', 'optional'),
	text('attachments', 'optional'),
	text('urls', 'optional'),
	number('status', 'optional'),
	boolean('pinned', 'optional'),
	boolean('starred', 'optional'),
	text('edited_by', 'optional'),
	text('reactions', 'optional'),
	text('role', 'optional'),
	text('drid', 'optional'),
	number('dcount', 'optional'),
	number('dlm', 'optional'),
	number('tcount', 'optional'),
	number('tlm', 'optional'),
	text('replies', 'optional'),
	text('mentions', 'optional'),
	text('channels', 'optional'),
	boolean('unread', 'optional'),
	boolean('auto_translate', 'optional'),
	text('translations', 'optional'),
	text('e2e', 'optional'),
	text('content', 'optional'),
	text('blocks', 'optional')
];

/** One workspace as its signed-in user sees it. A changed table needs a new version and a migration to it. */
export const workspaceSchema = appSchema({
	version: 32,
	tables: [
		tableSchema({
			name: SUBSCRIPTIONS_TABLE,
			columns: [
				text('_id'),
				boolean('f'),
				text('t', 'indexed'),
				number('ts'),
				number('ls'),
				text('name', 'indexed'),
				text('fname'),
				text('sanitized_fname', 'optional'),
				text('rid', 'indexed'),
				boolean('open'),
				boolean('alert'),
				text('roles', 'optional'),
				number('unread'),
				number('user_mentions'),
				number('group_mentions'),
				text('tunread', 'optional'),
				text('tunread_user', 'optional'),
				text('tunread_group', 'optional'),
				number('room_updated_at'),
				boolean('ro'),
				number('last_open', 'optional'),
				text('last_message', 'optional'),
				text('description', 'optional'),
				text('announcement', 'optional'),
				boolean('banner_closed', 'optional'),
				text('topic', 'optional'),
				boolean('blocked', 'optional'),
				boolean('blocker', 'optional'),
				boolean('react_when_read_only', 'optional'),
				boolean('archived'),
				boolean('join_code_required', 'optional'),
				text('muted', 'optional'),
				text('ignored', 'optional'),
				boolean('broadcast', 'optional'),
				text('prid', 'optional'),
				text('draft_message', 'optional'),
				number('last_thread_sync', 'optional'),
				number('jitsi_timeout', 'optional'),
				boolean('auto_translate', 'optional'),
				text('auto_translate_language'),
				boolean('hide_unread_status', 'optional'),
				text('sys_mes', 'optional'),
				text('uids', 'optional'),
				text('usernames', 'optional'),
				text('visitor', 'optional'),
				text('department_id', 'optional'),
				text('served_by', 'optional'),
				text('livechat_data', 'optional'),
				text('tags', 'optional'),
				text('e2e_key', 'optional'),
				text('old_room_keys', 'optional'),
				text('e2e_suggested_key', 'optional'),
				boolean('encrypted', 'optional'),
				text('e2e_key_id', 'optional'),
				text('users_waiting_for_e2e_keys', 'optional'),
				text('avatar_etag', 'optional'),
				text('team_id', 'indexed'),
				boolean('team_main', 'optional'),
				boolean('on_hold', 'optional'),
				text('source', 'optional'),
				boolean('hide_mention_status', 'optional'),
				number('users_count', 'optional'),
				text('unmuted', 'optional'),
				boolean('disable_notifications', 'optional'),
				boolean('federated', 'optional'),
				text('abac_attributes', 'optional'),
				text('federation', 'optional'),
				text('status', 'optional'),
				text('inviter', 'optional'),
				boolean('mute_group_mentions', 'optional'),
				text('desktop_notifications', 'optional'),
				text('audio_notification_value', 'optional'),
				text('mobile_push_notifications', 'optional'),
				text('email_notifications', 'optional')
			]
		}),
		tableSchema({
			name: ROOMS_TABLE,
			columns: [
				text('custom_fields'),
				boolean('broadcast'),
				boolean('encrypted'),
				boolean('ro'),
				text('v', 'optional'),
				text('department_id', 'optional'),
				text('served_by', 'optional'),
				text('livechat_data', 'optional'),
				text('tags', 'optional'),
				text('e2e_key_id', 'optional'),
				text('avatar_etag', 'optional')
			]
		}),
		tableSchema({
			name: MESSAGES_TABLE,
			columns: [
				...messageColumns,
				text('alias'),
				text('parse_urls'),
				text('tmid', 'optional'),
				text('tmsg', 'optional'),
				boolean('tshow', 'optional'),
				text('md', 'optional'),
				text('comment', 'optional')
			]
		}),
		tableSchema({
			name: THREADS_TABLE,
			columns: [
				...messageColumns,
				text('alias', 'optional'),
				text('parse_urls', 'optional'),
				text('tmid', 'optional'),
				text('draft_message', 'optional')
			]
		}),
		tableSchema({
			name: THREAD_MESSAGES_TABLE,
			columns: [
				...messageColumns,
				text('subscription_id', 'indexed'),
				text('alias', 'optional'),
				text('parse_urls', 'optional')
			]
		}),
		tableSchema({
			name: CUSTOM_EMOJIS_TABLE,
			columns: [text('name', 'optional'), text('aliases', 'optional'), text('extension'), number('_updated_at')]
		}),
		tableSchema({
			name: FREQUENTLY_USED_EMOJIS_TABLE,
			columns: [text('content', 'optional'), text('extension', 'optional'), boolean('is_custom'), number('count')]
		}),
		tableSchema({
			name: UPLOADS_TABLE,
			columns: [
				text('path', 'optional'),
				text('rid', 'indexed'),
				text('name', 'optional'),
				text('tmid', 'optional'),
				text('description', 'optional'),
				number('size'),
				text('type', 'optional'),
				text('store', 'optional'),
				number('progress'),
				boolean('error')
			]
		}),
		tableSchema({
			name: SETTINGS_TABLE,
			columns: [
				text('value_as_string', 'optional'),
				boolean('value_as_boolean', 'optional'),
				number('value_as_number', 'optional'),
				text('value_as_array', 'optional'),
				number('_updated_at', 'optional')
			]
		}),
		tableSchema({
			name: ROLES_TABLE,
			columns: [text('description', 'optional')]
		}),
		tableSchema({
			name: PERMISSIONS_TABLE,
			columns: [text('roles'), number('_updated_at', 'optional')]
		}),
		tableSchema({
			name: SLASH_COMMANDS_TABLE,
			columns: [
				text('params', 'optional'),
				text('description', 'optional'),
				boolean('client_only', 'optional'),
				boolean('provides_preview', 'optional'),
				text('app_id', 'optional')
			]
		}),
		tableSchema({
			name: USERS_TABLE,
			columns: [
				text('_id', 'indexed'),
				text('name', 'optional'),
				text('username', 'indexed'),
				text('avatar_etag', 'optional')
			]
		})
	]
});
