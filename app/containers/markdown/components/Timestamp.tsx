import { dateLib } from '@/i18n/dateLib';
import type { Timestamp as TimestampNode } from '@/lib/messageParser/nodes';
import { showToast } from '@/lib/toast';
import { PressableText } from '@/platform/elements/PressableText';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const INVALID = 'Invalid Date';
const LONG_FORM = 'dddd, MMM DD, YYYY hh:mm A';

const PATTERNS: ReadonlyMap<string, string> = new Map([
	['t', 'hh:mm A'],
	['T', 'hh:mm:ss A'],
	['d', 'MM/DD/YYYY'],
	['D', 'dddd, MMM DD, YYYY'],
	['f', LONG_FORM],
	['F', 'dddd, MMM DD, YYYY hh:mm:ss A']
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
			onPress={() => showToast(moment.isValid() ? moment.format(LONG_FORM) : INVALID)}
		>
			{text}
		</PressableText>
	);
}

function momentOf(timestamp: unknown) {
	const text = String(timestamp);
	if (/^-?\d{10}$/.test(text)) return dateLib(Number(text) * 1000);
	if (/^-?\d{13}$/.test(text)) return dateLib(Number(text));
	return dateLib(text);
}

function textOf(moment: ReturnType<typeof momentOf>, format: string): string {
	if (!moment.isValid()) return INVALID;
	if (format === 'R') return moment.fromNow();
	const pattern = PATTERNS.get(format);
	return pattern ? moment.format(pattern) : INVALID;
}
