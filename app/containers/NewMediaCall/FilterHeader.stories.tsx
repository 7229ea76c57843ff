/*
 * Shows the search header with the store as it stands, and with a text already entered.
 */
import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { FilterHeader } from './FilterHeader';
import { withSearch } from './fixtures';

export default {
	title: 'NewMediaCall/FilterHeader',
	component: FilterHeader,
	decorators: [
		Story => (
			<View style={{ flex: 1, padding: 16 }}>
				<Story />
			</View>
		)
	]
} satisfies StoryGroup;

export const Default = () => <FilterHeader />;
/**
 * The text goes straight into the store, so no search starts for it.
 */
export const WithFilter = { render: FilterHeader, decorators: [withSearch({ filter: 'alma' })] };
