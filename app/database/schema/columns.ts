import type { ColumnSchema, ColumnType } from '@nozbe/watermelondb';

type Mark = 'optional' | 'indexed';

function column(type: ColumnType) {
	return (name: string, ...marks: Mark[]): ColumnSchema => ({
		name,
		type,
		isOptional: marks.includes('optional'),
		isIndexed: marks.includes('indexed')
	});
}

/** A text, or the JSON text of a list or record. */
export const text = column('string');

/** A number; times are milliseconds since the epoch. */
export const number = column('number');

export const boolean = column('boolean');
