/*
 * Renders the inverted list with a single row and reads from its props how far it may be from the
 * newest row and still follow it. Layout and scrolling play no part.
 */
import { render, screen } from '@testing-library/react-native';
import { createElement } from 'react';
import { PixelRatio, Text } from 'react-native';
import { AT_NEWEST, InvertedList } from '@/platform/lists/InvertedList';

test('on a sharp screen, too, a touch that hardly moves the messages keeps nothing new out of sight', async () => {
	jest.spyOn(PixelRatio, 'get').mockReturnValue(3);
	const list = createElement(InvertedList, {
		rows: [{ id: 'one' }],
		renderRow: ({ id }) => createElement(Text, null, id),
		followsNewest: true,
		keepsPosition: true,
		onOldestReached() {},
		onNewestReached() {},
		onScroll() {},
		leastHeightOf: () => 20,
		isHidden: false,
		exitFocusId: '',
		accessibilityLabel: '',
		testID: 'list'
	});
	await render(list);
	// Android counts in pixels here, and in points where it tells how far the list has moved.
	const { autoscrollToTopThreshold } = screen.getByTestId('list').props.maintainVisibleContentPosition;
	// With a ratio of 3, the threshold has to be three times the distance in points that counts as
	// being at the newest.
	expect(autoscrollToTopThreshold).toBe(3 * AT_NEWEST);
});
