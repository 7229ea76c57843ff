/**
 * No element of the page can load a "file://" address, so a local file gets an address of the page for as long as
 * somebody shows it, and a minute longer: a room that is opened again has its pictures at once. All who show the same file
 * share one; an address that nobody takes back would hold its file in memory for the life of the page.
 */
import { useLayoutEffect, useState } from 'react';
import { isDrawing } from '../elements/readPicture.web';
import { onForgotten, readFile } from './files.web';

interface Shown {
	users: number;
	readonly address: Promise<string>;
	/** Once it is known. */
	found?: string;
	/** Of its rest. */
	end?: ReturnType<typeof setTimeout>;
}

const shown = new Map<string, Shown>();

/** Shown by nobody at the moment, those that were left last at the end. */
const resting = new Map<string, Shown>();
const MOST_RESTING = 30;
const RESTING_TIME = 60_000;

onForgotten(isGone => {
	// Who shows the old content keeps it; the next one gets the new.
	for (const uri of shown.keys()) if (isGone(uri)) shown.delete(uri);
	for (const [uri, source] of resting) {
		if (isGone(uri)) endRest(uri, source);
	}
});

const isLocal = (uri: string | undefined): uri is string => Boolean(uri?.startsWith('file://'));

/** Undefined until the address is known, and for a file that no longer exists. */
export function useLocalSource(uri: string | undefined): string | undefined {
	const [found, setFound] = useState(() => findKnown(uri));
	useLayoutEffect(() => {
		if (!isLocal(uri)) return undefined;
		let isShown = true;
		const source = take(uri);
		source.address.then(
			address => {
				const isSame = (before: typeof found) => before?.uri === uri && before.address === address;
				if (isShown) setFound(before => (isSame(before) ? before : { uri, address }));
			},
			() => {}
		);
		return () => {
			isShown = false;
			giveBack(uri, source, true);
		};
	}, [uri]);
	if (!isLocal(uri)) return uri;
	return found?.uri === uri ? found.address : undefined;
}

function findKnown(uri: string | undefined): { readonly uri: string; readonly address: string } | undefined {
	const address = uri && (shown.get(uri) ?? resting.get(uri))?.found;
	return address ? { uri, address } : undefined;
}

/** For what is no view. Rejects when there is no such file; close it when it is no longer needed. */
export async function openLocalSource(uri: string): Promise<{ readonly address: string; close(): void }> {
	if (!isLocal(uri)) return { address: uri, close() {} };
	const source = take(uri);
	try {
		const address = await source.address;
		let isOpen = true;
		return {
			address,
			close() {
				if (isOpen) giveBack(uri, source);
				isOpen = false;
			}
		};
	} catch (error) {
		giveBack(uri, source);
		throw error;
	}
}

function take(uri: string): Shown {
	const known = shown.get(uri) ?? resting.get(uri);
	if (known) {
		known.users += 1;
		clearTimeout(known.end);
		resting.delete(uri);
		shown.set(uri, known);
		return known;
	}
	const source: Shown = { users: 1, address: inTurn(() => makeAddress(uri, source)) };
	shown.set(uri, source);
	return source;
}

/** Only what a view has shown may rest: nobody waits to see a sound. */
function giveBack(uri: string, source: Shown, mayRest = false): void {
	source.users -= 1;
	if (source.users > 0) return;
	const isLatest = shown.get(uri) === source;
	if (isLatest) shown.delete(uri);
	if (mayRest && isLatest && source.found) rest(uri, source);
	else revoke(source);
}

function rest(uri: string, source: Shown): void {
	resting.set(uri, source);
	source.end = setTimeout(() => endRest(uri, source), RESTING_TIME);
	const [longest] = resting;
	if (resting.size > MOST_RESTING && longest) endRest(...longest);
}

function endRest(uri: string, source: Shown): void {
	clearTimeout(source.end);
	resting.delete(uri);
	revoke(source);
}

function revoke({ address }: Shown): void {
	address.then(
		known => URL.revokeObjectURL(known),
		() => {}
	);
}

const waiting: (() => Promise<unknown>)[] = [];
let isAtWork = false;

/**
 * The browser holds the page up for each address that it makes. Between two of them the page can draw, and the latest comes
 * first: of a room's pictures, that is the newest.
 */
function inTurn(make: () => Promise<string>): Promise<string> {
	return new Promise((resolve, reject) => {
		waiting.push(() => make().then(resolve, reject));
		if (!isAtWork) void makeAll();
	});
}

async function makeAll(): Promise<void> {
	isAtWork = true;
	// All that are drawn together ask together.
	await null;
	for (let next = waiting.pop(); next; next = waiting.pop()) {
		await next();
		if (waiting.length) await new Promise(resolve => setTimeout(resolve));
	}
	isAtWork = false;
}

/** A browser draws a drawing (SVG) only where that is its type, and one that somebody has sent could keep it busy for good. */
async function makeAddress(uri: string, source: Shown): Promise<string> {
	const file = await readFile(uri);
	if (!file) throw new Error('There is no such file');
	if (!source.users) throw new Error('Nobody shows the file any more');
	source.found = URL.createObjectURL(isDrawing(file) ? file.slice(0, file.size, 'application/octet-stream') : file);
	return source.found;
}
