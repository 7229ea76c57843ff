import { Q } from '@nozbe/watermelondb';
import { placesOf } from '@/platform/storage/likePattern';

/**
 * Makes a text safe for a LIKE pattern: "_" stands for any one character there. Letters and digits of all scripts stay.
 */
export function sanitizeLikeString(text: string): string;
export function sanitizeLikeString(text?: string | null): string | undefined;
export function sanitizeLikeString(text?: string | null): string | undefined {
	return text?.replace(/[^\p{L}\p{Nd}]/gu, character => '_'.repeat(placesOf(character)));
}

/** The key by which rooms are found, whatever their case, accents and punctuation. */
export function slugifyLikeString(text?: string | null): string {
	return slugify(sanitizeLikeString(text ?? ''));
}

function slugify(text: string): string {
	return text
		.toLowerCase()
		.normalize('NFKD')
		.replace(/\p{M}/gu, '')
		.normalize('NFC')
		.replace(/[^\p{L}\p{Nd}]+/gu, '-')
		.replace(/^-|-$/g, '');
}

/** The rooms whose name or display name contains the text; all rooms for an empty one. */
export function getSubscriptionSearchClause(searchText: string) {
	const text = sanitizeLikeString(searchText);
	const slug = slugifyLikeString(searchText);
	const byText = [contains('name', text), contains('fname', text)];
	// Nothing but punctuation has no slug, and an empty one would find every room.
	if (text && !slug) return Q.or(byText);
	return Q.or([
		// A row that hasn't got its key yet would be searched for the word "null" by the browser's database.
		Q.and(Q.where('sanitized_fname', Q.notEq(null)), contains('sanitized_fname', slug)),
		contains('name', slug),
		...byText
	]);
}

const contains = (column: string, pattern: string) => Q.where(column, Q.like(`%${pattern}%`));
