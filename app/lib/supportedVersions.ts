/**
 * The document that tells until when which versions of a workspace go with the app, and how to warn of the end. Its
 * issuer signs it; see `services/session/supportedVersions`.
 */
import * as v from 'valibot';
import type { Checked } from './schema';

const message = v.looseObject({
	/** From so many days before the end on. */
	remainingDays: v.number(),
	/** Keys of the document's texts. */
	title: v.optional(v.string()),
	subtitle: v.optional(v.string()),
	description: v.optional(v.string()),
	params: v.optional(v.record(v.string(), v.union([v.string(), v.number()]))),
	/** Where one can read more. */
	link: v.optional(v.string())
});

const messages = v.optional(v.array(message));

const versionEntry = v.looseObject({
	version: v.string(),
	/** The end of support for this version and all others that differ in their last number only. */
	expiration: v.optional(v.string()),
	/** In place of the document's. */
	messages
});

export const supportedVersionsDocument = v.looseObject({
	/** When it was issued: the later one of two counts. */
	timestamp: v.optional(v.string()),
	versions: v.array(versionEntry),
	/** What one workspace is granted beyond the others. */
	exceptions: v.optional(v.looseObject({ versions: v.optional(v.array(versionEntry)), messages })),
	messages,
	/** The texts by language and key, with places such as "{{remaining_days}}". */
	i18n: v.optional(v.record(v.string(), v.record(v.string(), v.string())))
});

export type SupportedVersionsDocument = Checked<typeof supportedVersionsDocument>;

export type SupportedVersionsMessage = Checked<typeof message>;
