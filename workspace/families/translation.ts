/** Messages in other languages than their own: one on demand, or all of a room for who wants that. */
import { findMessage, requireMembership, requireRight, visibleRoom } from '../records/access';
import { isLanguage, LANGUAGES, type Language, translate } from '../records/phrasebook';
import { change } from '../records/posting';
import { messageFor } from '../records/readState';
import type { Records } from '../records/records';
import type { Subscription } from '../records/rooms';
import { type Family, signedIn } from '../server/family';
import { text } from '../server/given';
import { invalidParameter, Refusal } from '../server/refusal';

/**
 * Every handler here calls requireTranslation before it reads its own arguments, so with the
 * setting off all of them are refused alike, whatever was sent.
 */
export const translation: Family = {
	rest: {
		'POST autotranslate.translateMessage': signedIn(({ records, person, given }) => {
			requireTranslation(records);
			const { message } = findMessage(records, person, text(given, 'messageId'));
			const language = languageOf(text(given, 'targetLanguage'));
			const translated = translate(message.msg, language);
			// A phrase without a translation ends here, before anything is stored on the message.
			if (!translated) throw new Refusal('error-no-translation', 'There is no translation of this message');
			// The spread keeps translations into other languages; an earlier one into the same
			// language is replaced.
			change(records, message, { translations: { ...message.translations, [language]: translated } });
			return { message: messageFor(records, person, message) };
		})
	},
	methods: {
		'autoTranslate.getSupportedLanguages': signedIn(({ records }) => {
			requireTranslation(records);
			return LANGUAGES;
		}),
		'autoTranslate.saveSettings': signedIn(({ records, person, parameters: [rid, field, value, options] }) => {
			requireTranslation(records);
			const room = visibleRoom(records, person, text({ rid }, 'rid'));
			requireRight(records, person, room, 'auto-translate');
			// Seeing a public channel is not enough: the setting lives on the person's own
			// subscription, so somebody who has not joined, or has not answered an invitation, is
			// refused.
			const own = requireMembership(records, person, room);
			// changeOf runs before the update, so an unknown field or language throws while the
			// subscription is still untouched.
			records.rooms.updateSubscription(own, changeOf(own, field, text({ value }, 'value'), options));
			return true;
		})
	}
};

function changeOf(own: Subscription, field: unknown, value: string, options: unknown): Partial<Subscription> {
	if (field === 'autoTranslateLanguage') return { autoTranslateLanguage: languageOf(value) };
	if (field !== 'autoTranslate') throw new Refusal('error-invalid-settings', 'Invalid settings field');
	const { defaultLanguage = 'en' } = (options ?? {}) as { defaultLanguage?: string };
	// Only "1" switches it on, any other text switches it off. A language chosen earlier wins over
	// the default, which is checked only when needed; even "0" stores that default if no language
	// was set.
	return {
		autoTranslate: value === '1',
		autoTranslateLanguage: own.autoTranslateLanguage ?? languageOf(defaultLanguage)
	};
}

function requireTranslation({ settings }: Records): void {
	if (!settings.isOn('AutoTranslate_Enabled')) throw new Refusal('', 'AutoTranslate is disabled.');
}

function languageOf(code: string): Language {
	if (isLanguage(code)) return code;
	throw invalidParameter(`"${code}" is no language that can be translated into`);
}
