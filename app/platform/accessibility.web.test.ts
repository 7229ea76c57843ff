import { screen } from '@testing-library/dom';
import { announce } from './accessibility';

test('texts announced at once are all there to be read, and go away afterwards', () => {
	jest.useFakeTimers();
	// There before the first text, which a screen reader would miss otherwise.
	const region = screen.getByRole('log');
	announce('Name is missing');
	announce('Password is missing');
	expect(Array.from(region.children, line => line.textContent)).toEqual(['Name is missing', 'Password is missing']);
	jest.runAllTimers();
	expect(region.children).toHaveLength(0);
	jest.useRealTimers();
});
