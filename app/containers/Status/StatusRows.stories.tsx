/*
 * Shows the status rows with and without a user, a text of their own and an end. A local wrapper
 * adds the theme's colours, since the rows take theirs only as props. It spreads a story's props
 * last, so a story can still replace a colour.
 */
import type { ComponentProps } from 'react';
import type { StoryGroup } from '@/stories/storyFile';
import { useTheme } from '@/theme/ThemeContext';
import { StatusRows as RowsThemselves } from './StatusRows';

export default { title: 'StatusRows' } satisfies StoryGroup;

function StatusRows(props: ComponentProps<typeof RowsThemselves>) {
	const { colors } = useTheme();
	return (
		<RowsThemselves statusTextColor={colors.fontTitlesLabels} fontSecondaryInfo={colors.fontSecondaryInfo} {...props} />
	);
}

/**
 * Has to lie ahead of the clock, or the stories that use it lose their expiry row. The story with
 * a date in 2020 shows that case on purpose.
 */
const LONG_AFTER = '2030-06-15T19:00:00.000Z';

export const All = () => (
	<>
		<StatusRows userId='user1' status='online' statusText='Working from home' />
		<StatusRows userId='user2' status='busy' />
		<StatusRows status='away' statusText='Away for lunch' />
		<StatusRows userId='user3' status='online' statusText='Old status' statusExpiresAt='2020-01-01T00:00:00.000Z' />
		<StatusRows userId='user4' status='online' statusText='In a meeting' statusExpiresAt={LONG_AFTER} />
		<StatusRows
			userId='user5'
			status='online'
			statusText='Working remotely'
			statusExpiresAt={LONG_AFTER}
			expiryRowStyle={{ marginTop: 10 }}
		/>
	</>
);
