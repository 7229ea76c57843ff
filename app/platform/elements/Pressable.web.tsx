import type { ComponentProps } from 'react';
import { type Insets, StyleSheet, Pressable as SystemPressable, View } from 'react-native';
import { describedBy } from './hints.web';

export type { PressableProps } from 'react-native';

/**
 * A page knows no `hitSlop`, and small buttons are hard to hit by finger, so that an unseen child reaches as far. Nor
 * does it know hints for screen readers.
 */
export function Pressable({ hitSlop, accessibilityHint, children, ...rest }: ComponentProps<typeof SystemPressable>) {
	// Without this a picture to press would have no role here.
	const role = rest.accessibilityRole === 'imagebutton' ? 'button' : rest.accessibilityRole;
	return (
		<SystemPressable {...rest} accessibilityRole={role} {...describedBy(accessibilityHint)}>
			{state => (
				<>
					{!!hitSlop && !rest.disabled && <View style={[styles.area, around(hitSlop)]} />}
					{typeof children === 'function' ? children(state) : children}
				</>
			)}
		</SystemPressable>
	);
}

function around(hitSlop: number | Insets): Insets {
	if (typeof hitSlop === 'number') return { top: -hitSlop, right: -hitSlop, bottom: -hitSlop, left: -hitSlop };
	const { top = 0, right = 0, bottom = 0, left = 0 } = hitSlop;
	return { top: -top, right: -right, bottom: -bottom, left: -left };
}

const styles = StyleSheet.create({ area: { position: 'absolute' } });
