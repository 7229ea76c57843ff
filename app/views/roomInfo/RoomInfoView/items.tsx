/** What the sections of the screen are made of. */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Markdown } from '@/containers/markdown';
import type { CustomFields as Fields } from '@/database/models/values';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface ItemProps {
	label?: string;
	/** May have the marks of a message. */
	content?: string | null;
	/**
	 * Goes on the box and on its label alike, so a labelled item has two elements with this id.
	 */
	testID?: string;
}

/** Isn't there without content. */
export function Item({ label, content, testID }: ItemProps) {
	// An empty string ends here just like null, so a custom field left blank shows no lonely
	// label. CustomFields makes strings of its values first: the number 0 arrives as '0' and false
	// as 'false', and both are shown.
	if (!content) return null;
	return (
		<View style={styles.item} testID={testID}>
			{!!label && <ItemLabel label={label} testID={testID} />}
			<Markdown msg={content} />
		</View>
	);
}

/**
 * Draws the label as it comes. Names of custom fields are passed on untranslated, while Timezone
 * passes a text that is translated already.
 */
export function ItemLabel({ label, testID }: { label: string; testID?: string }) {
	const { colors } = useTheme();
	return (
		<Text accessibilityLabel={label} testID={testID} style={[styles.label, { color: colors.fontTitlesLabels }]}>
			{label}
		</Text>
	);
}

/**
 * The heading role lets a screen reader announce and jump to the sections by their titles.
 */
export function Title({ title }: { title: string }) {
	const { colors } = useTheme();
	return (
		<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
			{title}
		</Text>
	);
}

/** The fields that a workspace has added, under the names that it gave them. */
export const CustomFields = ({ customFields }: { customFields?: Fields | null }) =>
	Object.entries(customFields ?? {}).map(([name, value]) => (
		<Item key={name} label={name} content={value === null || value === undefined ? undefined : String(value)} />
	));

/** What time it is there. The offset is in hours, as the workspace wrote it. */
export function Timezone({ utcOffset }: { utcOffset?: number | string | null }) {
	// Until the setting is known, LT gives the short time of the user's locale.
	const format = useSetting('Message_TimeFormat') ?? 'LT';
	// The offset may come as a number or as text, so '-3' and -3 both become -3. A missing one
	// becomes NaN, for which nothing is drawn.
	const hours = Number(utcOffset);
	if (!hours) return null;
	// The offset is handed over in minutes: -3 hours become -180, and 5.5 become 330.
	const time = dateLib()
		.utcOffset(hours * 60)
		.format(format);
	// The offset is written as it came, not as the number made from it, so -3 reads '(UTC -3)'
	// after the time.
	return <Item label={i18n.t('Timezone')} content={`${time} (UTC ${utcOffset})`} />;
}

/**
 * Tags that don't fit beside each other go on to the next row.
 */
export const RoomInfoTagContainer = ({ children }: { children: ReactNode }) => (
	<View style={styles.tags}>{children}</View>
);

/**
 * A tag grows with its name up to the full width of its container; a longer name wraps inside it.
 */
export function RoomInfoTag({ name, icon, testID }: { name: string; icon?: IconName; testID?: string }) {
	const { colors } = useTheme();
	return (
		<View style={[styles.tag, { backgroundColor: colors.surfaceNeutral }]} testID={testID}>
			{icon && <CustomIcon name={icon} size={16} color={colors.fontDefault} />}
			<Text style={[styles.tagName, { color: colors.fontDefault }]}>{name}</Text>
		</View>
	);
}

/**
 * In the tag, paddingHorizontal wins over padding at the sides, which leaves 8 there and 4 above
 * and below.
 */
const styles = StyleSheet.create({
	item: { paddingHorizontal: 16, paddingVertical: 10, gap: 4 },
	label: { ...sharedStyles.textSemibold, fontSize: 14 },
	title: { ...sharedStyles.textBold, fontSize: 16, paddingHorizontal: 16, paddingTop: 16 },
	tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
	tag: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 4,
		borderRadius: 4,
		padding: 4,
		paddingHorizontal: 8,
		maxWidth: '100%'
	},
	tagName: { ...sharedStyles.textRegular, ...sharedStyles.textThatWraps, fontSize: 14 }
});
