import { type SyntheticEvent, useEffect, useLayoutEffect, useState } from 'react';
import { type AccessibilityRole, type Insets, StyleSheet, View } from 'react-native';
import PressResponder from 'react-native-web/dist/modules/usePressEvents/PressResponder';
import { useMeantPresses } from '../input/firstMoment';
import { isPressScrolled } from '../input/scrolledPress.web';
import { Box } from './Box';
import { describedBy } from './hints.web';
import type { PressableProps } from './pressableTypes';

export type { PressableProps } from './pressableTypes';

type ResponderEvent = SyntheticEvent<Element, Event>;
type PageHandler = (event: SyntheticEvent) => void;

/** A picture to press would have no role, and a heading to press, which lies in a heading here, wouldn't sound like a button. */
const roleOnPage: Partial<Record<AccessibilityRole, AccessibilityRole>> = { imagebutton: 'button', header: 'button' };

/** What else a page tells of an element, beyond React Native's types. */
interface PageHandlers {
	onContextMenu?: PageHandler;
	onKeyDown?: PageHandler;
	onFocus?: PageHandler | null;
	onBlur?: PageHandler | null;
}

/**
 * The library's own pressable area also follows the pointer and the focus, is drawn anew for each of them, and takes
 * twice the time to be made. Nothing here asks for that, and a room opens with dozens of these.
 *
 * A page knows no `hitSlop`, and small buttons are hard to hit by finger, so that an unseen child reaches as far. Nor
 * does it know hints for screen readers.
 */
export function Pressable({
	children,
	disabled,
	style,
	hitSlop,
	tabIndex,
	accessibilityHint,
	accessibilityRole,
	accessibilityState,
	delayLongPress,
	onLongPress,
	onPress,
	onPressIn,
	onPressOut,
	android_ripple: _ripple,
	wayOut,
	...rest
}: PressableProps) {
	const [pressed, setPressed] = useState(false);
	const presses = useMeantPresses({ onPress, onPressIn, onLongPress }, wayOut);
	const events = usePressEvents({
		delayLongPress,
		disabled,
		onLongPress: presses.onLongPress,
		onPress: presses.onPress,
		onPressChange: setPressed,
		onPressStart: presses.onPressIn,
		onPressEnd: onPressOut
	});
	const own = rest as PageHandlers;
	const state = { pressed, hovered: false };
	const onPage: object = {
		...events,
		...describedBy(accessibilityHint),
		'aria-disabled': disabled,
		'aria-pressed': accessibilityState?.selected,
		onContextMenu: inTurn(events.onContextMenu, own.onContextMenu),
		onKeyDown: inTurn(events.onKeyDown, own.onKeyDown),
		onFocus: ofItself(own.onFocus),
		onBlur: ofItself(own.onBlur)
	};
	return (
		<View
			{...rest}
			{...onPage}
			tabIndex={tabIndex ?? (disabled ? -1 : 0)}
			accessibilityRole={accessibilityRole && (roleOnPage[accessibilityRole] ?? accessibilityRole)}
			style={[disabled ? styles.disabled : styles.active, typeof style === 'function' ? style(state) : style]}
		>
			{!!hitSlop && !disabled && <Box style={[styles.area, around(hitSlop)]} />}
			{typeof children === 'function' ? children(state) : children}
		</View>
	);
}

/** The library's own hook hears later than the page shows it that a button can be pressed, and loses a quick press. */
function usePressEvents(config: object) {
	const [responder] = useState(() => new PressResponder(config));
	useLayoutEffect(() => responder.configure(config));
	useEffect(() => () => responder.reset(), [responder]);
	const handlers = responder.getEventHandlers();
	return {
		...handlers,
		onResponderTerminationRequest: (event: ResponderEvent) =>
			!isPressScrolled(event) && handlers.onResponderTerminationRequest(event)
	};
}

const inTurn = (first: PageHandler, second: PageHandler | undefined): PageHandler =>
	second
		? event => {
				first(event);
				second(event);
			}
		: first;

/** On a page the events of what lies inside arrive here, too. */
const ofItself = (handler: PageHandler | null | undefined): PageHandler | undefined =>
	handler ? event => event.target === event.currentTarget && handler(event) : undefined;

function around(hitSlop: number | Insets): Insets {
	if (typeof hitSlop === 'number') return { top: -hitSlop, right: -hitSlop, bottom: -hitSlop, left: -hitSlop };
	const { top = 0, right = 0, bottom = 0, left = 0 } = hitSlop;
	return { top: -top, right: -right, bottom: -bottom, left: -left };
}

const styles = StyleSheet.create({
	area: { position: 'absolute' },
	active: { cursor: 'pointer', touchAction: 'manipulation' } as object,
	disabled: { pointerEvents: 'box-none' }
});
