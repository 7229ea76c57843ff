/*
 * Adds an optional `wayOut` to the props of React Native's `Pressable`.
 */
import type { ComponentProps } from 'react';
import type { Pressable } from 'react-native';
import type { WayOut } from '../input/firstMoment';

export interface PressableProps extends ComponentProps<typeof Pressable> {
	wayOut?: WayOut;
}
