/**
 * No element of the page can load a "file://" address, so a local file gets an address of the page for as long as
 * somebody shows it. All who show the same file share one; an address that nobody takes back would hold its file in
 * memory for the life of the page.
 */
import { useEffect, useState } from 'react';
import { readFile } from './files.web';

interface Shown {
	users: number;
	readonly address: Promise<string>;
}

const shown = new Map<string, Shown>();

const isLocal = (uri: string | undefined): uri is string => Boolean(uri?.startsWith('file://'));

/** Undefined until the address is known, and for a file that no longer exists. */
export function useLocalSource(uri: string | undefined): string | undefined {
	const [found, setFound] = useState<{ readonly uri: string; readonly address: string }>();
	useEffect(() => {
		if (!isLocal(uri)) return undefined;
		let isShown = true;
		const source = take(uri);
		source.address.then(
			address => isShown && setFound({ uri, address }),
			() => {}
		);
		return () => {
			isShown = false;
			giveBack(uri, source);
		};
	}, [uri]);
	if (!isLocal(uri)) return uri;
	return found?.uri === uri ? found.address : undefined;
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
	const source = shown.get(uri) ?? { users: 0, address: makeAddress(uri) };
	source.users += 1;
	shown.set(uri, source);
	return source;
}

function giveBack(uri: string, source: Shown): void {
	source.users -= 1;
	if (source.users > 0) return;
	if (shown.get(uri) === source) shown.delete(uri);
	source.address.then(
		address => URL.revokeObjectURL(address),
		() => {}
	);
}

async function makeAddress(uri: string): Promise<string> {
	const file = await readFile(uri);
	if (!file) throw new Error('There is no such file');
	return URL.createObjectURL(file);
}
