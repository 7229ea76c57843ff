import { type AppSchema, appSchema, type SchemaMigrations, tableSchema } from '@nozbe/watermelondb';
import { serversMigrations } from './serversMigrations';
import { serversSchema } from './serversSchema';
import { workspaceMigrations } from './workspaceMigrations';
import { workspaceSchema } from './workspaceSchema';

it.each([
	['workspace', workspaceSchema, workspaceMigrations, 1, 30],
	['servers', serversSchema, serversMigrations, 2, 17]
])('adds each column of the %s schema once', (_name, schema, migrations, oldest, newest) => {
	expect([migrations.minVersion, migrations.maxVersion, schema.version]).toEqual([oldest, newest, newest]);
	const added = columnsAddedBy(migrations);
	expect(new Set(added).size).toBe(added.length);
	expect(columnsOf(schema)).toEqual(expect.arrayContaining(added));
});

function columnsOf(schema: AppSchema): string[] {
	return Object.values(schema.tables).flatMap(table => table.columnArray.map(column => `${table.name}.${column.name}`));
}

function columnsAddedBy(migrations: SchemaMigrations): string[] {
	return migrations.sortedMigrations
		.flatMap(migration => migration.steps)
		.flatMap(step => {
			if (step.type === 'add_columns') return step.columns.map(column => `${step.table}.${column.name}`);
			if (step.type === 'create_table')
				return columnsOf(
					appSchema({ version: 1, tables: [tableSchema({ name: step.schema.name, columns: step.schema.columnArray })] })
				);
			return [];
		});
}
