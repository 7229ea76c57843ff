/** Stands in for a translation service: the workspace translates the sentences that it knows by heart. */
import type { Records } from './records';
import type { Room } from './rooms';

/**
 * The codes stay literal types, from which Language is derived, so a language added here makes the
 * compiler demand it in each phrase.
 */
export const LANGUAGES = [
	{ language: 'de', name: 'German' },
	{ language: 'en', name: 'English' },
	{ language: 'nl', name: 'Dutch' }
] as const;

export type Language = (typeof LANGUAGES)[number]['language'];

const PHRASES: readonly Readonly<Record<Language, string>>[] = [
	{
		nl: 'Goedemorgen! De achterlichten zijn uitverkocht.',
		en: 'Good morning! The rear lights are sold out.',
		de: 'Guten Morgen! Die Rücklichter sind ausverkauft.'
	},
	{
		nl: 'Kunnen jullie er voor vrijdag nog veertig sturen?',
		en: 'Can you send another forty before Friday?',
		de: 'Könnt ihr vor Freitag noch vierzig schicken?'
	},
	{
		nl: 'De klanten zijn dol op de nieuwe beugel.',
		en: 'The customers love the new bracket.',
		de: 'Die Kunden lieben die neue Halterung.'
	},
	{ nl: 'Bedankt!', en: 'Thanks!', de: 'Danke!' },
	{ nl: 'Goedemorgen allemaal!', en: 'Good morning, everybody!', de: 'Guten Morgen zusammen!' }
];

export const isLanguage = (code: string): code is Language => LANGUAGES.some(({ language }) => language === code);

/** Nothing for a text that is in this language already. */
export function translate(text: string, language: Language): string | undefined {
	// The text may be in any of the languages, but has to be the whole sentence: only space around
	// it is ignored, while case and punctuation count.
	const phrase = PHRASES.find(known => Object.values(known).includes(text.trim()));
	// 'Bedankt!' becomes 'Thanks!' for 'en', and nothing for 'nl'. An unknown sentence gives
	// nothing either.
	return phrase && phrase[language] !== text.trim() ? phrase[language] : undefined;
}

/** In the languages in which the room's members have its messages translated. */
export function translationsFor({ rooms }: Records, room: Room, text: string): Record<string, string> {
	// An empty array adds nothing to the result, which drops members without a subscription, with
	// translation off or with a language that is not listed.
	const wanted = rooms.membersOf(room).flatMap(person => {
		const { autoTranslate, autoTranslateLanguage = '' } = rooms.subscription(person, room._id) ?? {};
		return autoTranslate && isLanguage(autoTranslateLanguage) ? autoTranslateLanguage : [];
	});
	// The set has each language translated once, however many members want it. If members want de,
	// en and en, 'Danke!' gives { en: 'Thanks!' }; without any translation the object is empty.
	return Object.fromEntries(
		[...new Set(wanted)].flatMap(language => {
			const translation = translate(text, language);
			return translation ? [[language, translation]] : [];
		})
	);
}
