/*
 * Checks at which time a room's list has to end, using tables of rows and expected anchors. The
 * first two tables cover the plain calculations; the last one runs a whole jump with faked
 * services and also counts the loads from the server.
 */
import { anchorForServerChunk, raiseOrRelease, resolveJumpAnchor } from './anchor';

const row = (id: string, ts: number, t?: string) => ({ id, ts, t });
/**
 * The time is a Date here and a number in other rows, so both forms are covered.
 */
const gap = (ts: number) => ({ t: 'load_next_chunk', ts: new Date(ts) });

// The first case takes the largest of 1000, 3000 and the bound 2000. In the last, load_more isn't
// a gap towards newer messages, so the bound alone gives nothing.
it.each([
	[[gap(1000), gap(3000)], 2000, 3000],
	[[gap(1000)], undefined, 1000],
	[[{ t: 'load_more', ts: 5000 }], 2000, undefined]
])('the list can reach up to the newest gap: %j above %s', (rows, bound, reach) => {
	expect(raiseOrRelease(rows, bound)).toBe(reach);
});

// Of the gaps at 3000 and 4000 the nearer one wins. A gap at 1000 lies below the message at 2000
// and doesn't count. A message absent from the rows falls back to its own time.
it.each([
	['below two gaps', [row('m', 2000), row('near', 3000, 'load_next_chunk'), row('far', 4000, 'load_next_chunk')], 3000],
	['above a gap', [row('gap', 1000, 'load_next_chunk'), row('m', 2000)], undefined],
	['missing', [row('other', 1000)], 2000]
])('the messages around one that is %s', (_, rows, anchor) => {
	expect(anchorForServerChunk(rows, 'm', 2000)).toBe(anchor);
});

// The last number is how many server loads are expected. The faked load brings no gap, so the case
// with fromServer ends at the stored gap, 4000.
it.each([
	['shown already', { isInWindow: true }, undefined, 0],
	['a reply', { tmid: 'thread' }, undefined, 0],
	['stored, below a gap', { gap: 3000 }, 3000, 0],
	['stored, with everything newer', {}, 2000, 0],
	['stored beyond a gap, where it may have changed', { isBeyondGap: true }, 2000, 1],
	['on the server only', { fromServer: true, gap: 4000 }, 4000, 1],
	['without a time', { ts: 'never' }, undefined, 0]
] as const)('a message that is %s', async (_, given, anchor, loads) => {
	const { isInWindow = false, gap: above = null, ...message } = { isInWindow: false, gap: null, ...given };
	const services = {
		loadSurroundingMessages: jest.fn(async () => [{ _id: 'm', rid: 'room', ts: 2000 }]),
		getLocalAnchorTs: async () => above
	};
	expect(await resolveJumpAnchor('room', { id: 'm', ts: 2000, ...message }, isInWindow, services)).toBe(anchor);
	expect(services.loadSurroundingMessages).toHaveBeenCalledTimes(loads);
});
