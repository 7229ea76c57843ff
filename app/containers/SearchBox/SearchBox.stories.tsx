/*
 * Shows the search field with a handler that ignores the text.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { SearchBox } from '.';

export default { title: 'SearchBox' } satisfies StoryGroup;

export const Basic = () => <SearchBox onChangeText={() => {}} />;
