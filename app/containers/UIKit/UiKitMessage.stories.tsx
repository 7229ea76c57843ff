/*
 * Shows what an app can put into a message, from plain sections to info cards about calls. The
 * stories write blocks as plain objects, shaped like those an app sends, and pass them to
 * `UiKitMessage`, which is called as a function and gives back the elements to render. Small
 * helpers build the repeated parts: `section` for text with an optional accessory, `row` and
 * `secondRow` for the lines of a card, `infoCard` and `callCard` for whole cards. The decorator
 * gives every story the same layout and an action sheet provider.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import { Markdown } from '@/containers/markdown';
import { fixedLayout } from '@/stories/fixedLayout';
import { InAllThemes } from '@/stories/InTheme';
import { longText } from '@/stories/longText';
import type { StoryGroup } from '@/stories/storyFile';
import { ResponsiveLayoutContext } from '@/theme/responsiveLayout';
import { useTheme } from '@/theme/ThemeContext';
import { UiKitMessage } from '.';
import { markdown, plain, withEmoji } from './storyTexts';

/**
 * Made once outside the decorator, so the context value stays the same object and a new render
 * doesn't by itself update its consumers.
 */
const LAYOUT = fixedLayout(1, 350, 800);

export default {
	title: 'UIKit/UiKitMessage',
	decorators: [
		Story => (
			<ResponsiveLayoutContext.Provider value={LAYOUT}>
				<ActionSheetProvider>
					<Story />
				</ActionSheetProvider>
			</ResponsiveLayoutContext.Provider>
		)
	]
} satisfies StoryGroup;

/**
 * Without an accessory the key is still there, with the value undefined.
 */
const section = (text: string, accessory?: object) => ({ type: 'section', text: markdown(text), accessory });

export const Section = () => UiKitMessage([section('Section')]);

export const SectionMarkdownList = () => UiKitMessage([section('*List*:\n1. Item')]);
SectionMarkdownList.storyName = 'Section + Markdown List';

/**
 * Tabs, line breaks and a link are part of the sample, because the two renderers could differ in
 * how they treat them.
 */
const RELEASE =
	'Updating workspace from 8.7.0-rc.1 to 8.7.0-rc.2\n\t\tchanges: https://code.example/workspace/compare/8.7.0-rc.1...8.7.0-rc.2\n\t';

/**
 * Each text appears twice, once through the message renderer and once as a section, so that a
 * difference in size shows up directly below its counterpart.
 */
export const SectionFontSizeParity = () => (
	<View>
		<Markdown msg='Regular message: the reference font size' />
		{UiKitMessage([section('Section mrkdwn: must match the message above')])}
		<Markdown msg={RELEASE} />
		{UiKitMessage([section(RELEASE)])}
	</View>
);
SectionFontSizeParity.storyName = 'Section + Message font size parity';

/**
 * Values follow the position: "Option 1" gets "value-0" and "Option 4" gets "value-3". They are
 * unique only within one list.
 */
const options = (...texts: string[]) =>
	texts.map((text, index) => ({ text: withEmoji(text), value: `value-${index}` }));

export const SectionOverflow = () =>
	UiKitMessage([
		section('Section + Overflow', {
			type: 'overflow',
			options: options('Option 1', 'Option 2', 'Option 3', 'Option 4')
		})
	]);
SectionOverflow.storyName = 'Section + Overflow';

export const SectionButton = () =>
	UiKitMessage([section('Section + button', { type: 'button', text: plain('button') })]);
SectionButton.storyName = 'Section + button';

/**
 * The values are numbers here, whereas the other select lists in these stories use strings.
 */
export const SectionSelect = () =>
	UiKitMessage([
		section('Section + select', {
			type: 'static_select',
			options: [
				{ value: 1, text: plain('button') },
				{ value: 2, text: plain('second button') }
			]
		})
	]);
SectionSelect.storyName = 'Section + Select';

export const SectionDatePicker = () =>
	UiKitMessage([
		section('Section + DatePicker', {
			type: 'datepicker',
			initialDate: '1990-04-28',
			placeholder: withEmoji('Select a date')
		})
	]);
SectionDatePicker.storyName = 'Section + DatePicker';

/**
 * Both options read the same on purpose or not, so only their values tell them apart;
 * `initialValue` has to name those values, not the texts.
 */
const multiSelect = {
	type: 'multi_static_select',
	appId: 'app-id',
	blockId: 'block-id',
	actionId: 'action-id',
	options: [
		{ value: 'option_1', text: withEmoji('lorem ipsum 🚀') },
		{ value: 'option_2', text: withEmoji('lorem ipsum 🚀') }
	],
	placeholder: plain('Select an item'),
	label: withEmoji('Label')
};

/**
 * The first list starts with both options chosen. The second leaves `initialValue` out altogether,
 * which must render as well as an empty choice would.
 */
export const SectionMultiSelect = () =>
	UiKitMessage([
		section('Section + select', { ...multiSelect, initialValue: ['option_1', 'option_2'] }),
		section('Section + select with value undefined', multiSelect)
	]);
SectionMultiSelect.storyName = 'Section + Multi Select';

const button = (text: string, style: string) => ({
	type: 'button',
	text: withEmoji(text),
	style,
	value: 'click_me_123'
});

/**
 * One "Approve" and six "Deny" make seven buttons in a single block, enough to see how a long row
 * of actions is laid out.
 */
export const ActionButton = () =>
	UiKitMessage([
		{
			type: 'actions',
			elements: [button('Approve', 'primary'), ...Array.from({ length: 6 }, () => button('Deny', 'danger'))]
		}
	]);
ActionButton.storyName = 'Action - Buttons';

export const Fields = () =>
	UiKitMessage([{ type: 'section', fields: Array.from({ length: 5 }, () => withEmoji('*this is plain_text text*')) }]);
Fields.storyName = 'Fields';

/**
 * The first three elements name no options of their own; only the static list brings its four.
 */
export const ActionSelect = () =>
	UiKitMessage([
		{
			type: 'actions',
			elements: [
				{ type: 'conversations_select', placeholder: withEmoji('Select a conversation') },
				{ type: 'channels_select', placeholder: withEmoji('Select a channel') },
				{ type: 'users_select', placeholder: withEmoji('Select a user') },
				{
					type: 'static_select',
					placeholder: withEmoji('Select an item'),
					options: options('Excellent item 1', 'Fantastic item 2', 'Nifty item 3', 'Pretty good item 4')
				}
			]
		}
	]);
ActionSelect.storyName = 'Action - Select';

/**
 * `framed` is undefined unless given, so the same helper serves icons with and without a frame.
 */
const icon = (name: string, variant: string, framed?: boolean) => ({ type: 'icon', icon: name, variant, framed });
const framedIcon = (name: string, variant: string) => icon(name, variant, true);

/**
 * Carries the written text and a translation key side by side, so a block has words of its own
 * next to the key.
 */
const translated = (text: string, key: string) => ({ ...markdown(text), i18n: { key } });

interface InfoCardAction {
	appId?: string;
	blockId?: string;
	icon?: string;
	label?: string;
}

/**
 * `ids` holds only what the caller gave: without `appId` and `blockId` the button has neither key.
 * The action id can't be replaced, as the parameter type has no such field.
 */
const getInfoCardAction = ({ icon: name, label = 'Call history', ...ids }: InfoCardAction) => ({
	type: 'icon_button',
	actionId: 'open-history',
	...ids,
	label,
	icon: { type: 'icon', icon: name, variant: 'default' }
});

/**
 * The action is a field of the row and not one of its elements. A row without one passes
 * undefined.
 */
const row = (elements: object[], action?: object) => ({ background: 'default', elements, action });
const secondRow = (...elements: object[]) => ({ background: 'secondary', elements });

const infoCard = (blockId: string, ...rows: object[]) => UiKitMessage([{ type: 'info_card', blockId, rows }]);

const CALLS = 'media-call-core';
/**
 * Differs from `infoCard` in naming the app that the card belongs to.
 */
const callCard = (blockId: string, ...rows: object[]) =>
	UiKitMessage([{ type: 'info_card', appId: CALLS, blockId, rows }]);
/**
 * The button repeats the app and block id of its card, so the same `blockId` has to be passed to
 * both.
 */
const toHistory = (blockId: string) => getInfoCardAction({ appId: CALLS, blockId, icon: 'info' });

const duration = secondRow(markdown('*00:06*'));

/**
 * A component of its own, because `useTheme` must run below the provider of the theme. Called in
 * the story itself, it would not see the themes that `InAllThemes` sets around its children.
 */
function ThemedStoryInfoCardList() {
	const { colors } = useTheme();
	return (
		<View style={[styles.panel, { backgroundColor: colors.surfaceTint }]}>
			{callCard(
				'ended-call',
				row(
					[framedIcon('phone-off', 'secondary'), translated('Call ended', 'Call_ended_bold')],
					toHistory('ended-call')
				),
				duration
			)}
			{callCard(
				'transferred-call',
				row([framedIcon('arrow-forward', 'secondary'), translated('Call transferred', 'Call_transferred_bold')]),
				duration
			)}
			{callCard(
				'not-answered-call',
				row(
					[framedIcon('phone-question-mark', 'warning'), translated('Call not answered', 'Call_not_answered_bold')],
					toHistory('not-answered-call')
				)
			)}
			{callCard(
				'failed-call',
				row([framedIcon('phone-issue', 'danger'), translated('Call failed', 'Call_failed_bold')])
			)}
		</View>
	);
}

export const InfoCard = () => (
	<ScrollView>
		<InAllThemes>
			<ThemedStoryInfoCardList />
		</InAllThemes>
	</ScrollView>
);
InfoCard.storyName = 'UIKit/UiKitMessage/Info Card';

/**
 * The upper row has the framed icons and the lower one the bare ones, where "info" comes in
 * addition.
 */
export const InfoCardIcons = () =>
	infoCard(
		'multiple-icons',
		row([
			plain('Framed icons'),
			framedIcon('phone-off', 'default'),
			framedIcon('clock', 'warning'),
			framedIcon('phone-question-mark', 'warning'),
			framedIcon('phone-issue', 'danger')
		]),
		secondRow(
			plain('Icons'),
			icon('phone-off', 'default'),
			icon('clock', 'warning'),
			icon('phone-question-mark', 'warning'),
			icon('phone-issue', 'danger'),
			icon('info', 'secondary')
		)
	);
InfoCardIcons.storyName = 'Info Card - Icons';

export const InfoCardI18n = () =>
	infoCard(
		'i18n-keys',
		row([translated('Call ended', 'Call_ended_bold')]),
		row([translated('Call failed', 'Call_failed_bold')]),
		row([translated('Call not answered', 'Call_not_answered_bold')]),
		row([translated('Call transferred', 'Call_transferred_bold')])
	);
InfoCardI18n.storyName = 'Info Card - i18n';

/**
 * The card names its app and block while its button names neither. The long text stands in both
 * rows, once between an icon and a button and once alone, so wrapping can be compared.
 */
export const InfoCardLongText = () =>
	callCard(
		'edge-action-no-ids',
		row(
			[icon('phone-question-mark', 'warning'), plain(longText)],
			getInfoCardAction({ icon: 'info', label: 'Details' })
		),
		secondRow(plain(longText))
	);
InfoCardLongText.storyName = 'Info Card - Long text';

const styles = StyleSheet.create({ panel: { gap: 10, padding: 10 } });
