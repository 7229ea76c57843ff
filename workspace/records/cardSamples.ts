/** Messages of the demo that bring more than their text: quotes, links that tell what lies behind them, and cards. */
import { HERE, type MessageSeed } from './seeding';

/**
 * In minutes, 1440, because the seeds tell their age in minutesAgo.
 */
const DAY = 24 * 60;

/** A message with a picture, to be quoted. */
export const BRACKET_DRAFTS = 'bracketDrafts0000';

/**
 * The seeds run from the oldest to the newest, so minutesAgo falls down the list: 4 * DAY - 30 is
 * 5730 minutes, 4 * DAY - 50 is 5710, and the last card, at 3 * DAY - 1, is 4319. A new seed
 * should keep to that order. The first one has a fixed _id because the second links to it by that
 * id, and itself links to BRACKET_DRAFTS, which makes a quote within a quote. Changing an id means
 * changing the links that name it.
 */
export const CARD_SAMPLES: readonly MessageSeed[] = [
	{
		_id: 'quotedDrafts00000',
		from: 'alice',
		text: `[ ](${HERE}/channel/design?msg=${BRACKET_DRAFTS}) A quote keeps the words and the picture together.`,
		minutesAgo: 4 * DAY - 30
	},
	{
		from: 'bob',
		text: `[ ](${HERE}/channel/writing-guide?msg=quotedDrafts00000) And a quote may be quoted again.`,
		minutesAgo: 4 * DAY - 50
	},
	{
		from: 'carol',
		text: `A link tells what lies behind it: ${HERE}/pages/night-riding and ${HERE}/pages/opening-hours`,
		minutesAgo: 4 * DAY - 70
	},
	{ from: 'carol', text: `${HERE}/pages/wheel.gif`, minutesAgo: 4 * DAY - 71 },
	{
		from: 'bob',
		alias: 'Test bench',
		text: 'What a program reports comes as a card:',
		minutesAgo: 3 * DAY,
		attachments: [
			{
				title: 'Run 214: passed',
				title_link: `${HERE}/pages/night-riding`,
				text: 'Brighter than the *last* one, and cooler.',
				color: '#0f766e',
				thumb_url: 'pages/night-ride.jpg',
				fields: [
					{ short: true, title: 'Light', value: '412 lm' },
					{ short: true, title: 'Battery', value: '11 h 20 min' },
					{ short: false, title: 'Note', value: 'Measured at `4 °C`' }
				]
			},
			{
				title: 'All values of run 214',
				collapsed: true,
				color: '#1d4ed8',
				text: 'From the first minute to the last.',
				fields: [
					{ short: true, title: 'At the start', value: '0.42 A' },
					{ short: true, title: 'After ten hours', value: '0.39 A' }
				]
			}
		]
	},
	{
		from: 'bob',
		alias: 'Test bench',
		text: '',
		minutesAgo: 3 * DAY - 1,
		attachments: [
			{
				text: 'Shall I run it again tonight?',
				actions: [
					{ type: 'button', text: 'Yes, please', msg: 'Yes, run it again.' },
					{ type: 'button', text: 'Read about it', url: `${HERE}/pages/night-riding` }
				]
			}
		]
	}
];
