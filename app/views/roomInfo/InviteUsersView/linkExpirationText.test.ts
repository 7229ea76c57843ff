/*
 * Checks the text for every combination of date and use limit, and that there is none without a
 * url.
 */
import { linkExpirationText } from './linkExpirationText';

const expires = '2027-03-01T12:00:00.000Z';

test.each([
	[{ url: '' }, undefined],
	[{}, 'Your invite link will never expire.'],
	[{ maxUses: 10, uses: 3 }, 'Your invite link will expire after 7 uses.'],
	[{ expires }, 'Your invite link will expire on 1.3.2027.'],
	[{ expires, maxUses: 5 }, 'Your invite link will expire on 1.3.2027 or after 5 uses.']
])('%j reads "%s"', (fields, text) => {
	// The fields of a case come last and so replace the defaults; 10 uses allowed less 3 made
	// leaves 7.
	const invite = { rid: 'r', url: 'https://a.example/invite/x', expires: '', maxUses: 0, uses: 0, ...fields };
	expect(linkExpirationText(invite, 'D.M.YYYY')).toBe(text);
});
