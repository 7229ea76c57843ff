import type { AppSchema } from '@nozbe/watermelondb';
import type { SqliteDispatcher, SqliteDispatcherMethod } from '@nozbe/watermelondb/adapters/sqlite/type';
import type { Result, ResultCallback } from '@nozbe/watermelondb/utils/fp/Result';

type Row = Record<string, unknown>;
type Call = Parameters<SqliteDispatcher['call']>;
/** What becomes of the rows on the list of known ones, their table, the statement, and its values for each row. */
type Operation = [listed: -1 | 0 | 1, table: string, sql: string, values: unknown[][]];

/** In characters, of up to four bytes each: a row with this much of all its texts fits, and so does one long piece. */
const TEXT_START = 10_000;
const TEXT_PIECE = 250_000;

/** So begin the library's queries. */
const ALL_COLUMNS = /^(select (?:distinct )?)("\w+")\.\*/;

/**
 * Asks the database's native side over the bridge, and makes up for two of its limits there: it gets slower with each
 * row that the app has read (see `KnownRows`), and a row of more than 2 MB fails the whole query.
 */
export class BridgedRows implements SqliteDispatcher {
	readonly #native: SqliteDispatcher;
	readonly #schema: AppSchema;
	readonly #known = new Map<string, KnownRows>();
	#readingInPieces = 0;
	/** Waits while rows are read in pieces: whoever observes them would miss a change in between. */
	readonly #waiting: Call[] = [];

	constructor(native: SqliteDispatcher, schema: AppSchema) {
		this.#native = native;
		this.#schema = schema;
	}

	call(...call: Call): void {
		const [method, args, callback] = call;
		if (this.#readingInPieces) this.#waiting.push(call);
		else if (method === 'query') this.#query(args[0], args[1], args[2], callback);
		else if (method === 'find') this.#find(args[0], args[1], callback);
		else if (method === 'queryIds') this.#native.call(method, [justIds(args[0]), args[1]], callback);
		else if (method === 'batch') this.#native.call(method, [args[0].map(this.#onOwnList)], callback);
		else this.#native.call(method, args, callback);
	}

	#query(table: string, sql: string, values: unknown[], callback: ResultCallback<(Row | string)[]>): void {
		const known = this.#knownOf(table);
		const { list } = known;
		this.#native.call('query', [list, sql, values], result => {
			if ('error' in result) {
				known.giveUp(list);
				this.#readInPieces(table, sql, values, result).then(callback);
			} else if (known.isGivenUp(list)) {
				this.call('query', [table, sql, values], callback);
			} else {
				known.addAnswer(result.value);
				callback(result);
			}
		});
	}

	/** The native side's own way would put the row on a list that is never left. */
	#find(table: string, id: string, callback: ResultCallback<Row | null>): void {
		const sql = `select "${table}".* from "${table}" where "id" == ?`;
		const takeFirst = (result: Result<Row[]>) =>
			callback('value' in result ? { value: result.value[0] ?? null } : result);
		this.#native.call('unsafeQueryRaw', [sql, [id]], result => {
			if ('value' in result) takeFirst(result);
			else this.#readInPieces(table, sql, [id], result).then(takeFirst);
		});
	}

	#onOwnList = ([listed, table, sql, values]: Operation): Operation => {
		if (!listed) return [listed, table, sql, values];
		const known = this.#knownOf(table);
		const { list } = known;
		if (listed === 1) known.add(values.length);
		return [listed, list, sql, values];
	};

	#knownOf(table: string): KnownRows {
		const known = this.#known.get(table) ?? new KnownRows(table);
		this.#known.set(table, known);
		return known;
	}

	/** Gives the first failure when it had another reason than the size of a row. */
	async #readInPieces(
		table: string,
		sql: string,
		values: unknown[],
		failure: { error: Error }
	): Promise<Result<Row[]>> {
		this.#readingInPieces++;
		try {
			const columns = this.#schema.tables[table]?.columnArray ?? [];
			const texts = columns.filter(({ type }) => type === 'string').map(({ name }) => name);
			const others = columns.filter(({ type }) => type !== 'string').map(({ name }) => name);
			const selected = [
				...['id', '_status', '_changed', ...others].map(name => `"${table}"."${name}"`),
				...texts.map(name => `substr("${table}"."${name}", 1, ${TEXT_START}) as "${name}"`)
			];
			const rows: Row[] = await this.#ask('unsafeQueryRaw', sql.replace(ALL_COLUMNS, `$1${selected}`), values);
			for (const row of rows) {
				for (const name of texts) row[name] = await this.#complete(row[name], table, name, row.id);
			}
			return { value: rows };
		} catch {
			return failure;
		} finally {
			this.#readingInPieces--;
			if (!this.#readingInPieces) for (const call of this.#waiting.splice(0)) this.call(...call);
		}
	}

	async #complete(start: unknown, table: string, column: string, id: unknown): Promise<unknown> {
		if (typeof start !== 'string' || start.length < TEXT_START) return start;
		const pieces = [start];
		for (let from = TEXT_START + 1; pieces.at(-1); from += TEXT_PIECE) {
			const sql = `select substr("${column}", ${from}, ${TEXT_PIECE}) as "piece" from "${table}" where "id" == ?`;
			const [row] = await this.#ask('unsafeQueryRaw', sql, [id]);
			pieces.push(String(row?.piece ?? ''));
		}
		return pieces.join('');
	}

	#ask(method: SqliteDispatcherMethod, sql: string, values: unknown[]): Promise<Row[]> {
		return new Promise((resolve, reject) => {
			this.#native.call(method, [sql, values], result =>
				'value' in result ? resolve(result.value) : reject(result.error)
			);
		});
	}
}

const justIds = (sql: string): string => sql.replace(ALL_COLUMNS, '$1$2."id"');

const SHORT_LIST = 1000;

/**
 * The native side lists the rows of a table that the app knows, and sends only their ids from then on. It searches the
 * whole list for each row that it finds. But it finds the list by the name that we give: with a new name it starts an
 * empty one, sends a few rows again, which does no harm, and is quick.
 */
class KnownRows {
	readonly #table: string;
	#lists = 1;
	#length = 0;
	#longestAnswer = 0;
	readonly #givenUp = new Set<string>();

	constructor(table: string) {
		this.#table = table;
	}

	get list(): string {
		return `${this.#table} ${this.#lists}`;
	}

	/** After a query that failed: the rows before the failing one are on the list, though none has arrived. */
	giveUp(list: string): void {
		this.#givenUp.add(list);
		if (list === this.list) this.#startList();
	}

	isGivenUp(list: string): boolean {
		return this.#givenUp.has(list);
	}

	/** What came as an id is on the list already. */
	addAnswer(rows: readonly unknown[]): void {
		this.#longestAnswer = Math.max(this.#longestAnswer, rows.length);
		this.add(rows.filter(row => typeof row !== 'string').length);
	}

	add(rows: number): void {
		this.#length += rows;
		// A list with room for no more than the longest answer would have all of it sent each time.
		if (this.#length > Math.max(SHORT_LIST, 2 * this.#longestAnswer)) this.#startList();
	}

	#startList(): void {
		this.#lists++;
		this.#length = 0;
	}
}
