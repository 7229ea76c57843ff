/*
 * Shows the whole form in the states it passes through: untouched, with matches to choose from,
 * and with a user or a telephone number chosen. Each state is put into the store that the parts of
 * the form share.
 */
import { StyleSheet, View } from 'react-native';
import { ALMA } from '@/stories/people';
import type { StoryGroup } from '@/stories/storyFile';
import { NewMediaCall } from '.';
import { alan, alma, telephone, withSearch } from './fixtures';

export default {
	title: 'NewMediaCall/NewMediaCall',
	component: NewMediaCall,
	decorators: [
		Story => (
			<View style={styles.behind}>
				<Story />
			</View>
		)
	]
} satisfies StoryGroup;

const styles = StyleSheet.create({ behind: { flex: 1, padding: 16, backgroundColor: '#ccc' } });

export const Empty = () => <NewMediaCall />;

export const Searching = {
	render: NewMediaCall,
	decorators: [withSearch({ filter: 'al', options: [alma, alan] })]
};

/**
 * A chosen peer hides the list of options. Here its value is the user name instead of 'user-1'.
 */
export const UserSelected = {
	render: NewMediaCall,
	decorators: [withSearch({ selectedPeer: { ...alma, value: ALMA.username } })]
};

export const SipSelected = { render: NewMediaCall, decorators: [withSearch({ selectedPeer: telephone })] };
