/*
 * Shows Chip with and without a picture, a press handler and the full width. ChipWrapped keeps the
 * chip from stretching, so its natural width can be seen.
 */
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { Chip } from '.';

export default { title: 'Chip' } satisfies StoryGroup;

/** Leaves the chip its own width. */
const ChipWrapped = (props: ComponentProps<typeof Chip>) => (
	<View style={{ flex: 1, alignItems: 'flex-start' }}>
		<Chip {...props} />
	</View>
);

/**
 * Does nothing when pressed, but its presence alone makes the chip show the close icon.
 */
const nothing = () => {};

/**
 * With a string pattern, replace changes only the first space.
 */
export const ChipText = () => <ChipWrapped avatar={BOT.username} text={BOT.name.replace(' ', '.')} onPress={nothing} />;
export const ChipWithShortText = () => <ChipWrapped avatar={BOT.username} text='Short' onPress={nothing} />;
export const ChipWithoutAvatar = () => <ChipWrapped text='Without Avatar' onPress={nothing} />;
export const ChipWithoutIcon = () => <ChipWrapped avatar={BOT.username} text='Without Icon' />;
export const ChipWithoutAvatarAndIcon = () => <ChipWrapped text='Without Avatar and Icon' />;
/**
 * Lifts the limit on the text's width, yet the text still stays on one line.
 */
export const ChipFullWidth = () => (
	<ChipWrapped text='Full Width Text With Long Text That Should Be Wrapped' fullWidth />
);
