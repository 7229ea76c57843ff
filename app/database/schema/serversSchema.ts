import { appSchema, tableSchema } from '@nozbe/watermelondb';
import { LOGGED_USERS_TABLE, SERVERS_HISTORY_TABLE, SERVERS_TABLE } from '../tables';
import { boolean, number, text } from './columns';

/** The known workspaces, their signed-in users and the addresses used before. */
export const serversSchema = appSchema({
	version: 17,
	tables: [
		tableSchema({
			name: LOGGED_USERS_TABLE,
			columns: [
				text('token', 'optional'),
				text('username', 'optional'),
				text('name', 'optional'),
				text('language', 'optional'),
				text('status', 'optional'),
				text('statusText', 'optional'),
				text('roles', 'optional'),
				boolean('login_email_password', 'optional'),
				boolean('show_message_in_main_thread', 'optional'),
				text('avatar_etag', 'optional'),
				boolean('is_from_webview', 'optional'),
				boolean('enable_message_parser_early_adoption', 'optional'),
				text('nickname', 'optional'),
				text('bio', 'optional'),
				boolean('require_password_change', 'optional')
			]
		}),
		tableSchema({
			name: SERVERS_TABLE,
			columns: [
				text('name', 'optional'),
				text('icon_url', 'optional'),
				boolean('use_real_name', 'optional'),
				text('file_upload_media_type_white_list', 'optional'),
				number('file_upload_max_file_size', 'optional'),
				number('rooms_updated_at', 'optional'),
				text('version', 'optional'),
				number('last_local_authenticated_session', 'optional'),
				boolean('auto_lock', 'optional'),
				number('auto_lock_time', 'optional'),
				boolean('biometry', 'optional'),
				text('unique_id', 'optional'),
				boolean('e2e_enable', 'optional'),
				text('supported_versions', 'optional'),
				number('supported_versions_warning_at', 'optional'),
				number('supported_versions_updated_at', 'optional')
			]
		}),
		tableSchema({
			name: SERVERS_HISTORY_TABLE,
			columns: [
				text('url', 'indexed'),
				text('username', 'optional'),
				number('updated_at'),
				text('icon_url', 'optional')
			]
		})
	]
});
