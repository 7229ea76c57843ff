/*
 * Shows the other party of a call, who comes from the call store and not from props.
 */
import { View } from 'react-native';
import { ALAN } from '@/stories/people';
import type { StoryGroup } from '@/stories/storyFile';
import { withVoiceCall } from '@/stories/voiceCall';
import { CallerInfo } from './CallerInfo';

export default {
	title: 'CallView/CallerInfo',
	component: CallerInfo,
	decorators: [
		Story => (
			<View style={{ flex: 1, minHeight: 300, padding: 24 }}>
				<Story />
			</View>
		),
		withVoiceCall()
	]
} satisfies StoryGroup;

export const Default = () => <CallerInfo />;

/**
 * Without a display name the line under the avatar falls back to the username.
 */
export const UsernameOnly = {
	render: CallerInfo,
	decorators: [withVoiceCall({ contact: { username: ALAN.username } })]
};
