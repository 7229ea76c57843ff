/*
 * Shows the unread badge in its sizes, with short and long counts, and with each kind of mention.
 * The stories set badges side by side in one evenly spaced row, so that differences in width and
 * colour are seen at a glance.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { InAllThemes } from '@/stories/InTheme';
import type { StoryGroup } from '@/stories/storyFile';
import { UnreadBadge } from '.';

export default { title: 'Unread Badge' } satisfies StoryGroup;

/**
 * One thread is enough, and the same list serves all three thread props.
 */
const THREADS = ['1'];

const StoryTester = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

const styles = StyleSheet.create({
	row: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-evenly' }
});

export const All = () => (
	<StoryTester>
		<UnreadBadge unread={9} small />
		<UnreadBadge unread={999} small />
		<UnreadBadge unread={9} />
		<UnreadBadge unread={9999} />
		<UnreadBadge unread={9} userMentions={1} />
		<UnreadBadge unread={9} groupMentions={1} />
		<UnreadBadge unread={9} tunread={THREADS} />
	</StoryTester>
);

export const Small = () => (
	<StoryTester>
		<UnreadBadge unread={9} small />
		<UnreadBadge unread={999} small />
	</StoryTester>
);

export const Normal = () => (
	<StoryTester>
		<UnreadBadge unread={9} />
		<UnreadBadge unread={9999} />
	</StoryTester>
);

/**
 * The count stays 1 throughout, so only the mentions and threads can make a difference. The fourth
 * has user and group mentions at once, which shows the one that prevails.
 */
export const DifferentMentionTypes = () => (
	<StoryTester>
		<UnreadBadge unread={1} />
		<UnreadBadge unread={1} userMentions={1} />
		<UnreadBadge unread={1} groupMentions={1} />
		<UnreadBadge unread={1} userMentions={1} groupMentions={1} />
		<UnreadBadge unread={1} tunread={THREADS} />
		<UnreadBadge unread={1} tunreadUser={THREADS} />
		<UnreadBadge unread={1} tunreadGroup={THREADS} />
	</StoryTester>
);

/**
 * The last badge gets threads but no `unread`, unlike those in the other stories.
 */
export const Themes = () => (
	<InAllThemes>
		<StoryTester>
			<UnreadBadge unread={1} />
			<UnreadBadge unread={1} userMentions={1} />
			<UnreadBadge unread={1} groupMentions={1} />
			<UnreadBadge tunread={THREADS} />
		</StoryTester>
	</InAllThemes>
);
