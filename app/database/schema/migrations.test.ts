/*
 * Replays the history of both databases by name: the columns of the oldest version plus those its
 * migrations add must equal the columns of today's schema. Both sides become flat lists of
 * `table.column`, so a column put in a schema without a migration, or the other way round, shows
 * up as a difference.
 */
import type { AppSchema, SchemaMigrations } from '@nozbe/watermelondb';
import { serversMigrations } from './serversMigrations';
import { serversSchema } from './serversSchema';
import { workspaceMigrations } from './workspaceMigrations';
import { workspaceSchema } from './workspaceSchema';

/**
 * Shared by the three message tables. The lists are split at single spaces, hence the space that
 * ends the first half.
 */
const message =
	'msg t rid _updated_at ts u groupable avatar attachments urls status pinned starred edited_by reactions role drid ' +
	'dcount dlm tcount tlm replies mentions channels unread auto_translate translations';

/** What the oldest installed apps have. It never changes: whatever else a schema holds has to come to them by a migration. */
const firstWorkspace = {
	subscriptions:
		'_id f t ts ls name fname rid open alert roles unread user_mentions room_updated_at ro last_open last_message ' +
		'description announcement topic blocked blocker react_when_read_only archived join_code_required muted broadcast ' +
		'prid draft_message last_thread_sync auto_translate auto_translate_language',
	rooms: 'custom_fields broadcast encrypted ro',
	messages: `${message} alias parse_urls tmid tmsg`,
	threads: `${message} alias parse_urls tmid`,
	thread_messages: `${message} subscription_id alias parse_urls`,
	custom_emojis: 'name aliases extension _updated_at',
	frequently_used_emojis: 'content extension is_custom count',
	uploads: 'path rid name description size type store progress error',
	settings: 'value_as_string value_as_boolean value_as_number _updated_at',
	roles: 'description',
	permissions: 'roles _updated_at',
	slash_commands: 'params description client_only provides_preview'
};

/**
 * `servers_history` is absent because the migration to version 9 creates it.
 */
const firstServers = {
	users: 'token username name language status roles',
	servers:
		'name icon_url use_real_name file_upload_media_type_white_list file_upload_max_file_size rooms_updated_at version'
};

it.each<[string, AppSchema, SchemaMigrations, first: Record<string, string>, oldest: number]>([
	['workspace', workspaceSchema, workspaceMigrations, firstWorkspace, 1],
	['servers', serversSchema, serversMigrations, firstServers, 2]
])(
	'the first version of the %s database and its migrations make up the schema',
	(_name, schema, migrations, first, oldest) => {
		// The library takes `minVersion` as one below the first `toVersion`: the servers
		// migrations start at 3, which gives 2, and end at 17, the schema's version.
		expect([migrations.minVersion, migrations.maxVersion]).toEqual([oldest, schema.version]);
		const columns = Object.values(schema.tables).flatMap(table => named(table.name, Object.keys(table.columns)));
		const installed = Object.entries(first).flatMap(([table, names]) => named(table, names.split(' ')));
		// Sorting makes the order of columns irrelevant, while a name added twice still fails,
		// since duplicates are kept.
		expect([...installed, ...addedBy(migrations)].sort()).toEqual(columns.sort());
	}
);

const named = (table: string, columns: readonly string[]) => columns.map(column => `${table}.${column}`);

/**
 * Steps that run plain SQL, as in workspace versions 29 and 30, add no names.
 */
const addedBy = (migrations: SchemaMigrations): string[] =>
	migrations.sortedMigrations
		.flatMap(({ steps }) => steps)
		.flatMap(step => {
			if (step.type === 'add_columns')
				return named(
					step.table,
					step.columns.map(({ name }) => name)
				);
			// A created table counts with the columns it had then: version 9 gives `url`,
			// `username` and `updated_at`, and `icon_url` follows from version 17.
			return step.type === 'create_table' ? named(step.schema.name, Object.keys(step.schema.columns)) : [];
		});
