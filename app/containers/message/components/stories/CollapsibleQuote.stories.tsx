/*
 * Shows a quote that starts collapsed, with a single field that holds many lines.
 */
import type { StoryGroup } from '@/stories/storyFile';
import { CollapsibleQuote } from '../cards/CollapsibleQuote';
import { StoryWrapper } from './StoryWrapper';

export default { title: 'CollapsibleQuote' } satisfies StoryGroup;

/**
 * Nine entries, to agree with the count in the title below; change both together.
 */
const absences = [
	'Petra Lindt, 1 day, until Fri Mar 11',
	'Jonas Berg, 1 day, until Fri Mar 11',
	'Amira Haddad, 3 hours',
	'Tomasz Nowak, 19 days, until Fri Mar 11',
	'Lucía Fernández, 5 days, until Fri Mar 11',
	'Kofi Mensah, 1 day, until Fri Mar 11',
	'Ingrid Solberg, 1 day, until Fri Mar 11',
	'Ravi Menon, 1 day, until Fri Mar 11',
	'Chloé Martin, 1 day, until Fri Mar 11'
];

/**
 * The entries are joined by line breaks into one value, so this tests a long field, not many
 * fields.
 */
const attachment = {
	ts: '1970-01-01T00:00:00.000Z',
	title: 'Engineering (9 today)',
	fields: [{ title: 'Out Today:\n', value: absences.join('\n') }],
	attachments: [],
	collapsed: true
};

export const Item = () => (
	<StoryWrapper room={{ user: { username: 'petra' } }} item={{ msg: '' }}>
		<CollapsibleQuote attachment={attachment} />
	</StoryWrapper>
);
