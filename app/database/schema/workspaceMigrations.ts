import { addColumns, createTable, schemaMigrations, unsafeExecuteSql } from '@nozbe/watermelondb/Schema/migrations';
import {
	MESSAGES_TABLE,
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

/** From the first version on. What a version once added must stay as it was, whatever the schema says today. */
export const workspaceMigrations = schemaMigrations({
	migrations: [
		{
			toVersion: 2,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [number('jitsi_timeout', 'optional')] })]
		},
		{
			toVersion: 3,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [boolean('hide_unread_status', 'optional')] })]
		},
		{
			toVersion: 4,
			steps: [
				addColumns({ table: MESSAGES_TABLE, columns: [text('blocks', 'optional')] }),
				addColumns({ table: SLASH_COMMANDS_TABLE, columns: [text('app_id', 'optional')] })
			]
		},
		{
			toVersion: 5,
			steps: [addColumns({ table: SETTINGS_TABLE, columns: [text('value_as_array', 'optional')] })]
		},
		{
			toVersion: 6,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('sys_mes', 'optional')] })]
		},
		{
			toVersion: 7,
			steps: [
				addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('uids', 'optional'), text('usernames', 'optional')] })
			]
		},
		{
			toVersion: 8,
			steps: [
				addColumns({ table: MESSAGES_TABLE, columns: [text('emoji', 'optional')] }),
				addColumns({ table: THREAD_MESSAGES_TABLE, columns: [text('emoji', 'optional')] }),
				addColumns({ table: THREADS_TABLE, columns: [text('emoji', 'optional')] }),
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [
						boolean('banner_closed', 'optional'),
						text('visitor', 'optional'),
						text('department_id', 'optional'),
						text('served_by', 'optional'),
						text('livechat_data', 'optional'),
						text('tags', 'optional')
					]
				}),
				addColumns({
					table: ROOMS_TABLE,
					columns: [
						text('v', 'optional'),
						text('department_id', 'optional'),
						text('served_by', 'optional'),
						text('livechat_data', 'optional'),
						text('tags', 'optional')
					]
				})
			]
		},
		{
			toVersion: 9,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [number('group_mentions', 'optional')] })]
		},
		{
			toVersion: 10,
			steps: [
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [text('e2e_key', 'optional'), boolean('encrypted', 'optional'), text('e2e_key_id', 'optional')]
				}),
				addColumns({ table: MESSAGES_TABLE, columns: [text('e2e', 'optional')] }),
				addColumns({ table: THREAD_MESSAGES_TABLE, columns: [text('e2e', 'optional')] }),
				addColumns({ table: THREADS_TABLE, columns: [text('e2e', 'optional')] }),
				addColumns({ table: ROOMS_TABLE, columns: [text('e2e_key_id', 'optional')] })
			]
		},
		{
			toVersion: 11,
			steps: [
				addColumns({ table: MESSAGES_TABLE, columns: [boolean('tshow', 'optional')] }),
				createTable({
					name: USERS_TABLE,
					columns: [
						text('_id', 'indexed'),
						text('name', 'optional'),
						text('username', 'indexed'),
						text('avatar_etag', 'optional')
					]
				}),
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [
						text('tunread', 'optional'),
						text('tunread_user', 'optional'),
						text('tunread_group', 'optional'),
						text('avatar_etag', 'optional')
					]
				}),
				addColumns({ table: ROOMS_TABLE, columns: [text('avatar_etag', 'optional')] })
			]
		},
		{
			toVersion: 12,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('ignored', 'optional')] })]
		},
		{
			toVersion: 13,
			steps: [
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [text('team_id', 'indexed'), boolean('team_main', 'optional')]
				})
			]
		},
		{
			toVersion: 14,
			steps: [addColumns({ table: MESSAGES_TABLE, columns: [text('md', 'optional')] })]
		},
		{
			toVersion: 15,
			steps: [addColumns({ table: THREADS_TABLE, columns: [text('draft_message', 'optional')] })]
		},
		{
			toVersion: 16,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('source', 'optional')] })]
		},
		{
			toVersion: 17,
			steps: [
				addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [boolean('on_hold', 'optional')] }),
				addColumns({ table: MESSAGES_TABLE, columns: [text('comment', 'optional')] })
			]
		},
		{
			toVersion: 18,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [boolean('hide_mention_status', 'optional')] })]
		},
		{
			toVersion: 19,
			steps: [addColumns({ table: UPLOADS_TABLE, columns: [text('tmid', 'optional')] })]
		},
		{
			toVersion: 20,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('e2e_suggested_key', 'optional')] })]
		},
		{
			toVersion: 21,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('users_count', 'optional')] })]
		},
		{
			toVersion: 22,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('sanitized_fname', 'optional')] })]
		},
		{
			toVersion: 23,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [text('unmuted', 'optional')] })]
		},
		{
			toVersion: 24,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [boolean('disable_notifications', 'optional')] })]
		},
		{
			toVersion: 25,
			steps: [
				addColumns({ table: MESSAGES_TABLE, columns: [text('content', 'optional')] }),
				addColumns({ table: THREADS_TABLE, columns: [text('content', 'optional')] }),
				addColumns({ table: THREAD_MESSAGES_TABLE, columns: [text('content', 'optional')] })
			]
		},
		{
			toVersion: 26,
			steps: [
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [text('users_waiting_for_e2e_keys', 'optional'), text('old_room_keys', 'optional')]
				})
			]
		},
		{
			toVersion: 27,
			steps: [addColumns({ table: SUBSCRIPTIONS_TABLE, columns: [boolean('federated', 'optional')] })]
		},
		{
			toVersion: 28,
			steps: [
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [
						text('abac_attributes', 'optional'),
						text('federation', 'optional'),
						text('status', 'optional'),
						text('inviter', 'optional')
					]
				})
			]
		},
		{
			toVersion: 29,
			steps: [unsafeExecuteSql("DELETE FROM frequently_used_emojis WHERE id GLOB '*[^ -~]*';")]
		},
		{
			toVersion: 30,
			steps: [unsafeExecuteSql('UPDATE subscriptions SET last_open = NULL;')]
		},
		{
			toVersion: 31,
			steps: [
				addColumns({
					table: SUBSCRIPTIONS_TABLE,
					columns: [
						boolean('mute_group_mentions', 'optional'),
						text('desktop_notifications', 'optional'),
						text('audio_notification_value', 'optional'),
						text('mobile_push_notifications', 'optional'),
						text('email_notifications', 'optional')
					]
				})
			]
		},
		{
			toVersion: 32,
			steps: [
				addColumns({ table: THREADS_TABLE, columns: [text('blocks', 'optional')] }),
				addColumns({ table: THREAD_MESSAGES_TABLE, columns: [text('blocks', 'optional')] })
			]
		}
	]
});
