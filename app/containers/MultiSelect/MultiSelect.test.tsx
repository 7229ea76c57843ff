/*
 * Runs the field together with its sheet, from a press to what `onChange` gets and what is then
 * listed. The helpers find elements by test ID and read the rows by their accessibility labels, so
 * the tests depend on both. Timers are faked, so a debounced search only starts once `wait` moves
 * the clock.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { connectSuccess, disconnect } from '@/store/actions/connect';
import { mockedStore } from '@/stories/mockedStore';
import { MultiSelect, type SelectOption } from '.';

const options = ['General', 'Garden', 'Kitchen'].map(text => ({ text, value: text }));

const show = (field: ReactNode) =>
	render(
		<ComponentFrame store={mockedStore} sheet>
			{field}
		</ComponentFrame>
	);
const press = (id: string) => fireEvent.click(screen.getByTestId(id));
const type = (value: string) => fireEvent.change(screen.getByTestId('multi-select-search'), { target: { value } });
/**
 * The labels also tell what is chosen: a chosen row reads `General. Selected`, not `General`.
 */
const offered = () => screen.queryAllByRole('checkbox').map(row => row.getAttribute('aria-label'));
/**
 * The async variant also lets promises settle between timers, so `wait(0)` is enough to bring an
 * answer onto the screen.
 */
const wait = (time: number) => act(() => jest.advanceTimersByTimeAsync(time));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('one of many: the sheet closes with the choice, which the field then shows', async () => {
	const onChange = jest.fn();
	const onClose = jest.fn();
	show(<MultiSelect options={options} placeholder='Where?' onChange={onChange} onClose={onClose} testID='field' />);
	press('field');
	// Capitals on purpose: the search ignores case, and of the three texts only `General` contains
	// `ge`.
	type('GE');
	expect(offered()).toEqual(['General']);
	press('multi-select-item-general');
	await wait(1000);
	expect(onChange.mock.calls).toEqual([['General']]);
	expect(onClose).toHaveBeenCalledTimes(1);
	expect(screen.getByTestId('field').getAttribute('aria-label')).toBe('General');
	press('field');
	expect(offered()).toEqual(['General. Selected', 'Garden', 'Kitchen']);
});

test('several: each press adds or takes away, in the sheet and in the field', () => {
	const onChange = jest.fn();
	show(<MultiSelect multiselect options={options} value={options.slice(2)} onChange={onChange} testID='field' />);
	press('field');
	// The second press on `general` takes it out again, which leaves Kitchen and Garden in the
	// order of choosing.
	for (const name of ['general', 'garden', 'general']) press(`multi-select-item-${name}`);
	press('multi-select-chip-Kitchen');
	expect(onChange.mock.calls.map(([values]) => values.join())).toEqual([
		'Kitchen,General',
		'Kitchen,General,Garden',
		'Kitchen,Garden',
		'Garden'
	]);
});

test('of searches that overtake each other the latest counts, and a failed one changes nothing', async () => {
	// Keeps the resolver of each search under its text, so that the test decides in which order
	// the answers arrive.
	const answers = new Map<string, (found?: SelectOption<string>[]) => void>();
	const onSearch = jest.fn((text: string) =>
		text === 'fail'
			? Promise.reject(new Error('No network'))
			: new Promise<SelectOption<string>[] | undefined>(resolve => answers.set(text, resolve))
	);
	show(<MultiSelect options={options} onSearch={onSearch} onChange={() => {}} testID='field' />);
	press('field');
	for (const text of ['g', 'ga']) {
		type(text);
		await wait(textInputDebounceTime);
	}
	answers.get('ga')?.(options.slice(1, 2));
	// The answer for `g` comes last, when `ga` is already the latest text, so it must be dropped.
	answers.get('g')?.(options.slice(0, 2));
	await wait(0);
	expect(offered()).toEqual(['Garden']);
	type('fail');
	await wait(textInputDebounceTime);
	expect(offered()).toEqual(['Garden']);
	// `g`, `ga` and `fail`: with options given and nothing typed, opening the sheet asks nothing.
	expect(onSearch).toHaveBeenCalledTimes(3);
});

test('a search without a connection says what it waits for, and goes on with one', async () => {
	// The answer depends on the connection at the time of asking, so the three options can only
	// come from a search repeated after `connectSuccess`.
	const onSearch = jest.fn(async () => (mockedStore.getState().meteor.connected ? options : []));
	act(() => void mockedStore.dispatch(disconnect()));
	show(<MultiSelect options={[]} onSearch={onSearch} onChange={() => {}} testID='field' />);
	press('field');
	type('g');
	await wait(textInputDebounceTime);
	expect(screen.getByText('Waiting for network...')).toBeTruthy();
	act(() => void mockedStore.dispatch(connectSuccess()));
	// No debounce time has to pass here: a change of the connection repeats the search at once.
	await wait(0);
	expect(offered()).toHaveLength(3);
});
