/*
 * Plays audio messages through the one audioManager, with fake sounds in place of the device's and
 * with real rows in the database. A test loads sounds by show, starts one, and lets it finish or
 * deletes its message; the fake reports back through the status callback, and that drives what the
 * manager does next. The rows are written once for all tests, and the last test marks one as
 * deleted and removes another, so tests that need them whole come before it.
 */
import { waitFor } from '@testing-library/react';
import { activeDatabase } from '@/database/manager';
import { writeChanges } from '@/database/writeChanges';
import { emitter } from '@/lib/signals/emitter';
import { openSound } from '@/platform/sound/playback';
import type { SoundStatus } from '@/platform/sound/soundTypes';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { updateMessages } from '@/services/messages/updateMessages';
import type { Workspace } from '../../../workspace/startWorkspace';
import { audioManager } from './audioManager';

jest.mock('@/platform/sound/playback');

/** By address: what the device would play. */
const sounds = new Map<string, ReturnType<typeof makeSound>>();

jest.mocked(openSound).mockImplementation(async (uri, onStatus) => {
	const sound = makeSound(onStatus);
	sounds.set(uri, sound);
	return sound;
});

/**
 * Reports each change within the call itself, so the manager has reacted by the time pause or
 * finish returns.
 */
function makeSound(onStatus: (status: SoundStatus) => void) {
	let isPlaying = false;
	const status = (didJustFinish = false) => ({ isPlaying, positionMillis: 0, durationMillis: 1000, didJustFinish });
	const change = (plays: boolean, didJustFinish = false) => {
		// Set before the report, because status reads it: the listener must hear the new state.
		isPlaying = plays;
		onStatus(status(didJustFinish));
	};
	return {
		play: async () => change(true),
		pause: () => change(false),
		seek() {},
		setRate() {},
		status: () => status(),
		unload: jest.fn(),
		// Stopped and finished in one report. The manager needs didJustFinish to tell an end from
		// a pause, and only an end leads on to the next message.
		finish: () => change(false, true)
	};
}

const THREAD = 'thread-1';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startInRoom();
	const database = activeDatabase();
	await writeChanges(database, async () => changes => {
		// The minute gives the order in time: first 1, reply-1 2, reply-2 3, reply-3 4, second 5,
		// text 6, last 7. The replies lie between first and second, so a look-up that didn't leave
		// them out would go wrong.
		const row = (minute: number, isText = false) => ({
			ts: new Date(2030, 0, 1, 12, minute),
			attachments: isText ? [] : [{ audio_url: '/voice.mp3' }]
		});
		const add = (id: string, fields: object) =>
			changes.create(database.get('messages'), id, message => {
				message.subscription.id = RID;
				Object.assign(message, fields);
			});
		add('first', row(1));
		add('reply-1', { ...row(2), tmid: THREAD });
		add('second', row(5));
		add('text', row(6, true));
		add('last', row(7));
		// Loaded with its thread, and not with the room.
		changes.create(database.get('thread_messages'), 'reply-2', reply => {
			reply.subscription.id = RID;
			// In this table rid holds the thread's id and not the room's; the look-up of the next
			// reply compares it with the thread.
			Object.assign(reply, { ...row(3), rid: THREAD });
		});
		changes.create(database.get('thread_messages'), 'reply-3', reply => {
			reply.subscription.id = RID;
			Object.assign(reply, { ...row(4), rid: THREAD });
		});
	});
});
beforeEach(() => sounds.clear());
// The manager outlives each test. A sound left in its queue would be found again under the same
// key, and openSound wouldn't be called for it.
afterEach(() => {
	audioManager.unloadRoomAudios(RID);
	audioManager.unloadRoomAudios('other-room');
});
afterAll(() => endSession(workspace));

/** Loads the sound of a message whose player is in front. */
async function show(msgId: string, rid = RID): Promise<string> {
	const key = await audioManager.loadAudio({ msgId, rid, uri: `file:///${msgId}` });
	audioManager.addAudioRendered(key);
	return key;
}

/** Longer than the look-up of the next message takes. */
async function staysSilent(): Promise<void> {
	await new Promise(resolve => setTimeout(resolve, 200));
	expect(playing()).toEqual([]);
}

const playing = () => [...sounds].filter(([, sound]) => sound.status().isPlaying).map(([uri]) => uri.slice(8));

test('only one sound plays, however quickly people press, and all players hear which', async () => {
	const heard: string[] = [];
	const listen = (key: string) => heard.push(key);
	emitter.on('audioFocused', listen);
	const [first, second] = [await show('first'), await show('second')];
	// The second call comes before the first has resolved. It pauses the first sound before it
	// starts its own, so one is left.
	await Promise.all([audioManager.playAudio(first), audioManager.playAudio(second)]);
	expect(playing()).toEqual(['second']);
	// Still listening here: a pause by itself emits no audioFocused, so just the two starts are
	// heard.
	audioManager.pauseAudio();
	emitter.off('audioFocused', listen);
	expect([playing(), heard]).toEqual([[], [first, second]]);
});

test.each([
	{ ends: 'first', next: ['second'], why: 'replies in threads are left out' },
	{ ends: 'second', next: [], why: 'a text comes in between' },
	{ ends: 'reply-1', next: ['reply-2'], why: 'the thread goes on' },
	{ ends: 'reply-2', next: ['reply-3'], why: 'the thread goes on, also where only the thread itself is stored' }
])('after "$ends" comes $next: $why', async ({ ends, next }) => {
	const keys = new Map<string, string>();
	// All are loaded and in front, so silence after "second" comes from the text behind it and not
	// from a missing player. The text isn't skipped in favour of "last".
	for (const id of ['first', 'reply-1', 'reply-2', 'reply-3', 'second', 'last']) keys.set(id, await show(id));
	await audioManager.playAudio(keys.get(ends) ?? '');
	sounds.get(`file:///${ends}`)?.finish();
	if (next.length) await waitFor(() => expect(playing()).toEqual(next));
	else await staysSilent();
});

test('a sound whose player is out of sight does not begin by itself', async () => {
	const first = await show('first');
	// Only the player goes; the sound stays loaded. The next message is found, but its key isn't
	// among those in front.
	audioManager.removeAudioRendered(await show('second'));
	await audioManager.playAudio(first);
	sounds.get('file:///first')?.finish();
	await staysSilent();
});

test('closing a room ends its sounds, those still loading too, and no other', async () => {
	const other = await show('elsewhere', 'other-room');
	await show('first');
	// Not awaited, so the manager has no sound yet that it could unload. It waits for the loading
	// to end and unloads then.
	const loading = audioManager.loadAudio({ msgId: 'last', rid: RID, uri: 'file:///late' });
	await audioManager.playAudio(other);
	audioManager.unloadRoomAudios(RID);
	await loading;
	const unloaded = [...sounds].filter(([, { unload }]) => unload.mock.calls.length).map(([uri]) => uri);
	expect(unloaded).toEqual(['file:///first', 'file:///late']);
	expect(playing()).toEqual(['elsewhere']);
	// Closing the other room has left audioPlaying as it was, so a pause still reaches this sound.
	audioManager.pauseAudio();
	expect(playing()).toEqual([]);
});

test('a message that is deleted falls silent, also where the workspace keeps a note of it', async () => {
	await audioManager.playAudio(await show('second'));
	const kept = await activeDatabase().get('messages').find('second');
	// The row stays and only its type changes, which the manager hears as a next value. The
	// removal below ends the row, and it hears that as completion.
	await activeDatabase().write(() => kept.update(() => Object.assign(kept, { t: 'rm' })));
	await waitFor(() => expect(playing()).toEqual([]));

	await audioManager.playAudio(await show('last'));
	await updateMessages({ rid: RID, remove: [{ _id: 'last' }] }, connectedWorkspace().database);
	await waitFor(() => expect(playing()).toEqual([]));
	for (const id of ['second', 'last']) expect(sounds.get(`file:///${id}`)?.unload).toHaveBeenCalled();
});
