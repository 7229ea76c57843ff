/*
 * Presses rows of the list screen and checks which ids reach `nextAction`. `show` opens the screen
 * with three colours, unless other data is given, and returns a function that presses Next and
 * gives back the ids handed on.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { createStore } from 'redux';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { showScreen } from '@/views/testScreen';
import type { SelectListItem, SelectListViewParams } from '../params';
import { SelectListView } from '.';

const rows = ['red', 'green', 'blue'].map(name => ({ rid: name, name }));
const press = (name: string) => fireEvent.click(screen.getByTestId(`select-list-view-item-${name}`));

async function show(more: Partial<SelectListViewParams>) {
	initStore(createStore(rootReducer));
	const nextAction = jest.fn();
	await showScreen('SelectListView', SelectListView, { title: 'Select_Team', data: rows, nextAction, ...more });
	return () => {
		fireEvent.click(screen.getByTestId('select-list-view-submit'));
		return nextAction.mock.lastCall?.[0];
	};
}

// In the first case red is pressed twice: the second press takes it out, and blue and green keep
// their order. In the second case pressing blue again changes nothing.
test.each([
	['several, in the order in which they were picked', {}, ['blue', 'red', 'green', 'red'], ['blue', 'green']],
	['one, which stays until another is picked', { isRadio: true }, ['red', 'blue', 'blue'], ['blue']],
	['none', {}, [], []]
])('hands on %s', async (_, params, presses, handed) => {
	const next = await show(params);
	presses.forEach(press);
	expect(next()).toEqual(handed);
	// The role follows the mode, so this also checks that a row announces itself as a radio button
	// or a checkbox.
	const checked = screen.queryAllByRole('isRadio' in params ? 'radio' : 'checkbox', { checked: true });
	expect(checked).toHaveLength(handed.length);
});

test('a row that may not be picked says why', async () => {
	const showAlert = jest.fn();
	const next = await show({ data: [{ rid: 'red', name: 'red', alert: true }], showAlert });
	press('red');
	expect(showAlert).toHaveBeenCalledTimes(1);
	expect(next()).toEqual([]);
});

test('shows what was found for the latest text, and keeps what was picked before', async () => {
	const answers = new Map<string, (found: SelectListItem[]) => void>();
	const next = await show({
		isSearch: true,
		// Each answer is kept under its text, so the test decides in which order they arrive.
		onSearch: text => new Promise(resolve => void answers.set(text, resolve))
	});
	press('red');
	const field = screen.getByTestId('select-list-view-search');
	fireEvent.change(field, { target: { value: 'b' } });
	fireEvent.change(field, { target: { value: 'bl' } });
	await act(async () => answers.get('bl')?.([{ rid: 'blue', name: 'blue' }]));
	// The answer to the older text comes last and must not replace the newer one.
	await act(async () => answers.get('b')?.([{ rid: 'brown', name: 'brown' }]));
	expect(screen.queryByTestId('select-list-view-item-brown')).toBeNull();
	press('blue');
	// Red isn't among the found rows, yet it stays picked and keeps its place before blue.
	expect(next()).toEqual(['red', 'blue']);
});
