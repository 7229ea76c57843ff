/*
 * Shows the whole call screen in the states of a call, once in the size of a phone and once in
 * that of a tablet. Each story puts a partial call state into the store through a decorator, and
 * the screen reads it from there, as it takes no props. All of them stand inside a navigation,
 * which the screen's hooks need.
 */
import { View } from 'react-native';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import type { CallStoreState } from '@/media-signaling/callStore';
import { AtLeast } from '@/stories/AtLeast';
import { fixedLayout } from '@/stories/fixedLayout';
import { InNavigation } from '@/stories/InNavigation';
import type { Story, StoryDecorator, StoryGroup } from '@/stories/storyFile';
import { withVoiceCall } from '@/stories/voiceCall';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { MIN_WIDTH_MASTER_DETAIL_LAYOUT } from '@/theme/sizes';
import { CallView } from '.';

/**
 * Narrower than high, so the controls stand in two rows.
 */
const phone = fixedLayout(1, 350, 800);
/** From here on the controls stand in one row. */
const tablet = fixedLayout(1, MIN_WIDTH_MASTER_DETAIL_LAYOUT, 800);

export default {
	title: 'CallView',
	component: CallView,
	decorators: [
		Story => (
			<ResponsiveLayoutContext.Provider value={phone}>
				<InNavigation>
					<View style={{ flex: 1 }}>
						<Story />
					</View>
				</InNavigation>
			</ResponsiveLayoutContext.Provider>
		)
	]
} satisfies StoryGroup;

/**
 * The group's decorator has set the phone's layout already. This provider is nearer to the screen,
 * so its value wins.
 */
const TabletCallView = () => (
	<ResponsiveLayoutContext.Provider value={tablet}>
		<AtLeast width={tablet.width}>
			<CallView />
		</AtLeast>
	</ResponsiveLayoutContext.Provider>
);

/** What the key pad opens in. */
const withSheet: StoryDecorator = Story => (
	<ActionSheetProvider>
		<Story />
	</ActionSheetProvider>
);

type State = Partial<CallStoreState>;

/**
 * What a state leaves out is up to withVoiceCall.
 */
const onPhone = (state: State): Story => ({ render: CallView, decorators: [withVoiceCall(state)] });
const onTablet = (state: State): Story => ({ render: TabletCallView, decorators: [withVoiceCall(state)] });

/**
 * A fixed start in milliseconds. Date.UTC counts months from 0, so 3 means April.
 */
const connected: State = { callStartTime: Date.UTC(2024, 3, 17, 7, 58, 59) };
/**
 * With 'accepted' the call still counts as on its way: hold, mute and dialpad are disabled, and
 * the red button reads 'Cancel'.
 */
const connecting: State = { callState: 'accepted', callStartTime: null };
const muted: State = { isMuted: true };
const onHold: State = { isOnHold: true };
const speakerOn: State = { isSpeakerOn: true };

export const ConnectedCall = onPhone(connected);
export const ConnectingCall = onPhone(connecting);
export const MutedCall = onPhone(muted);
export const OnHoldCall = onPhone(onHold);
/**
 * The two states set different fields, so neither overwrites the other.
 */
export const MutedAndOnHold = onPhone({ ...muted, ...onHold });
export const SpeakerOn = onPhone(speakerOn);
/**
 * The only stories with a sheet, for the dialpad button to open its keys in.
 */
export const WithDialpad: Story = { render: CallView, decorators: [withVoiceCall(), withSheet] };
export const TabletConnectedCall = onTablet(connected);
export const TabletConnectingCall = onTablet(connecting);
export const TabletMutedCall = onTablet(muted);
export const TabletOnHoldCall = onTablet(onHold);
export const TabletMutedAndOnHold = onTablet({ ...muted, ...onHold });
export const TabletSpeakerOn = onTablet(speakerOn);
export const TabletWithDialpad: Story = { render: TabletCallView, decorators: [withVoiceCall(), withSheet] };
