/*
 * Shows Attachments in a message for two workspace versions, with one picture or several. Each
 * version has a store of its own, made once when the module loads, and the stories differ only in
 * the store and the list that they hand to Pictures. Pictures puts both into a StoryWrapper and a
 * column of fixed width. The message text stays empty, so descriptions come from the attachments
 * alone.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { selectServerSuccess } from '@/store/actions/server';
import { addressOfFile, BOT, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { createMockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { Attachments } from '../Attachments';
import { StoryWrapper } from './StoryWrapper';

export default { title: 'Attachments/Attachments' } satisfies StoryGroup;

/**
 * Makes a fresh store on each call, so that selecting one version can't overwrite the other.
 */
function createServerStore(version: string) {
	const store = createMockedStore();
	store.dispatch(selectServerSuccess({ server: DEMO_WORKSPACE, version, name: 'Test' }));
	return store;
}

/** The later one knows texts that say what a picture shows, the older one only captions. */
const olderWorkspace = createServerStore('8.3.0');
const newerWorkspace = createServerStore('8.5.0');

const room = { baseUrl: DEMO_WORKSPACE, user: { id: 'user-id', username: BOT.username, token: 'token' } };

/** A picture of its own for each number, as far as downloads and rows can tell. */
const picture = (seed: number, description?: string): Attachment => ({
	image_url: `${addressOfFile(seed % 2 ? 'night-ride.jpg' : 'bracket-drafts.png')}?seed=${seed}`,
	image_type: seed % 2 ? 'image/jpeg' : 'image/png',
	image_preview: '',
	description
});

const described = [picture(2, 'Two drafts of a bracket that holds a lamp, drawn one beside the other')];
/**
 * Seeds 3 to 7 alternate between JPEG and PNG, beginning with JPEG; the index makes the
 * descriptions run from Image 1 to Image 5.
 */
const five = [3, 4, 5, 6, 7].map((seed, index) => picture(seed, `Image ${index + 1}`));

interface PicturesProps {
	store: typeof newerWorkspace;
	attachments: readonly Attachment[];
}

const Pictures = ({ store, attachments }: PicturesProps) => (
	<StoryWrapper store={store} room={room} item={{ msg: '' }}>
		<ScrollView>
			<View style={styles.message}>
				<Attachments attachments={attachments} />
			</View>
		</ScrollView>
	</StoryWrapper>
);

const styles = StyleSheet.create({ message: { width: 330 } });

export const SingleImageOldServer = () => <Pictures store={olderWorkspace} attachments={described} />;
export const SingleImageNewServer = () => <Pictures store={newerWorkspace} attachments={described} />;
export const SingleImageNoAlt = () => <Pictures store={newerWorkspace} attachments={[picture(1)]} />;
export const MultipleImagesNewServer = () => <Pictures store={newerWorkspace} attachments={five} />;
/**
 * The slice keeps seeds 3 to 6, so four pictures here against five on the newer workspace.
 */
export const MultipleImagesOldServer = () => <Pictures store={olderWorkspace} attachments={five.slice(0, 4)} />;
