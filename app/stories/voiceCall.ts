import { type CallStoreState, useCallStore } from '@/media-signaling/callStore';
import { appStart } from '@/store/actions/app';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { addSettings } from '@/store/actions/settings';
import { RootEnum } from '@/store/enums';
import { mockedStore } from './mockedStore';
import { ALMA } from './people';
import type { StoryDecorator } from './storyFile';
import { withState } from './withState';

/** Nobody is at the other end. Of a real call the store hears by its events what has become of the microphone. */
const call: CallStoreState['call'] = {
	localParticipant: {
		setMuted: isMuted => useCallStore.setState({ isMuted }),
		setHeld: isOnHold => useCallStore.setState({ isOnHold })
	},
	hangup() {},
	sendDTMF() {}
};

/** In milliseconds. */
const TALKING_FOR = 83_000;

/** For stories that show a voice call. It has been answered, unless they say otherwise. */
export const withVoiceCall = (state: Partial<CallStoreState> = {}): StoryDecorator =>
	withState(() => {
		// Elsewhere, a call leads to no room.
		mockedStore.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
		useCallStore.setState({
			call,
			callId: 'test-id',
			callState: 'active',
			callStartTime: Date.now() - TALKING_FOR,
			contact: { displayName: ALMA.name, username: ALMA.username, sipExtension: '2244' },
			...state
		});
	});

/** For stories whose user may call whom they like. */
export const withCallRights = withState(() => {
	mockedStore.dispatch(addSettings({ VideoConf_Enable_DMs: true }));
	mockedStore.dispatch(
		setPermissions({
			'allow-internal-voice-calls': ['user'],
			'allow-external-voice-calls': ['user'],
			'call-management': ['user']
		})
	);
	mockedStore.dispatch(setUser({ roles: ['user'] }));
});
