/*
 * Checks `computeIsHeader` with a table of pairs: two messages of the same person, one second
 * apart, in a room with a period of 60 seconds. Each case lays its own fields over the later
 * message, the earlier one or the room.
 */
import { computeIsHeader } from './grouping';
import type { MessageItem } from './messageItem';

/**
 * Local time, as `toDateString` compares local days too.
 */
const noon = new Date(2030, 0, 4, 12, 0, 0).getTime();
const message = (seconds: number, more: Partial<MessageItem> = {}): MessageItem => ({
	id: `${seconds}`,
	ts: new Date(noon + seconds * 1000),
	u: { _id: 'bob', username: 'bob' },
	...more
});

it.each<[string, boolean, Partial<MessageItem>, Partial<MessageItem>?, object?]>([
	['continues what the same person has just written', false, {}],
	['counts null and absent as the same thread', false, { tmid: null }],
	['first in the list', true, {}, undefined, { previousItem: undefined }],
	['no period known', true, {}, {}, { groupingPeriod: undefined }],
	['a period of 0', true, {}, {}, { groupingPeriod: 0 }],
	['exactly one period later', true, { ts: new Date(noon + 60_000) }],
	['on another day', true, { ts: new Date(2030, 0, 5, 0, 0, 1) }, { ts: new Date(2030, 0, 4, 23, 59, 59) }],
	['a time that is no date', true, { ts: noon + 1000 }],
	['by somebody else', true, { u: { _id: 'eve', username: 'eve' } }],
	['not to be grouped', true, { groupable: false }],
	['after one that is not to be grouped', true, {}, { groupable: false }],
	['in a broadcast room', true, {}, {}, { broadcast: true }],
	['of another thread', true, { tmid: 'thread' }],
	['removed', true, { t: 'rm' }],
	['failed', true, { status: 2 }],
	['after a failed one', true, {}, { status: 2 }]
])('shows its author or not: %s', (_, isHeader, item, previousItem = {}, room = {}) => {
	const given = { item: message(1, item), previousItem: message(0, previousItem) };
	// `room` is spread last, so the case of the first message can take the neighbour away; an
	// undefined third field would only become `{}`. One period later means 60,000 ms against 60 *
	// 1000, which already starts a group.
	expect(computeIsHeader({ ...given, broadcast: false, groupingPeriod: 60, ...room })).toBe(isHeader);
});
