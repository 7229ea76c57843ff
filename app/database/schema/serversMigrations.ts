/*
 * Lists the steps that bring an installed servers database up to the current schema while keeping
 * its rows. The library runs those above the installed version in ascending order, so a database
 * at version 15 gets 16 and then 17. A new database is built from `serversSchema` directly and
 * skips them, which is why both have to end at the same version and the same columns.
 */
import { addColumns, createTable, schemaMigrations } from '@nozbe/watermelondb/Schema/migrations';
import { LOGGED_USERS_TABLE, SERVERS_HISTORY_TABLE, SERVERS_TABLE } from '../tables';
import { boolean, number, text } from './columns';

/**
 * Versions must follow one another without a gap, so 6 has an entry although it changes nothing.
 * Columns added to existing tables are optional, and rows already there hold null in them. The
 * table created at 9 leaves out `icon_url`, because 17 adds it: with the column in both places, a
 * database coming from version 8 would get it twice and the migration would fail.
 */
export const serversMigrations = schemaMigrations({
	migrations: [
		{
			toVersion: 3,
			steps: [addColumns({ table: LOGGED_USERS_TABLE, columns: [text('statusText', 'optional')] })]
		},
		{
			toVersion: 4,
			steps: [
				addColumns({
					table: SERVERS_TABLE,
					columns: [
						number('last_local_authenticated_session', 'optional'),
						boolean('auto_lock', 'optional'),
						number('auto_lock_time', 'optional'),
						boolean('biometry', 'optional')
					]
				})
			]
		},
		{
			toVersion: 5,
			steps: [addColumns({ table: SERVERS_TABLE, columns: [text('unique_id', 'optional')] })]
		},
		{
			toVersion: 6,
			steps: []
		},
		{
			toVersion: 7,
			steps: [addColumns({ table: LOGGED_USERS_TABLE, columns: [boolean('login_email_password', 'optional')] })]
		},
		{
			toVersion: 8,
			steps: [addColumns({ table: SERVERS_TABLE, columns: [boolean('e2e_enable', 'optional')] })]
		},
		{
			toVersion: 9,
			steps: [
				createTable({
					name: SERVERS_HISTORY_TABLE,
					columns: [text('url', 'indexed'), text('username', 'optional'), number('updated_at')]
				})
			]
		},
		{
			toVersion: 10,
			steps: [
				addColumns({
					table: LOGGED_USERS_TABLE,
					columns: [boolean('show_message_in_main_thread', 'optional'), text('avatar_etag', 'optional')]
				})
			]
		},
		{
			toVersion: 11,
			steps: [addColumns({ table: LOGGED_USERS_TABLE, columns: [boolean('is_from_webview', 'optional')] })]
		},
		{
			toVersion: 12,
			steps: [
				addColumns({
					table: LOGGED_USERS_TABLE,
					columns: [boolean('enable_message_parser_early_adoption', 'optional')]
				})
			]
		},
		{
			toVersion: 13,
			steps: [
				addColumns({ table: LOGGED_USERS_TABLE, columns: [text('nickname', 'optional'), text('bio', 'optional')] })
			]
		},
		{
			toVersion: 14,
			steps: [
				addColumns({
					table: SERVERS_TABLE,
					columns: [text('supported_versions', 'optional'), number('supported_versions_warning_at', 'optional')]
				})
			]
		},
		{
			toVersion: 15,
			steps: [addColumns({ table: SERVERS_TABLE, columns: [number('supported_versions_updated_at', 'optional')] })]
		},
		{
			toVersion: 16,
			steps: [addColumns({ table: LOGGED_USERS_TABLE, columns: [text('require_password_change', 'optional')] })]
		},
		{
			toVersion: 17,
			steps: [addColumns({ table: SERVERS_HISTORY_TABLE, columns: [text('icon_url', 'optional')] })]
		}
	]
});
