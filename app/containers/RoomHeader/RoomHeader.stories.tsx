/*
 * Shows the header by itself in a bar, with its lines, icons, typing names, threads, themes and
 * statuses. The stories use the plain Header, not the container that reads the store, so presence,
 * typing and expiry are given by hand. A local wrapper fills in the size of the window and a few
 * defaults.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { alert } from '@/platform/window/alert';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { accessAttributes } from '@/stories/accessAttributes';
import { InAllThemes } from '@/stories/InTheme';
import { longText } from '@/stories/longText';
import type { StoryGroup } from '@/stories/storyFile';
import { useTheme } from '@/theme/ThemeContext';
import { Header } from './Header';

export default { title: 'RoomHeader' } satisfies StoryGroup;

/** In a bar as high as that of a screen. */
function RoomHeader(props: Partial<ComponentProps<typeof Header>>) {
	// Colours are read here, inside whatever theme surrounds the story, so the bar changes along
	// with the header. The story's props are spread last and win over the defaults. The test ID
	// follows the title that a story passes, and is missing where the default title is used.
	const { colors } = useTheme();
	const { width, height } = useWindowMetrics();
	return (
		<View style={[styles.bar, { backgroundColor: colors.surfaceNeutral }]}>
			<Header
				width={width}
				height={height}
				title='title'
				type='p'
				testID={props.title}
				onPress={() => alert('header pressed!')}
				{...props}
			/>
		</View>
	);
}

/**
 * Long texts in either line and in both show how each is cut off and whether the bar keeps its
 * height.
 */
export const TitleSubtitle = () => (
	<>
		<RoomHeader title='title' type='p' />
		<RoomHeader title={longText} type='p' />
		<RoomHeader subtitle='subtitle' />
		<RoomHeader subtitle={longText} />
		<RoomHeader title={longText} subtitle={longText} />
	</>
);

/**
 * The discussion keeps the default type of a private channel; its parent room alone changes the
 * icon. The last two rows differ in being a team, with the same access attributes.
 */
export const Icons = () => (
	<>
		<RoomHeader title='private channel' type='p' />
		<RoomHeader title='public channel' type='c' />
		<RoomHeader title='discussion' prid='asd' />
		<RoomHeader title='omnichannel' type='l' />
		<RoomHeader title='private team' type='p' teamMain />
		<RoomHeader title='public team' type='c' teamMain />
		<RoomHeader title='group dm' type='d' isGroupChat />
		<RoomHeader title='online dm' type='d' roomUserId='user' status='online' />
		<RoomHeader title='away dm' type='d' roomUserId='user' status='away' />
		<RoomHeader title='busy dm' type='d' roomUserId='user' status='busy' />
		<RoomHeader title='loading dm' type='d' roomUserId='user' status='loading' />
		<RoomHeader title='offline dm' type='d' roomUserId='user' />
		<RoomHeader title='classified' type='p' abacAttributes={accessAttributes} />
		<RoomHeader title='classified' type='p' abacAttributes={accessAttributes} teamMain />
	</>
);

/**
 * One, two and five names cover the three wordings: a single name with "is", two joined by "and",
 * and a list that may be too long for the line.
 */
export const Typing = () => (
	<>
		<RoomHeader usersTyping={['user 1']} />
		<RoomHeader usersTyping={['user 1', 'user 2']} />
		<RoomHeader usersTyping={['user 1', 'user 2', 'user 3', 'user 4', 'user 5']} />
	</>
);

/**
 * The second title has line breaks and a heading sign, because a thread is titled by a message and
 * goes through the markdown preview.
 */
export const Thread = () => (
	<>
		<RoomHeader tmid='123' parentTitle='parent title' />
		<RoomHeader tmid='123' title={'markdown\npreview\n#3\n4\n5'} parentTitle={longText} />
	</>
);

/**
 * The subtitle is there so that the colours of both lines can be compared.
 */
export const Themes = () => (
	<InAllThemes>
		<RoomHeader subtitle='subtitle' />
	</InAllThemes>
);

const person = { title: 'Petra Lindt', type: 'd' };
const HOUR = 3_600_000;
/**
 * Negative hours lie in the past: -1 gives the time 3,600,000 milliseconds ago.
 */
const inHours = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString();

export function DM_Status() {
	// Kept in state, so that the times are worked out once and a redraw doesn't move them. The
	// outer brackets take the state, the inner ones its two times.
	const [[soon, before]] = useState(() => [inHours(1), inHours(-1)]);
	return (
		<>
			<RoomHeader {...person} roomUserId='user1' subtitle='Online' status='online' />
			<RoomHeader {...person} roomUserId='user2' subtitle='Away' status='away' />
			<RoomHeader {...person} roomUserId='user3' subtitle='Busy' status='busy' />
			<RoomHeader {...person} roomUserId='user4' subtitle='Offline' status='offline' />
			<RoomHeader {...person} roomUserId='user5' subtitle='In a meeting' status='online' />
			<RoomHeader
				{...person}
				roomUserId='user6'
				subtitle='In a meeting'
				status='online'
				statusExpiresAt='2030-06-15T19:00:00.000Z'
			/>
			<RoomHeader
				{...person}
				roomUserId='user9'
				subtitle='having lunch (clock icon should be visible)'
				status='away'
				statusExpiresAt={soon}
			/>
			<RoomHeader
				{...person}
				roomUserId='user8'
				subtitle='In a meeting (past expiry — clock icon should be hidden)'
				status='online'
				statusExpiresAt={before}
			/>
		</>
	);
}

/**
 * The header inside has flex 1, so the row direction lets it fill the width.
 */
const styles = StyleSheet.create({ bar: { flexDirection: 'row', width: '100%', minHeight: 48 } });
