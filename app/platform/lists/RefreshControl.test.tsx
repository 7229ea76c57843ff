/*
 * Checks that a long enough pull and a press of the button each call `onRefresh`, and that neither
 * does while a refresh is running. The touches are fired at a row and bubble up to the frame
 * around the list.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { FlatList, Text } from 'react-native';
import { RefreshControl } from './RefreshControl';

const onRefresh = jest.fn();

function showList(refreshing = false) {
	return render(
		<FlatList
			data={['one', 'two']}
			renderItem={({ item }) => <Text>{item}</Text>}
			refreshControl={<RefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
		/>
	);
}

function pull(distance: number) {
	const row = screen.getByText('one');
	const finger = (clientY: number) => [{ identifier: 0, target: row, clientX: 0, clientY }];
	fireEvent.touchStart(row, { touches: finger(100), changedTouches: finger(100) });
	fireEvent.touchMove(row, { touches: finger(100 + distance), changedTouches: finger(100 + distance) });
	fireEvent.touchEnd(row, { touches: [], changedTouches: finger(100 + distance) });
}

beforeEach(() => onRefresh.mockReset());

test('a far enough pull and the button load the list anew', () => {
	showList();
	// A pull needs 96: 50 is too short, and -120 goes up, which counts as scrolling. Only the 120
	// below is enough.
	pull(50);
	pull(-120);
	expect(onRefresh).not.toHaveBeenCalled();
	pull(120);
	expect(onRefresh).toHaveBeenCalledTimes(1);
	fireEvent.click(screen.getByRole('button', { name: 'Refresh' }));
	expect(onRefresh).toHaveBeenCalledTimes(2);
});

test('nothing starts while the list is loading', () => {
	// The button stays in the page while loading, so the click does reach it and has to be turned
	// down.
	showList(true);
	pull(120);
	fireEvent.click(screen.getByRole('button', { name: 'Refresh' }));
	expect(onRefresh).not.toHaveBeenCalled();
});
