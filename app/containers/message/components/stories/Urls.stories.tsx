/*
 * Shows the preview of one link. The setting for embedded links is dispatched when the module
 * loads, before anything is drawn. The room adds a token to the reader, who has none by default,
 * and the link lies on the room's own workspace.
 */
import { updateSettings } from '@/store/actions/settings';
import { DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { createMockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { Urls as UrlsItself } from '../urls';
import { reader, StoryWrapper } from './StoryWrapper';

export default { title: 'Message/Urls' } satisfies StoryGroup;

const store = createMockedStore();
store.dispatch(updateSettings('API_Embed', true));

const urls = [
	{
		_id: 0,
		url: `${DEMO_WORKSPACE}/pages/night-riding`,
		title: 'Sorvel',
		description: 'Have your own chat service on-premises or in the cloud',
		image: ''
	}
];

export const Urls = () => (
	<StoryWrapper
		store={store}
		room={{ user: { ...reader, token: 'token' }, baseUrl: DEMO_WORKSPACE }}
		item={{ msg: '', urls }}
	>
		<UrlsItself />
	</StoryWrapper>
);
