/*
 * Shows the status icon in six named states, then without a status, and once more at size 60.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { Status } from './Status';

export default { title: 'Status' } satisfies StoryGroup;

export const All = () => (
	<>
		<Status status='online' />
		<Status status='busy' />
		<Status status='away' />
		<Status status='loading' />
		<Status status='disabled' />
		<Status status='offline' />
		<Status />
		<Status status='online' size={60} />
	</>
);
