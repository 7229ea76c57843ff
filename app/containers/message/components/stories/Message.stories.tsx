import { ScrollView } from 'react-native';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { updateSettings } from '@/store/actions/settings';
import { InNavigation } from '@/stories/InNavigation';
import { mockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { themes } from '@/theme/colors';
import { storyEmojis } from './fixtures';

function prepare(): void {
	mockedStore.dispatch(updateSettings('API_Embed', true));
	mockedStore.dispatch(setCustomEmojis(storyEmojis));
}

export default {
	title: 'Message',
	decorators: [
		Story => (
			<InNavigation>
				<ScrollView style={{ backgroundColor: themes.light.surfaceRoom }}>
					<Story />
				</ScrollView>
			</InNavigation>
		),
		withState(prepare)
	]
} satisfies StoryGroup;

export { Message } from './storyMessage';
