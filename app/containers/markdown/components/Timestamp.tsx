/*
 * Draws a timestamp node as pressable text and shows its full date in a toast on a press. The raw
 * value goes through momentOf, which makes a date of it, and then through textOf, which writes it
 * by the node's format letter. An invalid date gives the same fixed words in the text and in the
 * toast.
 */
import { dateLib, datePattern } from '@/i18n/dateLib';
import type { Timestamp as TimestampNode } from '@/lib/messageParser/nodes';
import { showToast } from '@/lib/signals/toast';
import { PressableText } from '@/platform/elements/PressableText';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const INVALID = 'Invalid Date';
/** What `datePattern` chooses from. */
type Patterns = readonly [english: string, elsewhere: string];

const LONG_FORM: Patterns = ['dddd, MMM DD, YYYY hh:mm A', 'LLLL'];

const PATTERNS: ReadonlyMap<string, Patterns> = new Map([
	['t', ['hh:mm A', 'LT']],
	['T', ['hh:mm:ss A', 'LTS']],
	['d', ['MM/DD/YYYY', 'L']],
	['D', ['dddd, MMM DD, YYYY', 'dddd, LL']],
	['f', LONG_FORM],
	['F', ['dddd, MMM DD, YYYY hh:mm:ss A', 'dddd, LL LTS']]
]);

/** A moment in the reader's own time. */
export function Timestamp({ value }: { value: TimestampNode['value'] }) {
	const { colors } = useTheme();
	const moment = momentOf(value?.timestamp);
	const text = ` ${textOf(moment, value?.format)} `;
	const style = { color: colors.fontDefault, backgroundColor: colors.surfaceSelected };
	return (
		<PressableText
			accessibilityRole='button'
			style={[sharedStyles.textMedium, style]}
			onPress={() => showToast(moment.isValid() ? moment.format(datePattern(...LONG_FORM)) : INVALID)}
		>
			{text}
		</PressableText>
	);
}

function momentOf(timestamp: unknown) {
	const text = String(timestamp);
	// Ten digits are seconds and thirteen are milliseconds, so 1735689600 and 1735689600000 are
	// the same moment. Anything else is left to dateLib as a string.
	if (/^-?\d{10}$/.test(text)) return dateLib(Number(text) * 1000);
	if (/^-?\d{13}$/.test(text)) return dateLib(Number(text));
	return dateLib(text);
}

function textOf(moment: ReturnType<typeof momentOf>, format: string): string {
	if (!moment.isValid()) return INVALID;
	if (format === 'R') return moment.fromNow();
	// An unknown letter gives the invalid words even for a valid date, though a press still shows
	// that date.
	const patterns = PATTERNS.get(format);
	return patterns ? moment.format(datePattern(...patterns)) : INVALID;
}
