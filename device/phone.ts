/** The app as a phone starts it, and what a thumb does there. */
import type * as Library from '@testing-library/react-native';
import type { createElement } from 'react';

type Id = string | RegExp;

/** Compiling the app for the first time takes a while. */
const PATIENCE = { timeout: 60_000 };

const touch = {
	nativeEvent: { pageX: 0, pageY: 0, timestamp: 0 },
	currentTarget: {},
	persist() {},
	stopPropagation() {},
	preventDefault() {}
};

/** Loads all modules anew. Only what the device has stored is still there. */
export function startApp() {
	jest.resetModules();
	const { fireEvent, render, waitFor }: typeof Library = require('@testing-library/react-native/pure');
	const { AppRegistry }: typeof import('react-native') = require('react-native');
	const register = jest.spyOn(AppRegistry, 'registerComponent');
	require('../index');
	const [, provideRoot] = register.mock.lastCall ?? [];
	if (!provideRoot) throw new Error('The app registers no root component');
	const screen = render((require('react').createElement as typeof createElement)(provideRoot()));

	const see = (id: Id) => waitFor(() => first(screen.getAllByTestId(id)), PATIENCE);
	const press = (element: Library.RenderResult['root']) => fireEvent.press(element, touch);
	return {
		see,
		press: async (id: Id) => press(await see(id)),
		pressText: async (text: string) => press(await waitFor(() => first(screen.getAllByText(text)), PATIENCE)),
		pressLabel: async (label: string) => press(await waitFor(() => first(screen.getAllByLabelText(label)), PATIENCE)),
		/** The drawer counts as hidden here, also once it is open. */
		pressInDrawer: async (id: string) =>
			press(await waitFor(() => screen.getByTestId(id, { includeHiddenElements: true }), PATIENCE)),
		longPress: async (id: Id) => fireEvent(await see(id), 'longPress', touch),
		type: async (id: Id, text: string) => fireEvent.changeText(await see(id), text),
		gone: (id: Id) => waitFor(() => expect(screen.queryAllByTestId(id)).toHaveLength(0), PATIENCE),
		eventually: (check: () => Promise<void> | void) => waitFor(check, PATIENCE),
		end: () => screen.unmount()
	};
}

function first<Item>([item]: readonly Item[]): Item {
	if (!item) throw new Error('There is none');
	return item;
}
