/*
 * Props that both platforms' camera pictures share, each with its own stream type.
 */
import type { StyleProp, ViewStyle } from 'react-native';

export interface CameraPictureProps<Camera> {
	readonly camera: Camera;
	readonly style?: StyleProp<ViewStyle>;
}
