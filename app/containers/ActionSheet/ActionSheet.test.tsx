/*
 * Drives the action sheet from outside, through the functions that any code may call, and looks at
 * what a user would notice: focus, reachable rows, messages and the order of callbacks. Each test
 * starts with a mounted frame that holds a text field and a closed sheet. Time is faked, so a
 * sheet stays on its way out until a test advances the clock by the animation's duration.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Component, createRef } from 'react';
import { Text } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { ComponentFrame } from '@/containers/ComponentFrame';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { mockedStore } from '@/stories/mockedStore';
import {
	ACTION_SHEET_ANIMATION_DURATION,
	ActionSheetProvider,
	hideActionSheetRef,
	showActionSheetRef,
	withActionSheet
} from '.';

/**
 * One inert ancestor is enough to make an element unreachable. The walk ends with null above the
 * root, so a null argument counts as reachable too.
 */
const isReachable = (element: HTMLElement | null): boolean =>
	!element || (!element.inert && isReachable(element.parentElement));
const isOpen = () => screen.queryByTestId('action-sheet') !== null;
const wait = (time: number) => act(() => jest.advanceTimersByTime(time));
const pressEscape = () => {
	fireEvent.keyDown(document.body, { key: 'Escape' });
	fireEvent.keyUp(document.body, { key: 'Escape' });
};

// The clock is replaced before rendering, so that timers which the components start are under the
// test's control.
beforeEach(() => {
	jest.useFakeTimers();
	render(
		<ComponentFrame store={mockedStore} sheet>
			<input aria-label='Message' />
		</ComponentFrame>
	);
});
afterEach(() => jest.useRealTimers());

test('a row hides the sheet and then acts; the sheet reports its end once and gives the focus back', () => {
	const calls: string[] = [];
	const message = screen.getByRole('textbox');
	// The field must have the focus before the sheet opens, or there would be nothing to give it
	// back to.
	message.focus();
	act(() =>
		showActionSheetRef({
			name: 'Message actions',
			options: [{ title: 'Pin', subtitle: 'For everybody', onPress: () => calls.push('pin') }],
			onClose: () => calls.push('closed')
		})
	);
	expect(document.activeElement).toBe(screen.getByTestId('action-sheet-handle'));

	const row = screen.getByRole('button', { name: 'Pin. For everybody' });
	expect(isReachable(row)).toBe(true);
	fireEvent.click(row);
	// The row is still drawn during the exit, but can't be pressed a second time.
	expect(isReachable(row)).toBe(false);
	// Hiding a sheet that is already leaving must not lead to a second `closed`.
	act(hideActionSheetRef);
	expect(calls).toEqual(['pin']);
	wait(ACTION_SHEET_ANIMATION_DURATION);
	expect(calls).toEqual(['pin', 'closed']);
	expect(isOpen()).toBe(false);
	expect(document.activeElement).toBe(message);
});

test('a disabled row explains itself and leaves the sheet open', () => {
	const onPress = jest.fn();
	const messages: string[] = [];
	const listener = EventEmitter.addEventListener(LISTENER, ({ message }) => messages.push(message));
	act(() =>
		showActionSheetRef({
			name: 'Message actions',
			options: [
				{ title: 'Delete', enabled: false, onPress },
				{ title: 'Edit', enabled: false, disabledReason: 'Too late', onPress }
			]
		})
	);
	fireEvent.click(screen.getByRole('button', { name: 'Delete' }));
	fireEvent.click(screen.getByRole('button', { name: 'Edit' }));
	// Had a press started the exit, the sheet would be gone after this time.
	wait(ACTION_SHEET_ANIMATION_DURATION);
	EventEmitter.removeListener(LISTENER, listener);
	// The first row gives no reason and gets the general text about permission; the second shows
	// its own.
	expect(messages).toEqual([expect.stringContaining('permission'), 'Too late']);
	expect(onPress).not.toHaveBeenCalled();
	expect(isOpen()).toBe(true);
});

test('a sheet that replaces one on its way out stays, and only its own end is reported', () => {
	const calls: string[] = [];
	const show = (name: string) =>
		showActionSheetRef({ name, children: <Text>{name}</Text>, onClose: () => calls.push(name) });
	act(() => show('first'));
	act(hideActionSheetRef);
	// One millisecond before the first sheet would be gone, so the second arrives while the exit
	// is still running.
	wait(ACTION_SHEET_ANIMATION_DURATION - 1);
	act(() => show('second'));
	// Long enough for a leftover timer of the first exit to fire, which would take the second
	// sheet away.
	wait(ACTION_SHEET_ANIMATION_DURATION);
	expect(screen.queryByText('first')).toBeNull();
	expect(screen.queryByText('second')).not.toBeNull();

	pressEscape();
	wait(ACTION_SHEET_ANIMATION_DURATION);
	expect(isOpen()).toBe(false);
	expect(calls).toEqual(['second']);
});

class Room extends Component<{ name: string; showActionSheet: typeof showActionSheetRef }> {
	static title = 'Room';
	override render() {
		return <Text onPress={() => this.props.showActionSheet({ name: 'Room', options: [] })}>{this.props.name}</Text>;
	}
}

test('a class component gets the sheet as props and keeps its statics and its ref', () => {
	const RoomWithSheet = withActionSheet(Room);
	const ref = createRef<Room>();
	render(
		<ComponentFrame store={mockedStore} sheet>
			<RoomWithSheet ref={ref} name='general' />
		</ComponentFrame>
	);
	// The ref leads to the `Room` instance itself, not to a wrapper, since its own props can be
	// read from it.
	expect([RoomWithSheet.title, ref.current?.props.name]).toEqual(['Room', 'general']);
	fireEvent.click(screen.getByText('general'));
	// The frame of `beforeEach` is still mounted as well. The query throws if it finds two
	// matches, so just one sheet has opened.
	expect(isOpen()).toBe(true);
});

test('a press that began before the sheet was there is none of its rows', () => {
	const onPress = jest.fn();
	// The finger goes down before the sheet exists and comes up afterwards, so the click that
	// follows belongs to the earlier press.
	fireEvent.pointerDown(document.body);
	act(() => showActionSheetRef({ name: 'Message actions', options: [{ title: 'Report', onPress }] }));
	const row = screen.getByRole('button', { name: 'Report' });
	fireEvent.pointerUp(document.body);
	fireEvent.click(row);
	expect(onPress).not.toHaveBeenCalled();

	// A press that begins on the row itself counts, so the row isn't blocked for good.
	fireEvent.pointerDown(row);
	fireEvent.pointerUp(row);
	fireEvent.click(row);
	expect(onPress).toHaveBeenCalledTimes(1);
});

const RoomBelow = () => <Text>{`${useSafeAreaInsets().bottom} left`}</Text>;

test("nothing that a sheet holds lies under the device's own bar, and none of it makes room once more", () => {
	// Removes the usual frame, so that the only sheet is the one whose provider stands within the
	// insets given here.
	cleanup();
	render(
		<ComponentFrame store={mockedStore}>
			<SafeAreaInsetsContext.Provider value={{ top: 0, right: 0, bottom: 34, left: 0 }}>
				<ActionSheetProvider>{null}</ActionSheetProvider>
			</SafeAreaInsetsContext.Provider>
		</ComponentFrame>
	);
	act(() => showActionSheetRef({ name: 'Room', children: <RoomBelow /> }));
	// The content sees an inset of 0, while the spacer right after it takes up the full 34.
	const below = screen.getByText('0 left').nextElementSibling;
	expect(below && getComputedStyle(below).height).toBe('34px');
});
