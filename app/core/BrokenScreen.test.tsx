/*
 * Checks that a component which throws while drawing is replaced by the broken screen, while its
 * neighbours stay. The failure hangs on a variable outside React, so a test can mend the cause
 * first and then trigger the retry.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { appStart } from '@/store/actions/app';
import { RootEnum } from '@/store/enums';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { BrokenScreen } from './BrokenScreen';

jest.mock('@/lib/log');

/**
 * A number has no trim(), so 5 makes Avatar throw, and a string lets it draw.
 */
let prefix: unknown;
const Avatar = () => <Text>{(prefix as string).trim()}</Text>;

function show() {
	initStore(legacy_createStore(rootReducer));
	render(
		<Provider store={store}>
			<SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 390, height: 844 }, insets }}>
				<Text>Elsewhere</Text>
				<ErrorBoundary fallback={retry => <BrokenScreen onRetry={retry} />}>
					<Avatar />
				</ErrorBoundary>
			</SafeAreaProvider>
		</Provider>
	);
}
const insets = { top: 0, left: 0, right: 0, bottom: 0 };

// The second case presses nothing: a new root changes the place that the broken screen watches,
// and that alone has to retry.
test.each([
	['on request', () => userEvent.click(screen.getByText('Try again'))],
	['in another workspace', async () => act(() => void store.dispatch(appStart({ root: RootEnum.ROOT_LOADING })))]
])('what fails to draw leaves the rest and a way out, and is tried again %s', async (_, retry) => {
	// React logs errors that a boundary catches, which would clutter the output.
	jest.spyOn(console, 'error').mockImplementation();
	prefix = 5;
	show();
	screen.getByText('Elsewhere');
	screen.getByText("This page can't be shown");
	screen.getByTestId('rooms-list-header-server-add');

	prefix = 'Drawn';
	await retry();
	screen.getByText('Drawn');
	expect(screen.queryByTestId('broken-screen')).toBeNull();
});
