/**
 * WatermelonDB's native module as Android has it (WMDatabaseBridge.java and WMDatabaseDriver.java), on SQLite as WebAssembly.
 * Files are kept as long as the test file runs, so that the app can start a second time.
 */
const { NativeModules } = require('react-native');

/** Of systems before Android 12. */
const MOST_VARIABLES = 999;

/** Of the window in which the system hands over rows. */
const MOST_BYTES = 2 * 1024 * 1024;

const files = new Map();
global.__databases = files;

class Driver {
	/** The ids of the rows that the app knows, in lists by the name that it gives as the table's. */
	lists = new Map();

	constructor(name, files) {
		if (name.includes('/')) throw new Error(`File ${name}.db contains a path separator`);
		if (!files.has(name)) files.set(name, new global.__node.SQLite());
		this.db = files.get(name);
	}

	get version() {
		return this.all('pragma user_version')[0].user_version;
	}

	bound(args) {
		if (args.length > MOST_VARIABLES) throw new Error(`too many SQL variables: ${args.length}`);
		return args.map(arg => {
			if (arg !== null && !['string', 'boolean', 'number'].includes(typeof arg))
				throw new Error(`Bad query arg type: ${typeof arg}`);
			return typeof arg === 'boolean' ? Number(arg) : arg;
		});
	}

	run(sql, args = []) {
		this.db.run(sql, this.bound(args));
	}

	all(sql, args = []) {
		const statement = this.db.prepare(sql, this.bound(args));
		const rows = [];
		while (statement.step()) rows.push(statement.getAsObject());
		statement.free();
		return rows;
	}

	/** All of it or nothing. */
	transaction(work) {
		this.db.exec('begin');
		try {
			work();
			this.db.exec('commit');
		} catch (error) {
			this.db.exec('rollback');
			throw error;
		}
	}

	*rows(sql, args) {
		for (const row of this.all(sql, args)) {
			const size = Object.values(row).reduce((sum, value) => sum + Buffer.byteLength(String(value)), 0);
			if (size > MOST_BYTES) throw new Error('Row too big to fit into CursorWindow');
			yield row;
		}
	}

	/** Statements are parted at each ";", whatever stands around it. */
	execute(statements, version) {
		this.transaction(() => {
			for (const statement of statements.split(';')) if (statement.trim()) this.db.exec(statement);
			this.db.exec(`pragma user_version = ${version}`);
		});
	}

	reset(schema, version) {
		const tables = this.all("select name from sqlite_master where type='table'");
		for (const { name } of tables) this.db.exec(`drop table if exists \`${name}\``);
		this.lists.clear();
		this.execute(schema, version);
	}

	listed(name) {
		if (!this.lists.has(name)) this.lists.set(name, new Set());
		return this.lists.get(name);
	}

	record(name, row) {
		const list = this.listed(name);
		global.__device.compared += list.size;
		if (list.has(row.id)) return row.id;
		list.add(row.id);
		return row;
	}

	batch(operations) {
		this.transaction(() => {
			for (const [, , sql, batches] of operations) for (const args of batches) this.run(sql, args);
		});
		for (const [behavior, table, , batches] of operations) {
			for (const [id] of batches) {
				if (behavior === 1) this.listed(table).add(id);
				if (behavior === -1) this.listed(table).delete(id);
			}
		}
	}
}

/** Every start of the app has a native module of its own, which knows nothing of the one before. */
function newBridge() {
	const ownFiles = global.__separate ? new Map() : files;
	/** By the adapter's tag. What is asked before the tables are there waits for them. */
	const drivers = new Map();
	const ready = new Map();

	function connect(tag, driver) {
		drivers.set(tag, driver);
		for (const go of ready.get(tag) ?? []) go();
		ready.delete(tag);
	}

	const withDriver =
		work =>
		async (tag, ...args) => {
			if (!drivers.has(tag)) {
				if (!ready.has(tag)) throw new Error(`No driver with tag ${tag} available`);
				await new Promise(resolve => ready.get(tag).push(resolve));
			}
			return work(drivers.get(tag), ...args);
		};

	return {
		async initialize(tag, name, version) {
			const driver = new Driver(name, ownFiles);
			if (driver.version === version) {
				connect(tag, driver);
				return { code: 'ok' };
			}
			ready.set(tag, []);
			const needsMigration = driver.version > 0 && driver.version < version;
			return needsMigration
				? { code: 'migrations_needed', databaseVersion: driver.version }
				: { code: 'schema_needed' };
		},
		async setUpWithSchema(tag, name, schema, version) {
			const driver = new Driver(name, ownFiles);
			driver.reset(schema, version);
			connect(tag, driver);
			return true;
		},
		async setUpWithMigrations(tag, name, migrations, _from, to) {
			const driver = new Driver(name, ownFiles);
			driver.execute(migrations, to);
			connect(tag, driver);
			return true;
		},
		find: withDriver((driver, table, id) => {
			const [row] = driver.rows(`select * from \`${table}\` where id == ? limit 1`, [id]);
			return row ? driver.record(table, row) : null;
		}),
		query: withDriver((driver, table, sql, args) =>
			Array.from(driver.rows(sql, args), row => driver.record(table, row))
		),
		queryIds: withDriver((driver, sql, args) => Array.from(driver.rows(sql, args), ({ id }) => id)),
		unsafeQueryRaw: withDriver((driver, sql, args) => [...driver.rows(sql, args)]),
		count: withDriver((driver, sql, args) => [...driver.rows(sql, args)][0]?.count ?? 0),
		batch: withDriver((driver, operations) => {
			driver.batch(operations);
			return true;
		}),
		unsafeResetDatabase: withDriver((driver, schema, version) => {
			driver.reset(schema, version);
			return null;
		}),
		getLocal: withDriver(
			(driver, key) => [...driver.rows('select value from local_storage where key = ?', [key])][0]?.value ?? null
		),
		getRandomBytes: count => [...global.__node.crypto.getRandomValues(new Uint8Array(count))]
	};
}

Object.defineProperty(NativeModules, 'WMDatabaseBridge', { get: newBridge });
