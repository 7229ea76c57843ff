/**
 * Reads what a caller gave: a JSON body, a query or a method's argument. A field that is missing or of the
 * wrong type ends the call, so that a fault of the client shows here and not three screens later.
 */
import { invalidParameter } from './refusal';

export type Given = Readonly<Record<string, unknown>>;

export function isRecord(value: unknown): value is Record<string, unknown> {
	return typeof value === 'object' && value !== null && !Array.isArray(value);
}

/** The argument of a server method that takes one record. */
export function recordOf(value: unknown): Given {
	if (!isRecord(value)) throw invalidParameter('the parameter must be an object');
	return value;
}

export function text(given: Given, name: string): string {
	const value = optionalText(given, name);
	if (!value) throw invalidParameter(`must have required property '${name}'`);
	return value;
}

export function optionalText(given: Given, name: string): string | undefined {
	const value = given[name];
	if (value === undefined || value === null) return undefined;
	if (typeof value !== 'string') throw invalidParameter(`'${name}' must be a string`);
	return value;
}

/** A query carries numbers and flags as text, a body as they are. */
export function optionalNumber(given: Given, name: string): number | undefined {
	const value = given[name];
	if (value === undefined || value === null || value === '') return undefined;
	const number = typeof value === 'string' ? Number(value) : value;
	if (typeof number !== 'number' || !Number.isFinite(number)) throw invalidParameter(`'${name}' must be a number`);
	return number;
}

export function optionalFlag(given: Given, name: string): boolean | undefined {
	const value = given[name];
	if (value === undefined || value === null) return undefined;
	if (value === true || value === 'true') return true;
	if (value === false || value === 'false') return false;
	throw invalidParameter(`'${name}' must be a boolean`);
}

export function flag(given: Given, name: string): boolean {
	const value = optionalFlag(given, name);
	if (value === undefined) throw invalidParameter(`must have required property '${name}'`);
	return value;
}

/** A record; in a query it travels as JSON text. */
export function optionalRecord(given: Given, name: string): Record<string, unknown> | undefined {
	const value = given[name];
	if (value === undefined || value === null || value === '') return undefined;
	const record = typeof value === 'string' ? fromJson(value, name) : value;
	if (!isRecord(record)) throw invalidParameter(`'${name}' must be an object`);
	return record;
}

export function record(given: Given, name: string): Record<string, unknown> {
	const value = optionalRecord(given, name);
	if (!value) throw invalidParameter(`must have required property '${name}'`);
	return value;
}

/** A list of texts; in a query also one text with commas. */
export function textList(given: Given, name: string): string[] {
	const value = given[name];
	if (value === undefined || value === null || value === '') return [];
	if (typeof value === 'string') return value.split(',');
	if (Array.isArray(value) && value.every(item => typeof item === 'string')) return value;
	throw invalidParameter(`'${name}' must be a list of strings`);
}

/** A point in time: ISO text, or a date as the realtime protocol writes it. */
export function optionalDate(given: Given, name: string): Date | undefined {
	const value = given[name];
	if (value === undefined || value === null || value === '') return undefined;
	const time = isRecord(value) ? value.$date : value;
	const date = new Date(typeof time === 'string' || typeof time === 'number' ? time : Number.NaN);
	if (Number.isNaN(date.getTime())) throw invalidParameter(`The '${name}' parameter must be a valid date.`);
	return date;
}

function fromJson(value: string, name: string): unknown {
	try {
		return JSON.parse(value);
	} catch {
		throw invalidParameter(`'${name}' must be valid JSON`);
	}
}
