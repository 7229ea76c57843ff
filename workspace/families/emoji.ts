/** The workspace's own emoji. */
import { type Family, picture, signedIn } from '../server/family';
import { optionalDate } from '../server/given';
import { Refusal } from '../server/refusal';

export const emoji: Family = {
	rest: {
		'GET emoji-custom.list': signedIn(({ records, given }) => ({
			emojis: records.emoji.changedSince(optionalDate(given, 'updatedSince'))
		})),
		/** The call of workspaces before 0.75.0. */
		'GET emoji-custom': signedIn(({ records }) => ({ emojis: records.emoji.changedSince().update })),
		'GET /emoji-custom/:file': ({ records, path }) => {
			// Only the last ending is cut off, so 'party.svg' looks up 'party' and 'a.b.png' looks
			// up 'a.b'.
			const found = records.emoji.picture((path.file ?? '').replace(/\.[^.]*$/, ''));
			if (!found) throw new Refusal('not-found', 'Not found', 404);
			// The type is SVG whatever ending was asked for, since the ending plays no part in the
			// lookup.
			return picture('image/svg+xml', found);
		}
	}
};
