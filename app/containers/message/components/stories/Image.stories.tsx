/*
 * Shows MessageImage by itself in its states and types. Picture supplies a downloaded JPEG that
 * isn't encrypted, and each story overrides only what it is about.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { addressOfFile } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { MessageImage } from '../image/MessageImage';
import { WidthAwareContext } from '../WidthAwareView';

export default { title: 'Attachments/MessageImage' } satisfies StoryGroup;

/**
 * The props are spread last, so a story's value wins over the defaults. The context gives a fixed
 * width of 350, as no WidthAwareView stands around the picture here.
 */
const Picture = (props: Partial<ComponentProps<typeof MessageImage>>) => (
	<View style={styles.frame}>
		<WidthAwareContext value={350}>
			<MessageImage uri={addressOfFile('night-ride.jpg')} status='downloaded' encrypted={false} {...props} />
		</WidthAwareContext>
	</View>
);

const styles = StyleSheet.create({ frame: { padding: 10 } });

export const Default = () => <Picture />;
export const Loading = () => <Picture status='loading' />;
export const GIF = () => <Picture uri={addressOfFile('wheel.gif')} imageType='image/gif' />;

/** What describes a picture lies outside of it. */
export const WithAltTextOldServer = () => <Picture />;
export const WithAltTextNewServer = () => <Picture />;
