/*
 * Shows the sheet for a picture, a video and another file, and for a picture on a workspace
 * without alt texts. `story` selects the demo workspace with the given version in the mocked
 * store, since the sheet offers the alt text depending on the workspace.
 */
import { StyleSheet, View } from 'react-native';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { selectServerRequest } from '@/store/actions/server';
import { addressOfFile, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { mockedStore } from '@/stories/mockedStore';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { AttachmentActionSheet } from './AttachmentActionSheet';

export default {
	title: 'MessageComposer/AttachmentActionSheet',
	component: AttachmentActionSheet
} satisfies StoryGroup;

/**
 * The path leads to a demo picture because the preview draws it. The two files below get an icon
 * by their type, so nothing is loaded from their paths.
 */
const image: ComposerAttachment = {
	filename: 'sunset.jpg',
	size: 245_678,
	mime: 'image/jpeg',
	path: addressOfFile('night-ride.jpg')
};

const video: ComposerAttachment = {
	filename: 'walkthrough.mp4',
	size: 9_873_456,
	mime: 'video/mp4',
	path: 'file:///tmp/walkthrough.mp4'
};

const file: ComposerAttachment = {
	filename: 'requirements.pdf',
	size: 54_321,
	mime: 'application/pdf',
	path: 'file:///tmp/requirements.pdf'
};

/** Workspaces know descriptions of pictures since 8.4.0. */
const story = (attachment: ComposerAttachment, version = '8.4.0'): Story => ({
	render: () => (
		<View style={styles.wrapper}>
			<AttachmentActionSheet attachment={attachment} onSave={() => {}} />
		</View>
	),
	decorators: [withState(() => mockedStore.dispatch(selectServerRequest(DEMO_WORKSPACE, version)))]
});

/**
 * 8.3.0 lies just below the limit, so that story differs from the first by the missing text field.
 */
export const Image = story(image);
export const ImageWithPrefilledAltText = story({ ...image, altText: 'A bright sunset over the ocean' });
export const ImageOnLegacyServer = story(image, '8.3.0');
export const Video = story(video);
export const File = story(file);

const styles = StyleSheet.create({ wrapper: { flex: 1, paddingTop: 16 } });
