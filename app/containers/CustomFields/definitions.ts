/** The fields that a workspace asks of its people beyond name, address and password. It describes them in a setting. */
import { useMemo } from 'react';
import * as v from 'valibot';
import log from '@/lib/log';
import { type Checked, check, texts } from '@/lib/schema';

const customFieldDefinition = v.looseObject({
	/** "select" for a choice among `options`, anything else for a text. */
	type: v.optional(v.string()),
	required: v.optional(v.boolean()),
	minLength: v.optional(v.number()),
	maxLength: v.optional(v.number()),
	options: v.optional(texts),
	defaultValue: v.optional(v.string())
});

const definitions = v.record(v.string(), customFieldDefinition);

/** By the field's name, which is also its label. */
export type CustomFieldDefinitions = Checked<typeof definitions>;

export type CustomFieldValues = Readonly<Record<string, string>>;

export function useParsedCustomFields(setting: string | undefined): {
	readonly parsedCustomFields: CustomFieldDefinitions | null;
} {
	const parsedCustomFields = useMemo(() => parse(setting), [setting]);
	return { parsedCustomFields };
}

function parse(setting: string | undefined): CustomFieldDefinitions | null {
	if (!setting) return null;
	try {
		const parsed = JSON.parse(setting);
		if (typeof parsed !== 'object' || parsed === null || !Object.keys(parsed).length) return null;
		const checked = check(definitions, parsed, 'Accounts_CustomFields') ?? {};
		return Object.keys(checked).length ? checked : null;
	} catch (error) {
		log(error);
		return null;
	}
}

/** What the fields hold before the user has written anything. */
export function getCustomFields(parsedCustomFields: CustomFieldDefinitions | null): CustomFieldValues {
	const initial = Object.entries(parsedCustomFields ?? {}).flatMap(([name, { defaultValue }]) =>
		defaultValue ? [[name, defaultValue]] : []
	);
	return Object.fromEntries(initial);
}
