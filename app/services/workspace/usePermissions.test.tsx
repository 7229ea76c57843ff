/*
 * Runs `usePermissions` against a store built from `rootReducer` and a database of subscriptions,
 * and checks both its answers and the identity of the list it returns. Roles reach the hook from
 * two sides: `setUser` changes those in the workspace, `write` those in a room's row. Each step
 * starts from the store and rows that the one before it left, so their order matters.
 */
import { act, renderHook } from '@testing-library/react';
import type { PropsWithChildren } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import database, { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { rootReducer } from '@/store/rootReducer';
import { usePermissions } from './usePermissions';

const store = createStore(rootReducer);
const wrapper = ({ children }: PropsWithChildren) => <Provider store={store}>{children}</Provider>;

test("follows the user's roles in the workspace and in the room", async () => {
	database.setActiveDB('https://permissions.example');
	const rooms = activeDatabase().get('subscriptions');
	// `idOf` ignores the record and gives the outer `_id`, so a record needs nothing but its
	// roles.
	const write = (_id: string, roles: string[]) => storeRecords(rooms, { records: [{ roles }], idOf: () => _id });
	await write('own', ['owner']);
	await write('other', []);
	// 'create-d' is left out, so its list of holders is undefined and the third answer stays
	// false.
	store.dispatch(setPermissions({ 'edit-room': ['owner'], 'create-c': ['user'] }));
	store.dispatch(setUser({ roles: ['user'] }));

	const { result, rerender } = renderHook(({ rid }) => usePermissions(['edit-room', 'create-c', 'create-d'], rid), {
		wrapper,
		initialProps: { rid: 'own' }
	});
	// The room has been read before, so nothing is drawn without its roles first.
	expect(result.current).toEqual([true, true, false]);

	// `toBe` compares identity: an equal list of roles in a new array, or a new name, must not
	// yield a new result.
	const before = result.current;
	await act(() => write('own', ['owner']));
	act(() => void store.dispatch(setUser({ name: 'Alice', roles: ['user'] })));
	expect(result.current).toBe(before);
	await act(() => write('own', ['leader']));
	expect(result.current).toEqual([false, true, false]);

	// The owner's role is back before the switch, so the false for 'other' shows that no role of
	// 'own' lingers.
	await act(() => write('own', ['owner']));
	rerender({ rid: 'other' });
	expect(result.current).toEqual([false, true, false]);
	// This room has no row yet; the one written below must reach the hook without another
	// `rerender`.
	rerender({ rid: 'joined later' });
	await act(async () => void store.dispatch(setUser({ roles: [] })));
	expect(result.current).toEqual([false, false, false]);
	await act(() => write('joined later', ['owner']));
	expect(result.current).toEqual([true, false, false]);
});
