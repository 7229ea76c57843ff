/*
 * Checks when the splash reports that it is done. Each test mounts it over a store of its own,
 * then moves the clock and the app state by hand through what show() returns. The component waits
 * for the app to be ready and for the logo's time to be up, unless something is being shared.
 */
import { act, render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { legacy_createStore } from 'redux';
import { appInit, appReady, appStart } from '@/store/actions/app';
import { RootEnum } from '@/store/enums';
import { rootReducer } from '@/store/rootReducer';
import { AnimatedSplashScreen } from './AnimatedSplashScreen';

beforeEach(() => {
	// The fake clock moves Date.now as well, from which the component works out how long the logo
	// still has to stay.
	jest.useFakeTimers();
});

function show() {
	const store = legacy_createStore(rootReducer);
	const onComplete = jest.fn();
	const view = (done: () => void) => (
		<Provider store={store}>
			<AnimatedSplashScreen onComplete={done} />
		</Provider>
	);
	const { rerender } = render(view(onComplete));
	const pass = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));
	const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(() => store.dispatch(action));
	return { onComplete, pass, dispatch, replaceCallback: (done: () => void) => rerender(view(done)) };
}

// Ready at 1000, the splash has 3000 - 1000 = 2000 ms left: nothing may happen after 1999, and one
// more completes it. Ready at 5000, the rest is negative and counts as 0.
test.each([
	['early', 1000, 3000],
	['late', 5000, 5000]
])('an app that is ready %s: the splash fades once the logo has been up', (_, readyAfter, fadesAt) => {
	const { onComplete, pass, dispatch } = show();
	pass(readyAfter);
	dispatch(appReady());
	// Animations take no time in unit tests.
	if (fadesAt > readyAfter) {
		pass(fadesAt - readyAfter - 1);
		expect(onComplete).not.toHaveBeenCalled();
	}
	pass(1);
	expect(onComplete).toHaveBeenCalledTimes(1);
});

test('a new start keeps the splash, and a new callback does not', () => {
	const { onComplete, pass, dispatch, replaceCallback } = show();
	pass(1000);
	dispatch(appReady());
	pass(1000);
	// This comes at 2000, with 1000 ms still to wait, and has to cancel the timer that is running.
	dispatch(appInit());
	pass(3000);
	expect(onComplete).not.toHaveBeenCalled();

	dispatch(appReady());
	const latest = jest.fn();
	// The callback changes before the new timer fires, so only the latest one may be called.
	replaceCallback(latest);
	pass(1);
	expect(latest).toHaveBeenCalledTimes(1);
	expect(onComplete).not.toHaveBeenCalled();
});

test('who shares something sees no splash', () => {
	const { onComplete, dispatch } = show();
	dispatch(appStart({ root: RootEnum.ROOT_LOADING_SHARE_EXTENSION }));
	expect(onComplete).toHaveBeenCalledTimes(1);
});
