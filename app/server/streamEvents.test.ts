/*
 * Follows one table of events twice and checks that its listener is subscribed once, hears an
 * event once, and gets no data of the wrong shape.
 */
import { waitFor } from '@testing-library/react';
import * as v from 'valibot';
import { connectedWorkspace } from './connectedWorkspace';
import { type StreamEvents, streamEvent } from './streamEvents';
import { endSession, signIn, startSession } from './testSession';

test('a table brings its events, checked and once each, however often it is followed', async () => {
	const workspace = await startSession();
	const { records, traffic } = workspace;
	await signIn('bob');
	const current = connectedWorkspace();
	const heard = jest.fn();
	const given = v.looseTuple([v.looseObject({ at: v.date() })]);
	const table: StreamEvents<typeof current> = {
		stream: 'stream-notify-logged',
		events: {
			'department/one': streamEvent(given, ([{ at }], from) => heard(at, from)),
			old: streamEvent(given, heard, () => false)
		}
	};
	await current.follow(table);
	await current.follow(table);
	// One subscription after two calls of `follow`, and none for `old`, whose condition answers
	// false.
	expect(traffic.named('stream-notify-logged').map(({ given }) => (given as string[])[0])).toEqual(['department/one']);

	const publish = (name: string, at: unknown) => records.streams.publish('stream-notify-logged', name, { at });
	// Every plain object inherits `constructor`, so a careless lookup in the table would find
	// something under that name. Subscribing to it directly makes sure that such an event arrives.
	await current.client.subscribe('stream-notify-logged', 'constructor');
	for (const name of ['constructor', 'department/one']) publish(name, 'never');
	publish('department/one', new Date(5));
	// The valid event is published last, and it alone is heard: 'never' is no date and fails the
	// schema.
	await waitFor(() => expect(heard.mock.calls).toEqual([[new Date(5), current]]));
	await endSession(workspace);
});
