/** What a row of the list of completions shows, by the kind of completion. */
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import { Emoji } from '@/containers/EmojiPicker/Emoji';
import { RoomTypeIcon } from '@/containers/RoomTypeIcon';
import i18n from '@/i18n';
import { getEmojiContent } from '@/services/emojis/emojiValue';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { type AutocompleteEntry, fetchIsAllOrHere, NO_CANNED_RESPONSES } from '../autocomplete';

interface RowProps {
	entry: AutocompleteEntry;
}

/**
 * Serves both people and rooms; the second line appears for '@' alone. The avatar gets the
 * subtitle as its text because toEntry puts the username there and the name to show in the title.
 */
export function AutocompleteUserRoom({ entry }: RowProps) {
	const { colors } = useTheme();
	const { id, type, title = '', subtitle = '', t, status, teamMain, outside } = entry;
	const isForMany = fetchIsAllOrHere(entry);
	return (
		<View style={[styles.row, styles.apart]}>
			{!isForMany && <Avatar rid={id} text={subtitle} type={t} size={36} accessible={false} />}
			<View style={styles.texts}>
				<View style={styles.row}>
					{!isForMany && <RoomTypeIcon userId={id} type={t} status={status} teamMain={teamMain} size={16} />}
					<Title text={isForMany ? `@${title}` : title} />
				</View>
				{type === '@' && (
					<View style={[styles.row, styles.details]}>
						<Details text={subtitle} />
						{outside && (
							<Text numberOfLines={1} style={[styles.remark, { color: colors.fontSecondaryInfo }]}>
								{i18n.t('Not_in_channel')}
							</Text>
						)}
					</View>
				)}
			</View>
		</View>
	);
}

/**
 * The ':' source gives a usual emoji as a plain name and one of the workspace's own as an object
 * with name and extension. Both go through getEmojiContent to get the text between the colons.
 */
export function AutocompleteEmoji({ entry: { emoji = '' } }: RowProps) {
	return (
		<View style={[styles.row, styles.apart]}>
			<Emoji emoji={emoji} />
			<Title text={`:${getEmojiContent(emoji)}:`} />
		</View>
	);
}

/**
 * The title is stored without its slash, so "shrug" is shown as "/shrug". A command without a
 * description gets one line, not an empty second one.
 */
export function AutocompleteSlashCommand({ entry: { title = '', subtitle } }: RowProps) {
	return (
		<>
			<Title isBold text={`/${title}`} />
			{!!subtitle && <Details text={translated(subtitle)} />}
		</>
	);
}

export function AutocompleteCannedResponse({ entry: { id, title = '', subtitle } }: RowProps) {
	const { colors } = useTheme();
	// The '!' source answers with this one entry when the search succeeded but found nothing. Its
	// title is the marker itself and is no text for the user, so a hint stands here; the chevron
	// fits what a pick does, which is to open the screen of canned responses.
	if (id === NO_CANNED_RESPONSES) {
		return (
			<View style={styles.row}>
				<Text numberOfLines={1} style={[styles.title, styles.texts, { color: colors.fontDefault }]}>
					{`${i18n.t('No_match_found')} `}
					<Text style={sharedStyles.textSemibold}>{i18n.t('Check_canned_responses')}</Text>
				</Text>
				<CustomIcon name='chevron-right' size={24} />
			</View>
		);
	}
	return (
		<>
			<Text numberOfLines={1} style={[styles.title, { color: colors.fontHint }]}>
				{title}
			</Text>
			{!!subtitle && <Details text={subtitle} />}
		</>
	);
}

/**
 * As a preview it is a square of 80, the height of the tile that replaces it, so the list doesn't
 * jump in height when the result arrives. Otherwise it is a bar 20 high that takes its width from
 * what surrounds it.
 */
export function AutocompleteItemLoading({ preview = false }: { preview?: boolean }) {
	const { colors } = useTheme();
	return <View style={[preview ? styles.loadingTile : styles.loading, { backgroundColor: colors.surfaceNeutral }]} />;
}

/** The workspace's own commands are described by a key, those of its apps by a text. */
export const translated = (description: string): string => i18n.t(description, { defaultValue: description });

function Title({ text, isBold = false }: { text: string; isBold?: boolean }) {
	const { colors } = useTheme();
	return (
		<Text numberOfLines={1} style={[styles.title, isBold && sharedStyles.textBold, { color: colors.fontTitlesLabels }]}>
			{text}
		</Text>
	);
}

function Details({ text }: { text: string }) {
	const { colors } = useTheme();
	return (
		<Text numberOfLines={1} style={[styles.subtitle, { color: colors.fontSecondaryInfo }]}>
			{text}
		</Text>
	);
}

/**
 * Titles and subtitles may shrink but the remark may not, so a long username is cut off before
 * "not in channel" is. The shared text styles are spread first, which lets the sizes given here
 * win.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center' },
	texts: { flex: 1 },
	title: { ...sharedStyles.textMedium, flexShrink: 1, fontSize: 16, lineHeight: 20 },
	subtitle: { ...sharedStyles.textRegular, flexShrink: 1, fontSize: 14, lineHeight: 18 },
	details: { gap: 8 },
	remark: { ...sharedStyles.textRegular, flexShrink: 0, fontSize: 12, lineHeight: 18 },
	apart: { gap: 12 },
	loading: { height: 20, borderRadius: 4 },
	loadingTile: { width: 80, height: 80, borderRadius: 4 }
});
