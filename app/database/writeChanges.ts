import type { Collection, Database, Model } from '@nozbe/watermelondb';
import type { RawRecord } from '@nozbe/watermelondb/RawRecord';

/** Names all changes at once and waits for nothing. */
export type Preparation<Result = void> = (changes: RowChanges) => Result;

/**
 * Changes rows in one write. All look-ups come first, inside the write: another one may just have created some of the
 * rows. Then either all changes are stored or none, and a row whose change failed can be changed again.
 */
export function writeChanges<Result>(
	database: Pick<Database, 'write'>,
	lookUp: () => Promise<Preparation<Result>>
): Promise<Result> {
	return database.write(async () => {
		const prepare = await lookUp();
		const changes = new RowChanges();
		try {
			const result = prepare(changes);
			await changes.write();
			return result;
		} catch (error) {
			changes.undo();
			throw error;
		}
	});
}

export class RowChanges {
	private readonly rows: Model[] = [];
	/** What the rows held before, for when the write fails. */
	private readonly before = new Map<Model, RawRecord>();
	private isClosed = false;

	get size(): number {
		return this.rows.length;
	}

	/** A new row with an id of our choice. */
	create<Row extends Model>(table: Collection<Row>, id: string, fill: (row: Row) => void): Row {
		this.ensureOpen();
		const RowClass = table.modelClass as unknown as RowConstructor<Row>;
		const created = new RowClass(table, { ...emptyRow(table), id });
		created._preparedState = 'create';
		created._isEditing = true;
		fill(created);
		created._isEditing = false;
		this.rows.push(created);
		return created;
	}

	/**
	 * A row that holds all of it already isn't written. Much of what a workspace sends is known, and every update is
	 * written to the disk and has the screens look again.
	 */
	update<Row extends Model>(row: Row, fill: (row: Row) => void): void {
		const before = this.remember(row);
		const known: Readonly<Record<string, unknown>> = before;
		row.prepareUpdate(fill);
		if (Object.entries(row._raw).some(([column, value]) => value !== known[column])) {
			this.rows.push(row);
			return;
		}
		// The same texts anew would take their room a second time, beside those in the database.
		row._raw = before;
		row._preparedState = null;
		this.before.delete(row);
	}

	delete(row: Model): void {
		this.remember(row);
		this.rows.push(row.prepareDestroyPermanently());
	}

	async write(): Promise<void> {
		// What is prepared later would never be written, and its row could never be changed again.
		this.isClosed = true;
		await this.rows[0]?.database.batch(this.rows);
	}

	undo(): void {
		for (const [row, before] of this.before) {
			Object.assign(row._raw, before);
			row._isEditing = false;
			row._preparedState = null;
		}
	}

	private remember(row: Model): RawRecord {
		this.ensureOpen();
		if (row._preparedState) throw new Error(`${row.table}#${row.id} is changed twice in one write`);
		const before = { ...row._raw };
		this.before.set(row, before);
		return before;
	}

	private ensureOpen(): void {
		if (this.isClosed) throw new Error('A change came after its write');
	}
}

/** The library's types give the class of a table's rows as if it were one of them. */
type RowConstructor<Row extends Model> = new (table: Collection<Row>, values: RawRecord) => Row;

const emptyRows = new WeakMap<object, RawRecord>();

/**
 * What every new row of a table starts with. The library puts it together column by column for each row, which is slow, and
 * such an object takes five times the memory. One that was parsed as a whole is compact, and so are its copies.
 */
function emptyRow<Row extends Model>(table: Collection<Row>): RawRecord {
	const known = emptyRows.get(table);
	if (known) return known;
	const parsed: RawRecord = JSON.parse(JSON.stringify(table.prepareCreate(() => {})._raw));
	emptyRows.set(table, parsed);
	return parsed;
}
