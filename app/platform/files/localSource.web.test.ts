/*
 * Checks how long the address of a local file lives, with stubs on URL that hand out known
 * addresses and note the revoked ones. The cache under test outlives a single test, so each test
 * uses files of its own.
 */
import 'fake-indexeddb/auto';
import { renderHook, waitFor } from '@testing-library/react';
import { cacheDirectory, deleteFile, writeFile } from './files.web';
import { openLocalSource, useLocalSource } from './localSource.web';

test('a file that was shown lately has its address at once, until it is written anew or deleted', async () => {
	let made = 0;
	const revoked: string[] = [];
	Object.assign(URL, {
		createObjectURL: () => `blob:${++made}`,
		revokeObjectURL: (address: string) => revoked.push(address)
	});
	const uri = `${cacheDirectory}picture.png`;
	const show = () => renderHook(() => useLocalSource(uri));
	await writeFile(uri, new Blob(['one']));

	const first = show();
	await waitFor(() => expect(first.result.current).toBe('blob:1'));
	first.unmount();
	const again = show();
	// No waiting here: the resting address must be there at the first render.
	expect(again.result.current).toBe('blob:1');

	// Who shows the old picture keeps it.
	await writeFile(uri, new Blob(['two']));
	expect(revoked).toEqual([]);
	// The old source is no longer the latest for this file, so it is revoked when its last user
	// leaves, without a rest.
	again.unmount();
	await waitFor(() => expect(revoked).toEqual(['blob:1']));
	const anew = show();
	expect(anew.result.current).toBeUndefined();
	await waitFor(() => expect(anew.result.current).toBe('blob:2'));

	anew.unmount();
	await deleteFile(uri);
	await waitFor(() => expect(revoked).toEqual(['blob:1', 'blob:2']));

	const sound = `${cacheDirectory}sound.mp3`;
	await writeFile(sound, new Blob(['la']));
	// What no view has shown gets no rest, so closing revokes it.
	(await openLocalSource(sound)).close();
	await waitFor(() => expect(revoked).toContain('blob:3'));
});

test('a minute after somebody has last seen a picture, its address is gone', async () => {
	const revoked: string[] = [];
	Object.assign(URL, {
		createObjectURL: () => 'blob:seen',
		revokeObjectURL: (address: string) => revoked.push(address)
	});
	const uri = `${cacheDirectory}seen.png`;
	await writeFile(uri, new Blob(['one']));
	const { result, unmount } = renderHook(() => useLocalSource(uri));
	await waitFor(() => expect(result.current).toBe('blob:seen'));

	// The clock is faked before the unmount, so that the rest begun there runs on it: 59 and 1
	// seconds make up its 60.
	jest.useFakeTimers();
	unmount();
	jest.advanceTimersByTime(59_000);
	expect(revoked).toEqual([]);
	jest.advanceTimersByTime(1000);
	jest.useRealTimers();
	await waitFor(() => expect(revoked).toEqual(['blob:seen']));
});
