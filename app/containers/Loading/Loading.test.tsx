import { act, fireEvent, render, screen } from '@testing-library/react';
import { sendLoadingEvent } from '@/lib/loadingOverlay';
import { LOADING_BUTTON_TEST_ID, LOADING_TEST_ID, Loading } from '.';

const send = (visible: boolean, onCancel?: () => void) => act(() => sendLoadingEvent({ visible, onCancel }));
const isShown = () => screen.queryByTestId(LOADING_TEST_ID) !== null;
const press = () => fireEvent.click(screen.getByTestId(LOADING_BUTTON_TEST_ID));

test('only a wait with a way out ends by a press, and the way out is used once', () => {
	const first = jest.fn();
	const second = jest.fn();
	render(<Loading />);
	send(true);
	press();
	expect(isShown()).toBe(true);

	send(true, first);
	send(true, second);
	send(true);
	press();
	expect(isShown()).toBe(false);
	expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);

	send(true, first);
	send(false);
	expect(isShown()).toBe(false);
	send(true);
	press();
	expect(isShown()).toBe(true);
	expect(first).not.toHaveBeenCalled();
});
