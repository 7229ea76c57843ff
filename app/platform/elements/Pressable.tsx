import type { ComponentProps } from 'react';
import { Pressable as SystemPressable } from 'react-native';
import { forgetLastPress, useFirstMoment } from '../input/firstMoment';

export type { PressableProps } from 'react-native';

/** Takes no second press that is meant for what stood there before. */
export function Pressable({ onLongPress, onPress, onPressIn, ...rest }: ComponentProps<typeof SystemPressable>) {
	const isTooEarly = useFirstMoment();
	return (
		<SystemPressable
			{...rest}
			onLongPress={
				onLongPress &&
				(event => {
					forgetLastPress();
					onLongPress(event);
				})
			}
			onPress={onPress && (event => !isTooEarly(event) && onPress(event))}
			onPressIn={onPressIn && (event => !isTooEarly(event) && onPressIn(event))}
		/>
	);
}
