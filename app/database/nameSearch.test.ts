/*
 * Checks how search texts are made ready and which rooms they then find. The first two tables test
 * the pure functions by themselves; the rest stores six rooms once in a database and runs real
 * queries on them, so pattern matching is tested as the database does it.
 */
import { Q } from '@nozbe/watermelondb';
import database, { activeDatabase } from './manager';
import { getSubscriptionSearchClause, sanitizeLikeString, slugifyLikeString } from './nameSearch';
import { storeRecords } from './storeRecords';

// Each character that is neither a letter nor a decimal digit turns into "_", even "_" itself. The
// combining accent after the "e" is such a character, and undefined passes through.
it.each([
	['a%b_c d', 'a_b_c_d'],
	['Ærø 7 東京', 'Ærø_7_東京'],
	['e\u0301', 'e_'],
	['', ''],
	[undefined, undefined]
])('makes %j safe for a pattern', (text, safe) => {
	expect(sanitizeLikeString(text)).toBe(safe);
});

// In the first case every run of blanks and signs shrinks to one hyphen, and those at both ends
// are cut off.
it.each([
	['  Café – Team #1! ', 'cafe-team-1'],
	['Команда', 'команда'],
	['東京', '東京'],
	['!?', ''],
	[null, '']
])('makes the key of %j', (text, key) => {
	expect(slugifyLikeString(text)).toBe(key);
});

describe('the search for rooms', () => {
	const rooms: [name: string, fname: string][] = [
		['general', 'General'],
		['cafe-team', 'Café Team'],
		['tokyo', '東京 オフィス'],
		['x', 'X'],
		['party', '🎉 Party']
	];

	beforeAll(async () => {
		database.setActiveDB('https://search.example');
		const table = activeDatabase().get('subscriptions');
		const keyed = rooms.map(([name, fname]) => ({ name, fname, sanitizedFname: slugifyLikeString(fname) }));
		// Stored without a key, so only its names can match. The search for "null" below shows
		// that the missing key isn't taken for that word.
		const withoutKey = { name: 'fresh', fname: 'Fresh' };
		await storeRecords(table, { records: [...keyed, withoutKey], idOf: ({ name }) => name });
	});

	// The names are compared in order too, here the order in which the rooms were stored.
	it.each([
		['', ['general', 'cafe-team', 'tokyo', 'x', 'party', 'fresh']],
		['cafe', ['cafe-team']],
		['CAFÉ.TEAM', ['cafe-team']],
		['東京', ['tokyo']],
		// Any two characters, so not the room with the short name.
		['?!', ['general', 'cafe-team', 'tokyo', 'party', 'fresh']],
		['nowhere', []],
		['null', []]
	])('finds for %j %j', async (text, names) => {
		const found = await activeDatabase().get('subscriptions').query(getSubscriptionSearchClause(text)).fetch();
		expect(found.map(room => room.name)).toEqual(names);
	});

	it('takes an emoji for one character, as the database does', async () => {
		// The pattern is "__Par%", one place each for the emoji and the blank. It is tied to the
		// beginning, so a second place for the emoji would make it miss "🎉 Party".
		const beginning = Q.where('fname', Q.like(`${sanitizeLikeString('🎉 Par')}%`));
		expect(await activeDatabase().get('subscriptions').query(beginning).fetchCount()).toBe(1);
	});
});
