/*
 * Sample texts for the Markdown renderer and its preview, gathered by what they show. Nearly all
 * the work is in `texts`, which turns a list of samples into a component that draws them below
 * each other in a scroll view. A sample is either a bare string or a set of props; its own props
 * are spread after the shared ones and win over them. The samples for mentions and rooms need the
 * lists of known users and channels as well, because a name that is missing there is drawn as
 * plain text.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { loremSentence, storyEmojis } from '@/containers/message/components/stories/fixtures';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { addressOfFile, BOT } from '@/stories/demoWorkspace';
import { InNavigation } from '@/stories/InNavigation';
import { mockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { Markdown, MarkdownPreview, type MarkdownProps } from '.';

export default {
	title: 'Markdown',
	decorators: [
		Story => (
			<InNavigation>
				<Story />
			</InNavigation>
		),
		withState(() => mockedStore.dispatch(setCustomEmojis(storyEmojis)))
	]
} satisfies StoryGroup;

const styles = StyleSheet.create({
	column: { marginHorizontal: 15, marginVertical: 50 },
	small: { fontSize: 10, color: 'red' }
});

/** Texts below each other. Those that are no more than a text share what is given for all. */
const texts =
	(samples: readonly (string | MarkdownProps)[], shared?: MarkdownProps, Text = Markdown) =>
	() => (
		<ScrollView contentContainerStyle={styles.column}>
			{samples.map((sample, index) => (
				// biome-ignore lint/suspicious/noArrayIndexKey: they never change.
				<Text key={index} {...shared} {...(typeof sample === 'string' ? { msg: sample } : sample)} />
			))}
		</ScrollView>
	);

const { username } = BOT;
const SITE = 'https://sorvel.example';

/**
 * `name1` has a display name unlike its user name, so `useRealName` makes a visible difference.
 * The team has no user name and is found by its name. `unknown`, which the samples mention, is
 * left out on purpose of this list, to show a name that nobody was found for.
 */
const mentions = [
	{ _id: 'random', ...BOT, type: 'user' },
	{ _id: 'random2', name: 'Name', username: 'name1', type: 'user' },
	{ _id: 'here', username: 'here', type: 'user' },
	{ _id: 'all', username: 'all', type: 'user' },
	{ _id: 'team', name: 'team', type: 'team' }
];
const channels = [{ _id: '123', name: 'test-channel' }];
/**
 * For samples that hold user names and room names alike: without `channels`, #test-channel would
 * lose its colour and its press.
 */
const named = { mentions, channels, username };

/**
 * One, two and three line breaks in a row, to compare the gaps they leave.
 */
const LINES = 'a\nb\nc\n\nd\n\n\ne';
/**
 * Runs of 7 and of 77 blanks, counted out in code because nobody could count them in a literal.
 */
const SPACES = `a${' '.repeat(7)}b${' '.repeat(77)}c`;
const EMPHASIS =
	'Emphasis: *bold* _italic_ ~strikethrough~ *_bold with italic_* *~bold with strike~* ' +
	'*_~bold with italic and strike~_* _~italic with strike~_';
const MENTIONS = `@${username} @name1 @all @here @unknown @team`;
const CHANNELS = '#test-channel #unknown';
const QUOTE = '> This is block quote\nthis is a normal line';

export const Text = texts(['This is Corvane.Chat', loremSentence, LINES, SPACES, EMPHASIS]);

/**
 * No sample gives a number of lines, so the preview holds each of them to one.
 */
export const Preview = texts(
	[
		loremSentence,
		LINES,
		SPACES,
		`@${username} @name1 @all @here @unknown #general #unknown`,
		'Testing: 😃 :+1: :dancefloor:',
		'Fallback from new md to old'
	],
	undefined,
	MarkdownPreview
);

export const Mentions = texts([MENTIONS, { msg: MENTIONS, useRealName: true }], { mentions, username });

/** The same names, each within these marks. */
const marked = (before: string, after = before) =>
	[`@${username}`, '@name1', '@all', '@here', '#test-channel'].map(name => before + name + after).join(' ');

export const MentionsWithFormatting = texts(
	[
		`Normal: ${marked('')}`,
		`Bold: ${marked('*')}`,
		`Italic: ${marked('_ ', ' _')}`,
		`Strikethrough: ${marked('~')}`,
		`Italic + Bold + Strikethrough: ${marked('_~*', '*~_')}`
	],
	named
);

export const Hashtag = texts([CHANNELS], { channels });

/**
 * The last sample holds nothing but emojis, one as a character, one as a shortname and one by its
 * custom name.
 */
export const Emoji = texts([
	'Unicode: 😃😇👍',
	'Shortnames: :joy: :+1:',
	'Custom emojis: :spark_ship: :comet_ship: :dancefloor:',
	'😃 :+1: :dancefloor:'
]);

export const BlockQuote = texts([QUOTE]);

export const Links = texts([
	`[Markdown link](${SITE}): \`[description](url)\``,
	`<${SITE}|Formatted Link>: \`<url|description>\``,
	`[Markdown link](${SITE}) and the text with default style`,
	`[Markdown link](${SITE}) and the text continues on the next line`
]);

export const Image = texts([`![alt text](${addressOfFile('bracket-drafts.png')})`]);

export const Headers = texts(['# Header 1', '## Header 2', '### Header 3', '#### Header 4']);

export const HeadersWithFormatting = texts(
	[1, 2, 3, 4].map(
		level =>
			`${'#'.repeat(level)} H${level} *bold* _italic_ ~strike~ \`code\` :rocket: @${username} #test-channel ${SITE}`
	),
	named
);

export const Code = texts(['This is `inline code`', 'Inline `code` has `back-ticks around` it.\n```\nCode block\n```']);

export const Lists = texts([
	'* Open Source\n* Corvane.Chat\n  - Phones\n  - Tablets',
	'1. Open Source\n2. Corvane.Chat',
	[
		'- *bold* ',
		'- _italic_ ',
		'- ~strikethrough~ ',
		'- _*bold italic*_ ',
		'- *~bold strikethrough~* ',
		'- _~italic strikethrough~_ ',
		'- _*~bold italic strikethrough~*_'
	].join('\n')
]);

/**
 * The first letter of each label is also the letter of the format, so a label must begin with it:
 * `t - Short time` becomes `t - Short time: <t:1735689600:t>`.
 */
const inAllForms = (moment: string) =>
	[
		't - Short time',
		'T - Long time',
		'd - Short date',
		'D - Long date',
		'f - Short date/time',
		'F - Long date/time',
		'R - Relative time'
	].map(form => `${form}: <t:${moment}:${form[0]}>`);

/**
 * Both groups name the same moment, first in seconds since 1970 and then as an ISO date, so they
 * can be compared line by line.
 */
export const Timestamp = texts([
	'Unix timestamp formats',
	...inAllForms('1735689600'),
	'ISO timestamp formats',
	...inAllForms('2025-01-01T00:00:00.000+00:00')
]);

/**
 * Plain words take the small red style as it is. Known mentions, rooms and links take only its
 * size, because they lay their own colour over it.
 */
export const TextStyle = texts(
	[EMPHASIS, { msg: MENTIONS, mentions, username }, { msg: CHANNELS, channels }, QUOTE, `[Markdown link](${SITE})`],
	{ textStyle: styles.small }
);
