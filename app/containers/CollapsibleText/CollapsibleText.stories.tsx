/*
 * Shows CollapsibleText with a short text and with longer ones limited to one and two lines.
 */
import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { CollapsibleText } from '.';

export default { title: 'Collapsible Text' } satisfies StoryGroup;

const BEGINNING = 'Lorem ipsum dolor sit amet';
const TEXT = `${BEGINNING}, consectetur adipiscing elit. Ut enim ad minim veniam. Excepteur sint occaecat cupidatat non.`;

/**
 * The longer messages start with their own limit, so each can be told apart on screen.
 */
export const Item = () => (
	<View style={{ padding: 16, gap: 16 }}>
		<CollapsibleText linesToTruncate={1} msg={BEGINNING} />
		<CollapsibleText linesToTruncate={1} msg={`linesToTruncate: 1 - ${TEXT}`} />
		<CollapsibleText linesToTruncate={2} msg={`linesToTruncate: 2 - ${TEXT}`} />
	</View>
);
