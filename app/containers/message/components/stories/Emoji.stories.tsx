/*
 * Shows one standard and one custom emoji, each from its text between colons. The emoji needs only
 * a redux store around it, so Provider is used directly and not StoryWrapper.
 */
import { StyleSheet, View } from 'react-native';
import { Provider } from 'react-redux';
import { Emoji as EmojiItself } from '@/containers/ReactionsList/Emoji';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { selectServerRequest } from '@/store/actions/server';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { createMockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';

export default { title: 'Message/Emoji' } satisfies StoryGroup;

/**
 * Called twice on purpose: custom emojis are dispatched to one store only, and a shared one would
 * give them to both stories.
 */
function createServerStore() {
	const store = createMockedStore();
	store.dispatch(selectServerRequest(DEMO_WORKSPACE, '7.0.0'));
	return store;
}

const plainWorkspace = createServerStore();
const workspaceWithEmoji = createServerStore();
// The key, the name and the text between the colons in EmojiCustom are the same word; rename them
// together.
workspaceWithEmoji.dispatch(setCustomEmojis({ spark_ship: { name: 'spark_ship', extension: 'png' } }));

interface ShownEmojiProps {
	store: typeof plainWorkspace;
	content: string;
}

const ShownEmoji = ({ store, content }: ShownEmojiProps) => (
	<Provider store={store}>
		<View style={styles.frame}>
			<EmojiItself content={content} standardEmojiStyle={styles.standard} customEmojiStyle={styles.custom} />
		</View>
	</Provider>
);

const styles = StyleSheet.create({
	frame: { padding: 10 },
	standard: { fontSize: 30 },
	custom: { width: 30, height: 30 }
});

export const Emoji = () => <ShownEmoji store={plainWorkspace} content=':grinning:' />;
export const EmojiCustom = () => <ShownEmoji store={workspaceWithEmoji} content=':spark_ship:' />;
