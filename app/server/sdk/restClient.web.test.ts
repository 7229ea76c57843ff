/*
 * Checks that dropping dead connections rescues a picture request that hangs: a fake fetch leaves
 * the first request for an address pending until its signal aborts, and answers a later one with a
 * one-byte image.
 */
import { keepPicture } from '@/platform/elements/keptPictures.web';
import { Api } from './restClient';

jest.unmock('@/platform/elements/keptPictures.web');

test('a picture that a dead connection holds makes room for the login, and is asked for anew', async () => {
	const asked: string[] = [];
	const swallow = (signal?: AbortSignal | null) =>
		new Promise<never>((_, reject) => signal?.addEventListener('abort', reject));
	const fetch = async (address: string, { signal }: RequestInit) => {
		const isSwallowed = !asked.includes(address);
		asked.push(address);
		return isSwallowed ? swallow(signal) : new Response(new Blob(['b'], { type: 'image/png' }));
	};
	Object.assign(globalThis, { fetch });
	const pictures = ['https://chat.example/avatar/bob', 'https://elsewhere.example/cat.png'];
	const shown = Promise.race(pictures.map(address => new Promise<string>(resolve => keepPicture(address, resolve))));
	await new Promise(process.nextTick);
	expect(asked).toEqual(pictures);
	await new Api({ host: 'https://chat.example' }).client.dropDeadConnections();
	await expect(shown).resolves.toBe('data:image/png;base64,Yg==');
	// Only the picture on the client's own host is asked for a second time. The filter leaves out
	// whatever else the client may fetch.
	expect(asked.filter(address => pictures.includes(address))).toEqual([...pictures, pictures[0]]);
});
