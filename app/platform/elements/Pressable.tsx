/*
 * The handlers from useMeantPresses are spread last, so that they take the place of those in the
 * props.
 */
import { Pressable as SystemPressable } from 'react-native';
import { useMeantPresses } from '../input/firstMoment';
import type { PressableProps } from './pressableTypes';

export type { PressableProps } from './pressableTypes';

export const Pressable = ({ wayOut, ...rest }: PressableProps) => (
	<SystemPressable {...rest} {...useMeantPresses(rest, wayOut)} />
);
