/*
 * Shows the option list with telephone and user rows mixed, under the rights that the list asks
 * for before it offers numbers.
 */
import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { withCallRights } from '@/stories/voiceCall';
import { alan, alma, longLabel, telephone, withSearch } from './fixtures';
import { PeerList } from './PeerList';

export default { title: 'NewMediaCall/PeerList', component: PeerList } satisfies StoryGroup;

const extension = { ...telephone, value: '+4930901820455', label: '+49 30 90182-0455' };

/**
 * alan gets another value because longLabel has 'user-2' too, and the list would have the key
 * 'user:user-2' twice.
 */
export const All = {
	render: () => (
		<View style={{ padding: 16 }}>
			<PeerList />
		</View>
	),
	decorators: [withSearch({ options: [extension, alma, longLabel, { ...alan, value: 'user-3' }] }), withCallRights]
};
