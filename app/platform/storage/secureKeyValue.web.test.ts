/*
 * Checks the key-value stores of the browser and of a device. The in-memory and the encrypted
 * store first pass the same test; then come the sealed entries in localStorage, the unlocking of a
 * page, and the key that a device keeps. A new page or a restarted app is played by loading the
 * module afresh: its own state starts over, while the browser's storage or the mocks stay. Each
 * test begins with empty browser storage.
 */
import { IDBFactory } from 'fake-indexeddb';
import { createEncryptedStore } from './secureKeyValueEncrypted.web';
import { createMemoryStore } from './secureKeyValueMemory';
import type { KeyValueStore } from './secureKeyValueTypes';

// The framework behind the real module refuses to load a second time.
jest.mock('../random', () => ({ randomBytes: (count: number) => crypto.getRandomValues(new Uint8Array(count)) }));

/**
 * Stores made with the same secret read each other's entries, which the test with two tabs needs.
 */
const secret = crypto.getRandomValues(new Uint8Array(64));

/** What a page finds that is loaded now. */
function loadPage(): typeof import('./secureKeyValue') {
	// Without this, `require` would return the module already loaded, along with the store it has
	// open.
	jest.resetModules();
	return require('./secureKeyValue');
}

async function openPage(): Promise<KeyValueStore> {
	const page = loadPage();
	await page.unlockKeyValueStore();
	return page.openKeyValueStore();
}

const stored = (): [string, string][] => Object.entries(localStorage);

beforeEach(() => {
	localStorage.clear();
	// A new factory knows no databases, so nothing kept there reaches the next test.
	Object.assign(globalThis, { indexedDB: new IDBFactory() });
	jest.spyOn(console, 'warn').mockImplementation(() => undefined);
});

afterEach(() => jest.restoreAllMocks());

describe.each([
	['in memory', createMemoryStore],
	['encrypted', () => createEncryptedStore(secret)]
])('a store %s', (_title, create) => {
	test('gives back each value by its type, and tells of every change', () => {
		const store = create();
		const changes: string[] = [];
		const stopListening = store.addOnValueChangedListener(key => changes.push(key));

		store.set('text', 'žluťoučký 🐈');
		// False and 0 would get lost if a store took a falsy value for a missing one.
		store.set('flag', false);
		store.set('count', 0);

		expect([store.getString('text'), store.getBoolean('flag'), store.getNumber('count')]).toEqual([
			'žluťoučký 🐈',
			false,
			0
		]);
		// A value asked for as another type is not converted: the answer is undefined, as for a
		// key that doesn't exist.
		expect([store.getString('flag'), store.getNumber('text'), store.getBoolean('none')]).toEqual([
			undefined,
			undefined,
			undefined
		]);
		expect(store.getAllKeys().sort()).toEqual(['count', 'flag', 'text']);

		store.remove('text');
		expect([store.contains('text'), store.contains('flag')]).toEqual([false, true]);
		store.clearAll();
		expect(store.getAllKeys()).toEqual([]);
		// Three times set and once removed makes four changes in a known order. `clearAll` then
		// reports the two keys left, in any order, hence the sorting.
		expect(changes.slice(0, 4)).toEqual(['text', 'flag', 'count', 'text']);
		expect(changes.slice(4).sort()).toEqual(['count', 'flag']);

		stopListening();
		store.set('text', 'x');
		expect(changes).toHaveLength(6);
	});
});

describe('what lies in the browser', () => {
	test('shows neither names nor values', () => {
		createEncryptedStore(secret).set('userToken', 'a secret token');
		// Makes sure that something was stored, as an empty list would pass the next check too.
		expect(stored()).toHaveLength(1);
		expect(JSON.stringify(stored())).not.toMatch(/userToken|secret token/);
	});

	test('does not open once it has been changed, or put in the place of another entry', () => {
		const store = createEncryptedStore(secret);
		store.set('mine', 'A');
		store.set('theirs', 'B');
		// Either entry may come first: one gets the other's value and the other a changed ending,
		// so both are spoilt in any case.
		const [[mine = '', sealed = ''] = [], [theirs = ''] = []] = stored();

		localStorage.setItem(theirs, sealed);
		// The new last character surely differs: "0" becomes "1", and anything else becomes "0".
		localStorage.setItem(
			mine,
			sealed.replace(/.$/, last => (last === '0' ? '1' : '0'))
		);

		expect([store.getString('mine'), store.getString('theirs')]).toEqual([undefined, undefined]);
		expect(store.getAllKeys()).toEqual([]);
	});

	test('follows another tab', () => {
		const [here, there] = [createEncryptedStore(secret), createEncryptedStore(secret)];
		const changes: string[] = [];
		here.addOnValueChangedListener(key => changes.push(key));

		there.set('theme', 'dark');
		expect(here.getString('theme')).toBe('dark');
		const [[key, newValue] = []] = stored();
		// A browser sends this event only to other tabs. Both stores share one window here, so the
		// test sends it itself.
		window.dispatchEvent(new StorageEvent('storage', { key, newValue, storageArea: localStorage }));
		there.remove('theme');
		expect(here.getString('theme')).toBeUndefined();
		// Left out, `newValue` is null, as it is when an entry has been removed.
		window.dispatchEvent(new StorageEvent('storage', { key, oldValue: newValue, storageArea: localStorage }));

		expect(changes).toEqual(['theme', 'theme']);
	});
});

describe('unlocking', () => {
	test('opens the same entries on every page, also when two start at once', async () => {
		// Both are loaded before either unlocks, so each has its own state and they meet only in
		// the browser's storage.
		const [first, second] = [loadPage(), loadPage()];
		await Promise.all([first.unlockKeyValueStore(), second.unlockKeyValueStore()]);
		first.openKeyValueStore().set('token', 'A');
		expect(second.openKeyValueStore().getString('token')).toBe('A');
		expect((await openPage()).getString('token')).toBe('A');
	});

	test('that fails leaves everything as it was, and keeps this page in memory', async () => {
		(await openPage()).set('token', 'A');
		const before = stored();

		// Only the next decryption fails, so the page opened at the end unlocks again and finds
		// "A".
		jest.spyOn(crypto.subtle, 'decrypt').mockRejectedValueOnce(new Error('not now'));
		const locked = await openPage();
		locked.set('token', 'B');
		locked.clearAll();

		expect(stored()).toEqual(before);
		expect((await openPage()).getString('token')).toBe('A');
	});
});

describe('on a device', () => {
	const files = new Map<string, KeyValueStore>();
	const secureStorage = { getItem: jest.fn(), setItem: jest.fn() };
	const createMMKV = jest.fn(({ id }: { id: string }) => files.get(id) ?? createMemoryStore());
	const deleteMMKV = jest.fn();

	function openDevice(): KeyValueStore {
		jest.resetModules();
		jest.doMock('expo-secure-store', () => secureStorage);
		jest.doMock('react-native-mmkv', () => ({ createMMKV, deleteMMKV, existsMMKV: () => true }));
		// The ending picks the device's file, whichever platform modules are resolved for.
		const device: typeof import('./secureKeyValue') = require('./secureKeyValue.ts');
		return device.openKeyValueStore();
	}

	beforeEach(() => jest.clearAllMocks());

	test('a key is made once and kept, and a file whose key is gone is given up', () => {
		// No key, though `existsMMKV` reports a file: this leads to `startAnew`, which stores a
		// new key and deletes the file.
		secureStorage.getItem.mockReturnValue(null);
		openDevice();
		const [[, key]] = secureStorage.setItem.mock.calls;
		// `\w` covers 63 characters and the hyphen makes 64, the size of the alphabet that keys
		// are made from.
		expect(key).toMatch(/^[\w-]{32}$/);
		expect(deleteMMKV).toHaveBeenCalledWith('default');

		secureStorage.getItem.mockReturnValue(key);
		openDevice();
		// Still the one call from the first start: the second found its key.
		expect(secureStorage.setItem).toHaveBeenCalledTimes(1);
		expect(createMMKV.mock.calls.map(([options]) => options)).toEqual(
			Array(2).fill({ id: 'default', mode: 'multi-process', encryptionKey: key, encryptionType: 'AES-256' })
		);
	});

	test('without an answer from the secure storage nothing is written anywhere', () => {
		secureStorage.getItem.mockImplementation(() => {
			throw new Error('locked');
		});
		const store = openDevice();
		store.set('token', 'A');
		expect(store.getString('token')).toBe('A');
		// The key and the file must survive, as the secure storage may answer at the next start.
		for (const write of [createMMKV, deleteMMKV, secureStorage.setItem]) expect(write).not.toHaveBeenCalled();
	});
});
