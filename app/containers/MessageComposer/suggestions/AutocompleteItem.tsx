/*
 * Draws one suggestion as a pressable row. The entry's type picks the component for the content,
 * while the row adds what all of them share: the height, the highlight of the chosen one, the
 * spoken label and the press that hands the entry back.
 */
import { StyleSheet } from 'react-native';
import { RectButton } from '@/containers/Touch/RectButton';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { suggestionProps } from '@/platform/input/suggestionList';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { getEmojiContent } from '@/services/emojis/emojiValue';
import { SubscriptionType } from '@/store/enums';
import { useTheme } from '@/theme/ThemeContext';
import { type AutocompleteEntry, fetchIsAllOrHere, NO_CANNED_RESPONSES } from '../autocomplete';
import {
	AutocompleteCannedResponse,
	AutocompleteEmoji,
	AutocompleteItemLoading,
	AutocompleteSlashCommand,
	AutocompleteUserRoom,
	translated
} from './rows';

/**
 * Before font scaling. The list multiplies it by the same scale to work out where a row begins, so
 * the two must agree: at a scale of 1.5 a row is 72 high, and the one at index 3 starts at 216.
 */
export const ROW_HEIGHT = 48;

export interface SuggestionProps {
	entry: AutocompleteEntry;
	isChosen: boolean;
	onPress: (entry: AutocompleteEntry) => void;
}

const renderers = {
	'@': AutocompleteUserRoom,
	'#': AutocompleteUserRoom,
	':': AutocompleteEmoji,
	'/': AutocompleteSlashCommand,
	'!': AutocompleteCannedResponse,
	loading: AutocompleteItemLoading
};

export function AutocompleteItem({ entry, isChosen, onPress }: SuggestionProps) {
	const { colors } = useTheme();
	const { fontScale } = useWindowMetrics();
	// Previews have no renderer above, so they must leave before the lookup.
	if (entry.type === '/preview') return null;
	const Content = renderers[entry.type];
	return (
		<RectButton
			{...suggestionProps(entry.id, isChosen)}
			onPress={() => onPress(entry)}
			underlayColor={colors.buttonBackgroundPrimaryPress}
			accessibilityLabel={getAutocompleteAccessibilityLabel(entry)}
			testID={`autocomplete-item-${entry.title ?? (entry.emoji ? getEmojiContent(entry.emoji) : entry.id)}`}
			style={[styles.row, { height: ROW_HEIGHT * fontScale }, isChosen && { backgroundColor: colors.surfaceSelected }]}
		>
			<Content entry={entry} />
		</RectButton>
	);
}

/**
 * Gives the whole row one text to be read out, in place of its separate parts.
 */
export function getAutocompleteAccessibilityLabel(entry: AutocompleteEntry): string {
	const { id, type, title = '', subtitle = '', emoji = '', t } = entry;
	switch (type) {
		case '@':
		case '#': {
			// The word for a username goes before the subtitle only for a direct entry with an id
			// that isn't one of the all-or-here kind; rooms get the bare subtitle.
			const isPerson = !fetchIsAllOrHere(entry) && t === SubscriptionType.DIRECT && id;
			return joinTexts('sentences', title, joinTexts('words', isPerson && i18n.t('Username'), subtitle));
		}
		case ':':
			return `:${getEmojiContent(emoji)}:`;
		case '/':
			return joinTexts('sentences', `/${title}`, translated(subtitle));
		case '!':
			// This entry is a notice rather than a response, so its own title and subtitle are
			// passed over.
			if (id === NO_CANNED_RESPONSES)
				return joinTexts('sentences', i18n.t('No_match_found'), i18n.t('Check_canned_responses'));
			return joinTexts('sentences', title, translated(subtitle));
		case 'loading':
			return i18n.t('Loading');
		default:
			return '';
	}
}

const styles = StyleSheet.create({ row: { justifyContent: 'center', paddingHorizontal: 12 } });
