/*
 * Shows the mark of an encrypted message, and the same mark for a plain one. Both get the same
 * room with its handler, so only the message type decides between them.
 */
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import type { StoryGroup } from '@/stories/storyFile';
import { Encrypted as EncryptedMark } from '../../RightIcons';
import { nothing, StoryWrapper } from '../StoryWrapper';

export default { title: 'Message/RightIcons/Encrypted' } satisfies StoryGroup;

const room = { onEncryptedPress: nothing };

export const Encrypted = () => (
	<StoryWrapper room={room} item={{ msg: 'Encrypted message', t: E2E_MESSAGE_TYPE }}>
		<EncryptedMark />
	</StoryWrapper>
);

export const EncryptedHidden = () => (
	<StoryWrapper room={room} item={{ msg: 'Plain message' }}>
		<EncryptedMark />
	</StoryWrapper>
);
