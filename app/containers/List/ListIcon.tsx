/*
 * Centres a glyph in a box of its own, at the common icon size unless the caller gives another.
 */
import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { ICON_SIZE } from './sizes';

export interface ListIconProps {
	name: IconName;
	color?: string;
	size?: number;
	/** Of the box around the glyph. */
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

/**
 * `style` goes to the box and the other props to the glyph, so the box can be turned or padded
 * without touching `size`.
 */
export const ListIcon = memo(({ name, color, size = ICON_SIZE, style, testID }: ListIconProps) => (
	<View style={[styles.box, style]}>
		<CustomIcon name={name} color={color} size={size} testID={testID} />
	</View>
));
ListIcon.displayName = 'List.Icon';

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center' } });
