/*
 * Shows the mark of a pinned message, and the same mark where pinned is explicitly false and not
 * just left out.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Pinned as PinnedMark } from '../../RightIcons';
import { StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/Pinned' } satisfies StoryGroup;

export const Pinned = () => (
	<StoryWrapper item={{ msg: 'Pinned message', pinned: true }}>
		<PinnedMark />
	</StoryWrapper>
);

export const PinnedHidden = () => (
	<StoryWrapper item={{ msg: 'Regular message', pinned: false }}>
		<PinnedMark />
	</StoryWrapper>
);
