/*
 * Shows the list's card for two responses, one without tags and one with seven, some of them
 * repeated. The handlers raise alerts in place of real navigation.
 */
import { alert } from '@/platform/window/alert';
import type { StoryGroup } from '@/stories/storyFile';
import { CannedResponseItem } from './CannedResponseItem';

export default { title: 'CannedResponseItem' } satisfies StoryGroup;

/**
 * The shortcuts serve as React keys below, so they must differ.
 */
const responses = [
	{ shortcut: '!FAQ4', text: 'ZCVXZVXCZVZXVZXCVZXCVXZCVZX' },
	{
		shortcut: 'test4mobilePrivate',
		text: 'test for mobile private',
		tags: ['HQ', 'Closed', 'HQ', 'Problem in Product Y', 'HQ', 'Closed', 'Problem in Product Y']
	}
];

export const Itens = () =>
	responses.map(response => (
		<CannedResponseItem
			key={response.shortcut}
			{...response}
			scope='Private'
			onPressDetail={() => alert('navigation to CannedResponseDetail')}
			onPressUse={() => alert('Back to RoomView and wrote in Message Composer')}
		/>
	));
