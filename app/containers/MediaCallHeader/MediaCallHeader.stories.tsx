/*
 * Shows the header without a call and in several states of one. The stories with a call come from
 * inCall, which wraps the header in a decorator that is given the state of a voice call.
 */
import { View } from 'react-native';
import type { CallStoreState } from '@/media-signaling/callStore';
import { ALMA } from '@/stories/people';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withVoiceCall } from '@/stories/voiceCall';
import { MediaCallHeader } from '.';

export default {
	title: 'MediaCallHeader',
	component: MediaCallHeader,
	decorators: [
		Story => (
			<View style={{ flex: 1 }}>
				<Story />
			</View>
		)
	]
} satisfies StoryGroup;

/**
 * The given state is spread last and so wins over the defaults: `{ focused: false }` keeps the
 * contact and the room and changes the focus alone.
 */
const inCall = (state?: Partial<CallStoreState>): Story => ({
	render: MediaCallHeader,
	decorators: [
		withVoiceCall({
			contact: { id: 'user-1', displayName: ALMA.name, username: ALMA.username, sipExtension: '' },
			roomId: 'story-room-rid',
			focused: true,
			...state
		})
	]
});

/** As high as the status bar, which a browser doesn't have. */
export const NoCall = () => <MediaCallHeader />;
export const ActiveCall = inCall();
/**
 * Neither 'ringing' nor 'active', so the subtitle says that the call is connecting and the title
 * has no timer.
 */
export const ConnectingCall = inCall({ callState: 'accepted', callStartTime: null });
export const Focused = inCall({ focused: true });
export const Collapsed = inCall({ focused: false });
export const WithRemoteHeld = inCall({ remoteHeld: true });
export const WithRemoteMuted = inCall({ remoteMute: true });
