/*
 * Shows the rows of the option list one below the other: a user, a telephone number, and a user
 * whose label is too long for one line.
 */
import { StyleSheet, View } from 'react-native';
import { Caption } from '@/stories/Caption';
import type { StoryGroup } from '@/stories/storyFile';
import { alma, longLabel, telephone } from './fixtures';
import { PeerItem } from './PeerItem';

export default { title: 'NewMediaCall/PeerItem', component: PeerItem } satisfies StoryGroup;

/**
 * The rows require a handler, but a press has nothing to change here.
 */
const nothing = () => {};

export const All = () => (
	<View style={styles.column}>
		<Caption text='User' />
		<PeerItem option={alma} onSelectOption={nothing} />
		<Caption text='SIP' />
		<PeerItem option={telephone} onSelectOption={nothing} />
		<Caption text='Long label' />
		<PeerItem option={longLabel} onSelectOption={nothing} />
	</View>
);

const styles = StyleSheet.create({ column: { flex: 1, padding: 16, gap: 8 } });
