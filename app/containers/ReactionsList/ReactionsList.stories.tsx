/*
 * Shows the same reactions in two stories, once with usernames and once with display names. Each
 * story fills the shared mocked store through `withState` with the name setting and the custom
 * emojis.
 */
import { StyleSheet, View } from 'react-native';
import { storyEmojis } from '@/containers/message/components/stories/fixtures';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { updateSettings } from '@/store/actions/settings';
import { BOT } from '@/stories/demoWorkspace';
import { mockedStore } from '@/stories/mockedStore';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { ReactionsList } from '.';

export default { title: 'ReactionsList' } satisfies StoryGroup;

const person = { username: 'petra.lindt', name: 'Petra Lindt' };

/**
 * Usernames and names come from the same people in the same order, as `UsersList` finds a name by
 * the index of its username.
 */
const reaction = (name: string, ...people: (typeof person)[]) => ({
	emoji: `:${name}:`,
	_id: name,
	usernames: people.map(({ username }) => username),
	names: people.map(one => one.name)
});

/**
 * With one and with two people, so that the singular and the plural text both appear.
 */
const reactions = [
	reaction('dancefloor', BOT, person),
	reaction('spark_ship', BOT, person),
	reaction('comet_ship', BOT),
	reaction('grinning', person),
	reaction('tada', person)
];

const story = (useRealName: boolean): Story => ({
	render: () => (
		<View style={styles.frame}>
			<ReactionsList reactions={reactions} />
		</View>
	),
	decorators: [
		withState(() => {
			// Set in both stories, also to false, as the store would otherwise keep what the other
			// one has left.
			mockedStore.dispatch(updateSettings('UI_Use_Real_Name', useRealName));
			mockedStore.dispatch(setCustomEmojis(storyEmojis));
		})
	]
});

export const ReactionsListStory = story(false);
export const ReactionsListFullName = story(true);

const styles = StyleSheet.create({ frame: { flex: 1, marginVertical: 10 } });
