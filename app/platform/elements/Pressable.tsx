import { Pressable as SystemPressable } from 'react-native';
import { forgetLastPress, useFirstMoment } from '../input/firstMoment';
import type { PressableProps } from './pressableTypes';

export type { PressableProps } from './pressableTypes';

/** Takes no second press that is meant for what stood there before. */
export function Pressable({ onLongPress, onPress, onPressIn, wayOut, ...rest }: PressableProps) {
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
			onPress={onPress && (event => !isTooEarly(event, wayOut) && onPress(event))}
			onPressIn={onPressIn && (event => !isTooEarly(event, wayOut) && onPressIn(event))}
		/>
	);
}
