/*
 * Checks how high the sheet is for several windows and keyboards, and that only a press beside it
 * closes it.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { useKeyboardState } from '@/platform/input/keyboard';
import { ModalContainer } from './ModalContainer';

jest.mock('@/platform/input/keyboard');

// A sheet of 620 keeps its height while it fits, else it takes the free height less 32. With a
// keyboard of 300, 800 - 300 = 500 is too little, which gives 468; with 150, 650 is enough.
test.each([
	[800, 0, 620],
	[600, 0, 568],
	[800, 300, 468],
	[800, 150, 620]
])('in a window %i high with a keyboard of %i the sheet is %i high', async (height, keyboard, sheet) => {
	window.innerHeight = height;
	jest.mocked(useKeyboardState).mockReturnValue({ isVisible: keyboard > 0, height: keyboard });
	const pop = jest.fn();
	render(
		<ModalContainer navigation={{ pop }} theme='light'>
			<Text>Form</Text>
		</ModalContainer>
	);
	expect(getComputedStyle(screen.getByTestId('modal-container')).height).toBe(`${sheet}px`);

	await userEvent.click(screen.getByText('Form'));
	expect(pop).not.toHaveBeenCalled();
	await userEvent.click(screen.getByTestId('modal-container-backdrop'));
	expect(pop).toHaveBeenCalledTimes(1);
});
