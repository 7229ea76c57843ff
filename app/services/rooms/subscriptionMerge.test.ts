/*
 * Pins down which values a subscription and its room yield for their common row. Small literals go
 * straight into the merge, and each test spreads its own fields over them. The store is shared:
 * the version dispatched for an activity case stays in force for whatever runs after it.
 */
import { createStore } from 'redux';
import type { ServerSubscription } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { selectServerSuccess } from '@/store/actions/server';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { normalizeMessage } from '../messages/normalizeMessage';
import { merge, mergeSubscriptionsRooms, type ReceivedRoom } from './subscriptionMerge';

beforeAll(() => initStore(createStore(rootReducer)));

const at = (time: string) => `2024-05-01T${time}:00.000Z`;
const subscription = { _id: 's', rid: 'r', name: 'tea', fname: 'Thé!', ts: at('08:00') } satisfies ServerSubscription;
/**
 * The time of change makes this a whole room; without it only a few fields would be taken over.
 */
const room = { _id: 'r', _updatedAt: at('09:00') } satisfies ReceivedRoom;

// From 3.7.0 on the later of lr and lm counts, then lm alone, then the subscription's ts. Below
// that lm is ignored: 09:00 from _updatedAt wins although lm says 10:00.
test.each([
	['4.0.0', { lm: at('10:00') }, { lr: at('10:05') }, at('10:05')],
	['4.0.0', { lm: at('10:00') }, { lr: at('09:05') }, at('10:00')],
	['4.0.0', { lm: at('10:00') }, {}, at('10:00')],
	['4.0.0', {}, {}, at('08:00')],
	['3.6.0', { lastMessage: normalizeMessage({ _id: 'm', rid: 'r', ts: at('09:30') }) }, {}, at('09:30')],
	['3.6.0', { lm: at('10:00') }, {}, at('09:00')]
])('workspace %s: a room %j with the subscription %j was active at %s', (version, more, own, time) => {
	store.dispatch(selectServerSuccess({ server: '', version, name: null }));
	const { roomUpdatedAt } = merge({ ...subscription, ...own }, { ...room, ...more }, Sdk);
	// The merge returns either a number from Math.max or the string as received, so both are
	// brought into one form.
	expect(new Date(roomUpdatedAt as string).toISOString()).toBe(time);
});

test('a subscription alone says nothing about its room', () => {
	const merged = merge({ ...subscription, name: '', status: 'INVITED' }, undefined, Sdk);
	expect(merged).toMatchObject({ name: 'Thé!', sanitizedFname: 'the', blocked: false, status: 'INVITED', tunread: [] });
	expect(merged).toMatchObject({ E2EKey: null, E2ESuggestedKey: null });
	expect(Object.keys(merged)).not.toEqual(expect.arrayContaining(['encrypted']));
	expect(merged).not.toHaveProperty('muted');
});

test('a whole room empties what it lacks, and a part of one only adds', () => {
	const known = { ...subscription, topic: 'Cups', encrypted: true, visitor: { name: 'Vi' }, usersCount: 4 };
	expect(merge(known, { ...room, muted: ['bob', null, ''] }, Sdk)).toMatchObject({
		topic: null,
		encrypted: false,
		ro: false,
		lastMessage: null,
		muted: ['bob'],
		unmuted: [],
		visitor: { name: 'Vi' },
		usersCount: 4
	});
	// Without _updatedAt, null and false can't undo what is known: encrypted stays true.
	expect(merge(known, { _id: 'r', ro: true, encrypted: false, e2eKeyId: null, v: { name: 'Wu' } }, Sdk)).toMatchObject({
		topic: 'Cups',
		encrypted: true,
		ro: true,
		visitor: { name: 'Wu' }
	});
});

// The second id has neither a subscription nor a stored row to stand in for one.
test('a room that nobody knows is left out', () => {
	const merged = mergeSubscriptionsRooms([subscription], [room, { ...room, _id: 'unknown' }], new Map(), Sdk);
	expect(merged.map(({ rid }) => rid)).toEqual(['r']);
});
