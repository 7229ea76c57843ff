/*
 * Shows the row of buttons for a person in several situations. A shared wrapper supplies a full
 * set of props with handlers that do nothing, and each story overrides only what it is about.
 */
import type { ComponentProps } from 'react';
import { View } from 'react-native';
import { selectServerRequest } from '@/store/actions/server';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { mockedStore } from '@/stories/mockedStore';
import { ALMA } from '@/stories/people';
import type { StoryGroup } from '@/stories/storyFile';
import { withCallRights } from '@/stories/voiceCall';
import { withState } from '@/stories/withState';
import { storyRoom } from '../storyRoom';
import { RoomInfoButtons } from './RoomInfoButtons';

export default {
	title: 'RoomInfoView/RoomInfoButtons',
	component: RoomInfoButtons,
	decorators: [withCallRights]
} satisfies StoryGroup;

const nothing = () => {};

/**
 * The story's own props are spread last, so that they win over the ones above.
 */
const Buttons = (props: Partial<ComponentProps<typeof RoomInfoButtons>>) => (
	<View style={{ padding: 24, minHeight: 200 }}>
		<RoomInfoButtons
			room={storyRoom}
			isStored
			roomFromRid={undefined}
			fromRid={storyRoom.rid}
			isDirect
			itsMe={false}
			user={ALMA}
			userId='user123'
			handleCreateDirectMessage={nothing}
			handleIgnoreUser={nothing}
			handleBlockUser={nothing}
			handleReportUser={nothing}
			{...props}
		/>
	</View>
);

/**
 * The version goes through the mocked store and not through props, as the component takes none.
 */
const withVersion = (version: string) =>
	withState(() => mockedStore.dispatch(selectServerRequest(DEMO_WORKSPACE, version)));

/**
 * Reporting asks for at least 6.4.0: 8.0.0 is above that, and the 5.0.0 of the last story below.
 */
export const Default = { render: () => <Buttons />, decorators: [withVersion('8.0.0')] };
/**
 * Calling by voice, ignoring, blocking and reporting are all left out for the user's own profile.
 */
export const ItsMe = () => <Buttons itsMe userId='abc' />;
/**
 * With a room to come from, the video call is left out, and blocking and ignoring look at that
 * room.
 */
export const WithRoomFromRid = () => <Buttons roomFromRid={storyRoom} />;
export const WithBlockedUser = () => <Buttons room={{ ...storyRoom, blocker: true }} />;

/** Nobody could be reported yet. */
export const OlderServer = { render: () => <Buttons />, decorators: [withVersion('5.0.0')] };
