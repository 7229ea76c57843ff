/*
 * Checks the header's ready-made buttons: what closing does with and without a handler, and how a
 * disabled button treats a press and its badge.
 */
import { type ParamListBase, useNavigation } from '@react-navigation/native';
import { fireEvent, render, screen } from '@testing-library/react';
import * as HeaderButton from '.';

const pop = jest.fn();
// Replaces the whole module, so useNavigation is the only export that the code under test can get
// from it.
jest.mock('@react-navigation/native', () => ({ useNavigation: jest.fn() }));
jest.mocked(useNavigation<ParamListBase>).mockReturnValue({ pop } as never);

test('closing leaves the screen unless the caller has something else to do', () => {
	const onPress = jest.fn();
	render(<HeaderButton.CloseModal />);
	fireEvent.click(screen.getByRole('button', { name: 'Close' }));
	render(<HeaderButton.CloseModal accessibilityLabel='Discard' onPress={onPress} />);
	fireEvent.click(screen.getByRole('button', { name: 'Discard' }));
	// One call each shows that the handler takes the place of pop: had the second press also
	// popped, the first count would be 2.
	expect([pop, onPress].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('a disabled button takes no press and keeps its badge', () => {
	const onPress = jest.fn();
	const badge = () => <HeaderButton.BadgeUnread unread={5} />;
	render(<HeaderButton.Item title='Save' disabled onPress={onPress} badge={badge} />);
	// A pattern, since the badge lies inside the button and its text can become part of the
	// button's name.
	fireEvent.click(screen.getByRole('button', { name: /Save/ }));
	expect(onPress).not.toHaveBeenCalled();
	expect(screen.queryByTestId('unread-badge-5')).not.toBeNull();
});
