/*
 * Shows the mark of an edited message, and the same mark for a message without editedBy. Apart
 * from the text, that field is all that differs.
 */
import { BOT } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { Edited as EditedMark } from '../../RightIcons';
import { StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/Edited' } satisfies StoryGroup;

export const Edited = () => (
	<StoryWrapper item={{ msg: 'Edited message', editedBy: { username: BOT.username } }}>
		<EditedMark />
	</StoryWrapper>
);

export const EditedHidden = () => (
	<StoryWrapper item={{ msg: 'Untouched message' }}>
		<EditedMark />
	</StoryWrapper>
);
