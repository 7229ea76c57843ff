/** The one configured date library. Its language follows the app's, see `setLanguage`. */
import dayjs from 'dayjs';
import advancedFormat from 'dayjs/plugin/advancedFormat';
import calendar from 'dayjs/plugin/calendar';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';
import timezone from 'dayjs/plugin/timezone';
import updateLocale from 'dayjs/plugin/updateLocale';
import utc from 'dayjs/plugin/utc';
import 'dayjs/locale/ar';
import 'dayjs/locale/bn';
import 'dayjs/locale/cs';
import 'dayjs/locale/de';
import 'dayjs/locale/es';
import 'dayjs/locale/fi';
import 'dayjs/locale/fr';
import 'dayjs/locale/hi';
import 'dayjs/locale/hu';
import 'dayjs/locale/it';
import 'dayjs/locale/ja';
import 'dayjs/locale/nb';
import 'dayjs/locale/nl';
import 'dayjs/locale/nn';
import 'dayjs/locale/pt';
import 'dayjs/locale/pt-br';
import 'dayjs/locale/ru';
import 'dayjs/locale/sl';
import 'dayjs/locale/sv';
import 'dayjs/locale/ta';
import 'dayjs/locale/te';
import 'dayjs/locale/tr';
import 'dayjs/locale/zh-cn';
import 'dayjs/locale/zh-tw';

dayjs.extend(utc);
dayjs.extend(timezone);
dayjs.extend(calendar);
dayjs.extend(relativeTime);
// Workspaces may set patterns with an ordinal day ("Do"). This has to come before the localized tokens, which
// hand on what they expand to.
dayjs.extend(advancedFormat);
dayjs.extend(localizedFormat);
dayjs.extend(updateLocale);

// The library has these times begin with an English "AM", where phones write it at the end.
for (const locale of ['bn', 'hi', 'te']) {
	const formats = Object.entries(dayjs.Ls[locale]?.formats ?? {}).map(([name, format]) => [
		name,
		format.replace(/A (h:mm(?::ss)?)(?: \p{L}[\p{L}\p{M}]*)?/u, '$1 A')
	]);
	dayjs.updateLocale(locale, { formats: Object.fromEntries(formats) });
}

const CZECH_MONTHS = 'ledna_února_března_dubna_května_června_července_srpna_září_října_listopadu_prosince'.split('_');
// Beside a day the month takes another ending, and no date here does without one.
dayjs.updateLocale('cs', { months: CZECH_MONTHS });

export const dateLib = dayjs;

/** The languages that the date library knows under another code. */
const DATE_LIB_LOCALES: Partial<Record<string, string>> = {
	'es-ES': 'es',
	no: 'nb',
	'pt-BR': 'pt-br',
	'pt-PT': 'pt',
	'sl-SI': 'sl',
	'zh-CN': 'zh-cn',
	'zh-TW': 'zh-tw'
};

export const toDateLibLocale = (locale: string): string => DATE_LIB_LOCALES[locale] ?? locale;

/** English spells some dates out in an order of its own; elsewhere the language's usual form takes their place. */
export const datePattern = (english: string, elsewhere: string): string =>
	dateLib.locale() === 'en' ? english : elsewhere;

export const tsToMs = (timestamp: Date | number | string): number => dateLib(timestamp).valueOf();
