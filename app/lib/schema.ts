/**
 * The checks at the edge. Whatever comes from outside (answers, stream events, links, what an earlier version has stored)
 * is described by a schema of valibot and checked against it once; inside, its type can be relied on.
 *
 * valibot gives the notation and the types. The walk over the data is our own: it keeps what is right as it stands, leaves
 * out what is wrong, and costs a tenth, which counts where a first sync brings thousands of rooms.
 */
import * as v from 'valibot';
import log from './log';
import { beginningOf, LONGEST_LINE, LONGEST_TITLE } from './text';

/** What passes a schema. Nobody changes a record from outside, as several places may hold it. */
export type Checked<Schema extends v.GenericSchema> = ReadOnly<v.InferOutput<Schema>>;

type ReadOnly<Value> = unknown extends Value
	? Value
	: Value extends Date | string | number | boolean | null | undefined
		? Value
		: { readonly [Name in keyof Value]: ReadOnly<Value[Name]> };

/** REST sends times as texts, the realtime connection as dates. */
export const time = v.custom<Date | string | number>(
	value =>
		(typeof value === 'string' || typeof value === 'number' || value instanceof Date) &&
		!Number.isNaN(new Date(value).getTime())
);

export const texts = v.array(v.string());

/** A text that is drawn in one go, as anybody can choose its length. */
const atMost = (length: number) =>
	v.pipe(
		v.string(),
		v.transform(text => beginningOf(text, length))
	);

/** Such as what people call themselves. */
export const line = atMost(LONGEST_LINE);
/** Such as a room's name, which may list people. */
export const title = atMost(LONGEST_TITLE);

/**
 * The value as its schema describes it, or nothing when it lacks something essential. A wrong optional field is left out,
 * and so is a wrong item of a list. A field that is `exactOptional` may be missing, but a wrong one makes the whole record
 * wrong: that is for fields that limit what the others mean. What was wrong is logged by its name, never with its value, which may be private.
 * @param source What the log calls the value: the server's call, the event, the place in the storage.
 */
export function check<Schema extends v.GenericSchema>(
	schema: Schema,
	value: unknown,
	source: string
): Checked<Schema> | undefined {
	const faults = new Set<string>();
	const checked = read(schema as unknown as Described, value, faults);
	const names = [...faults].join(', ');
	if (checked === WRONG) log(new Error(`${source}: refused${names && ` for ${names}`}`));
	else if (names) log(new Error(`${source}: left out ${names}`));
	return checked === WRONG ? undefined : (checked as Checked<Schema>);
}

/** Its message is for the log. */
export class UnexpectedValue extends Error {}

/** For callers who can't go on without the value. */
export function checkOrThrow<Schema extends v.GenericSchema>(
	schema: Schema,
	value: unknown,
	source: string
): Checked<Schema> {
	const checked = check(schema, value, source);
	if (checked === undefined) throw new UnexpectedValue(`${source}: not what was expected`);
	return checked;
}

const WRONG = Symbol('wrong');

/** The kinds of schema that are walked here, as valibot describes them. It judges all others itself, as a whole. */
type Described =
	| { readonly type: 'string' | 'number' | 'boolean' | 'unknown'; readonly pipe?: unknown }
	| { readonly type: 'optional' | 'exact_optional' | 'nullish' | 'nullable'; readonly wrapped: Described }
	| { readonly type: 'array'; readonly item: Described }
	| { readonly type: 'loose_tuple'; readonly items: readonly Described[] }
	| { readonly type: 'record'; readonly value: Described }
	| { readonly type: 'object' | 'loose_object'; readonly entries: Readonly<Record<string, Described>> }
	| { readonly type: 'lazy'; readonly getter: (value: unknown) => Described }
	| { readonly type: 'custom'; readonly check: (value: unknown) => boolean };

type Fields = Readonly<Record<string, unknown>>;

/** Gives the value itself when all of it is right. */
function read(schema: Described, value: unknown, faults: Set<string>): unknown {
	switch (schema.type) {
		case 'string':
		case 'number':
		case 'boolean':
			if (schema.pipe) return judge(schema, value);
			return typeof value === schema.type ? value : WRONG;
		case 'optional':
		case 'exact_optional':
			// Some senders write null for a field that they could leave out.
			return value === undefined || value === null ? undefined : read(schema.wrapped, value, faults);
		case 'nullish':
		case 'nullable':
			return value === null || (value === undefined && schema.type === 'nullish')
				? value
				: read(schema.wrapped, value, faults);
		case 'array':
			return Array.isArray(value) ? readItems(schema.item, value, faults) : WRONG;
		case 'object':
			return isRecord(value) ? readFields(schema.entries, pick(value, schema.entries), faults) : WRONG;
		case 'loose_object':
			return isRecord(value) ? readFields(schema.entries, value, faults) : WRONG;
		case 'loose_tuple':
			return Array.isArray(value) ? readPlaces(schema.items, value, faults) : WRONG;
		case 'record':
			return isRecord(value) ? readEntries(schema.value, value, faults) : WRONG;
		case 'lazy':
			return readNested(schema.getter(value), value, faults);
		case 'custom':
			return schema.check(value) ? value : WRONG;
		case 'unknown':
			return value;
		default:
			return judge(schema, value);
	}
}

/**
 * How often a kind of value may stand within itself, as quotes do within quotes. Whoever sends more wants to exhaust its
 * readers, and with them all that has come along with it.
 */
const DEEPEST_NESTING = 50;

let nesting = 0;

function readNested(schema: Described, value: unknown, faults: Set<string>): unknown {
	if (nesting === DEEPEST_NESTING) return WRONG;
	nesting++;
	try {
		return read(schema, value, faults);
	} finally {
		nesting--;
	}
}

const isRecord = (value: unknown): value is Fields =>
	typeof value === 'object' && value !== null && !Array.isArray(value);

/** What nobody has asked for stays outside. */
const pick = (record: Fields, entries: object): Fields =>
	Object.fromEntries(Object.entries(record).filter(([name]) => Object.hasOwn(entries, name)));

const mayBeMissing = ({ type }: Described): boolean => type === 'optional' || type === 'nullish';

function judge(schema: Described, value: unknown): unknown {
	const result = v.safeParse(schema as unknown as v.GenericSchema, value);
	return result.success ? result.output : WRONG;
}

function readFields(entries: Readonly<Record<string, Described>>, record: Fields, faults: Set<string>): unknown {
	let copy: Record<string, unknown> | undefined;
	for (const name in entries) {
		const schema = entries[name] as Described;
		const field = record[name];
		const checked = read(schema, field, faults);
		if (checked === field) continue;
		if (checked === WRONG) {
			faults.add(name);
			if (!mayBeMissing(schema)) return WRONG;
		}
		copy ??= { ...record };
		if (checked === WRONG || checked === undefined) delete copy[name];
		else copy[name] = checked;
	}
	return copy ?? record;
}

function readItems(schema: Described, list: readonly unknown[], faults: Set<string>): unknown {
	let copy: unknown[] | undefined;
	for (let index = 0; index < list.length; index++) {
		const checked = read(schema, list[index], faults);
		if (checked !== list[index]) copy ??= list.slice(0, index);
		if (checked === WRONG) faults.add('an item');
		else copy?.push(checked);
	}
	return copy ?? list;
}

/** The arguments of an event. Further ones may follow. */
function readPlaces(schemas: readonly Described[], list: readonly unknown[], faults: Set<string>): unknown {
	const checked = schemas.map((schema, index) => {
		const place = read(schema, list[index], faults);
		return place === WRONG && mayBeMissing(schema) ? undefined : place;
	});
	return checked.includes(WRONG) ? WRONG : [...checked, ...list.slice(schemas.length)];
}

function readEntries(schema: Described, map: Fields, faults: Set<string>): unknown {
	const entries = Object.entries(map);
	const checked = entries.map(([name, value]) => [name, read(schema, value, faults)] as const);
	if (checked.every(([, value], index) => value === entries[index]?.[1])) return map;
	const right = checked.filter(([, value]) => value !== WRONG);
	if (right.length < entries.length) faults.add('an entry');
	return Object.fromEntries(right);
}
