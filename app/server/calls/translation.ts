/** Calls about the translation of messages. */
import * as v from 'valibot';
import { checkOrThrow } from '@/lib/schema';
import type { ServerCalls } from '@/server/serverCalls';

/**
 * An entry without `language` fails the whole list; one without `name` passes, so readers have to
 * cope with its absence.
 */
const languages = v.array(v.looseObject({ language: v.string(), name: v.optional(v.string()) }));

/** The translation comes with the message's next version. */
export const translateMessage = (messageId: string, targetLanguage: string, workspace: ServerCalls) =>
	workspace.post('autotranslate.translateMessage', { messageId, targetLanguage });

/**
 * `field` decides the rest: the switch takes '1' or '0' as text and needs a default language,
 * whereas a choice of language takes no options.
 */
export type AutoTranslateChange =
	| {
			readonly field: 'autoTranslate';
			readonly value: '1' | '0';
			readonly options: { readonly defaultLanguage: string };
	  }
	| { readonly field: 'autoTranslateLanguage'; readonly value: string; readonly options?: undefined };

/**
 * The method gets four arguments either way: a choice of 'de' for room 'r' sends 'r',
 * 'autoTranslateLanguage', 'de', null.
 */
export const saveAutoTranslate = (
	{ rid, field, value, options }: AutoTranslateChange & { readonly rid: string },
	workspace: ServerCalls
) => workspace.methodCallWrapper('autoTranslate.saveSettings', rid, field, value, options ?? null);

/** Named in English. */
export const getSupportedLanguagesAutoTranslate = async (workspace: ServerCalls) =>
	checkOrThrow(
		languages,
		await workspace.methodCallWrapper('autoTranslate.getSupportedLanguages', 'en'),
		'autoTranslate.getSupportedLanguages'
	);
