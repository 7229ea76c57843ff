/*
 * Checks which address a room or message gets by the room's type and name, and when there is none.
 * Only the lookup of a message's room needs a started workspace; the other helpers work on plain
 * values.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { buildPermalinkMessage, getPermalinkChannel, getPermalinkMessage, getQuoteMessageLink } from './permalinks';
import { startInRoom } from './testRoom';

const rid = 'r';

test.each([
	[{ t: 'c', name: 'garden' }, 'channel/garden'],
	[{ t: 'p', name: 'a b#c' }, 'group/a%20b%23c'],
	[{ t: 'd', name: 'bob' }, 'direct/bob'],
	[{ t: 'l', name: 'customer' }, null]
])('the address of %j is %s', (room, place) => {
	// For type `l` the null passes through `place &&`, so both builders must return null itself,
	// not an address without a segment.
	expect(getPermalinkChannel(room, { server: 'https://x' })).toBe(place && `https://x/${place}`);
	expect(buildPermalinkMessage('https://x', false, { rid, ...room }, 'm')).toBe(place && `https://x/${place}?msg=m`);
});

test('a group has no name, and a message that has lost its room no address', async () => {
	expect(buildPermalinkMessage('https://x', true, { t: 'd', rid, name: 'a, b' }, 'm')).toBe('https://x/direct/r?msg=m');
	const workspace = await startInRoom();
	expect(
		await getPermalinkMessage({ id: 'm', subscription: { id: 'gone' } as never }, connectedWorkspace())
	).toBeNull();
	await endSession(workspace);
});

test('the first attachment that has a link tells what is quoted', () => {
	expect(getQuoteMessageLink([{}, { message_link: 'a' }, { message_link: 'b' }])).toBe('a');
	// The key's presence decides, not its value, so the search ends at the first attachment and
	// never reaches `b`.
	expect(getQuoteMessageLink([{ message_link: '' }, { message_link: 'b' }])).toBe('');
	expect(getQuoteMessageLink([{}])).toBeUndefined();
});
