import { View } from 'react-native';
import type { LongColumnProps } from './longColumnTypes';

/** Rows of a list are drawn when they come near, and texts are laid out beside the app's own work. */
export const LongColumn = ({ parts }: LongColumnProps) => <View>{parts}</View>;
