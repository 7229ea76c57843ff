/** Small functions on texts that come from people and the server. */

export function capitalize(value: unknown): string {
	return typeof value === 'string' ? value.charAt(0).toUpperCase() + value.slice(1) : '';
}

const EMAIL =
	/^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\]|(?:[a-zA-Z\d-]+\.)+[a-zA-Z]{2,})$/;

export const isValidEmail = (text: string): boolean => EMAIL.test(text);

/** The value that the text stands for, or the text itself when it is no JSON. */
export function parseJson(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return text;
	}
}

export const isImageBase64 = (text: string | null | undefined): boolean =>
	/^data:image\/[a-zA-Z]*;base64,[^"]*$/.test(text ?? '');

/** When a user's status ends, as ISO text; the server sends a text, a date or `{ $date: milliseconds }`. */
export function normalizeStatusExpiresAt(
	expiresAt: string | Date | { readonly $date: number | string } | null | undefined
): string | undefined {
	if (!expiresAt) return undefined;
	const date = new Date(typeof expiresAt === 'object' && '$date' in expiresAt ? expiresAt.$date : expiresAt);
	return Number.isNaN(date.getTime()) ? undefined : date.toISOString();
}

/** In characters. No line is so wide, whatever its letters. */
export const LONGEST_LINE = 250;

/** For a name or topic that may take several lines. Anybody can choose one, and it is drawn in one go. */
export const LONGEST_TITLE = 2000;

export const beginningOf = (text: string, length: number): string =>
	// Not half of a character.
	text.length > length ? `${text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '')}…` : text;
