/** The public settings and the ways to sign in. */
import type { Family } from '../server/family';
import { type Given, optionalRecord, recordOf, textList } from '../server/given';
import { pageOf } from '../server/page';
import { invalidParameter } from '../server/refusal';
import { isAtLeast } from '../server/version';

export const settings: Family = {
	rest: {
		'GET settings.public': ({ records, given }) => {
			const ids = isAtLeast(records.version, '7.0.0') ? idsOf(given) : idsOfQuery(given);
			// Null means that no ids were asked for and lets every setting through, whereas an
			// empty list matches none.
			const wanted = records.settings.all().filter(setting => !ids || ids.includes(setting._id));
			const { page, place } = pageOf(wanted, given);
			return { settings: page, ...place };
		},
		'GET settings.oauth': ({ records }) => ({ services: records.loginServices })
	},
	streams: {
		'stream-notify-all': { allows: () => true }
	}
};

function idsOf(given: Given): string[] | null {
	// Refusing is deliberate: a client that still sends a query would otherwise get the unfiltered
	// list and take it for its selection.
	if ('query' in given) throw invalidParameter("The 'query' parameter is no longer supported");
	return '_id' in given ? textList(given, '_id') : null;
}

/** Before 7.0.0 the ids came as a query on the records. */
function idsOfQuery(given: Given): string[] | null {
	// The id may be a plain string or a list: {"_id": {"$in": ["uniqueID"]}} gives ["uniqueID"]. A
	// query without an _id asks for everything.
	const wanted = optionalRecord(given, 'query')?._id;
	if (wanted === undefined) return null;
	if (typeof wanted === 'string') return [wanted];
	return textList(recordOf(wanted), '$in');
}
