import { View } from 'react-native';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import type { StoryGroup } from '@/stories/storyFile';
import { CreateCall } from './CreateCall';
import { alma, withSearch } from './fixtures';

export default {
	title: 'NewMediaCall/CreateCall',
	component: CreateCall,
	decorators: [
		Story => (
			<View style={{ padding: 16 }}>
				<Story />
			</View>
		)
	]
} satisfies StoryGroup;

// There is nobody to call in the catalogue, whichever story has the button.
mediaSessionInstance.startCall = async () => {};

export const Disabled = () => <CreateCall />;
export const Enabled = { render: CreateCall, decorators: [withSearch({ selectedPeer: alma })] };
