/*
 * Drives a row with hand-made pointer events to check when a drag begins, what `onRelease` is
 * given, and that the row comes to rest at the returned place and closes from there.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Text } from 'react-native';
import { SlidingRow } from './SlidingRow';

jest.mock('../input/dragClick');

// The test page knows neither pointers nor how to hold them.
HTMLElement.prototype.setPointerCapture = () => {};
function point(element: Element, type: string, [clientX, clientY = 0]: readonly number[]): void {
	const event = new MouseEvent(type, { clientX, clientY, buttons: 1, bubbles: true });
	fireEvent(element, Object.assign(event, { pointerId: 1, isPrimary: true }));
}

test('a row moves when it is pushed sideways, and closes again', async () => {
	const release = jest.fn((_rest: number, _distance: number) => 80);
	render(
		<SlidingRow enabled limit={200} onRelease={release} behind={(_, { close }) => <Text onPress={close}>Behind</Text>}>
			{() => <Text>Row</Text>}
		</SlidingRow>
	);
	const row = screen.getByText('Row');
	const drag = (...way: [number, ...number[]][]) => {
		point(row, 'pointerdown', [0]);
		for (const place of way) point(row, 'pointermove', place);
		point(row, 'pointerup', way.at(-1) ?? []);
	};
	// Exactly 10 sideways isn't a drag yet. In the next one, 21 down gives the press up, so the 50
	// sideways after it moves nothing.
	drag([10]);
	drag([0, 21], [50, 21]);
	expect([release.mock.calls, screen.queryByText('Behind')]).toEqual([[], null]);

	// The distance counts from where the drag began, not from the press: 61 - 11 = 50. The second
	// drag goes -10, from the rest of 80 that the first release returned.
	drag([11], [61]);
	drag([-11], [-21]);
	expect(release.mock.calls).toEqual([
		[0, 50],
		[80, -10]
	]);
	const offset = () => row.parentElement?.style.transform;
	await waitFor(() => expect(offset()).toBe('translateX(80px)'));
	fireEvent.click(screen.getByText('Behind'));
	await waitFor(() => expect(offset()).toBe(''));
});
