/*
 * Mounts the whole app twice against the one shared store and records how its root changes.
 */
import { act, render, waitFor } from '@testing-library/react';
import { StrictMode } from 'react';
import { appStart } from '@/store/actions/app';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { Root } from './Root';

test('the app starts once, and a new window finds it as it is', async () => {
	jest.spyOn(console, 'warn').mockImplementation();
	const roots: unknown[] = [];
	// Notes a root only when it differs from the last one, so unrelated actions add nothing.
	store.subscribe(() => {
		const { root } = store.getState().app;
		if (root !== roots.at(-1)) roots.push(root);
	});

	const window = render(<Root />, { wrapper: StrictMode });
	await waitFor(() => expect(store.getState().app.ready).toBe(true));
	act(() => store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE })));
	window.unmount();

	render(<Root />);
	// The second mount has a fresh `decided` ref, so `init` is called again. The wait gives it
	// time to change the root, which would show as a third entry.
	await act(() => new Promise(resolve => setTimeout(resolve, 50)));
	expect(roots).toEqual([RootEnum.ROOT_OUTSIDE, RootEnum.ROOT_INSIDE]);
});
