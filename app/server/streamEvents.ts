/**
 * What a workspace tells by itself. Each subject has a table of the events that it hears: an event's name, what it brings,
 * and what is done with that. The subscriptions come from the same table.
 */
import type { GenericSchema } from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { fromEJSON } from './ejson';
import type { AppClient } from './sdk/client';
import type { StreamHandle } from './sdk/driver';
import type { Frame } from './sdk/frames';

interface StreamEvent<Context> {
	take(args: unknown, name: string, context: Context): unknown;
	isSent(context: Context): boolean;
}

export interface StreamEvents<Context> {
	readonly stream: string;
	readonly events: Readonly<Record<string, StreamEvent<Context>>>;
}

/** One event. `isSent` is for those that only some versions of the workspace know. */
export const streamEvent = <Schema extends GenericSchema, Context = unknown>(
	schema: Schema,
	handle: (args: Checked<Schema>, context: Context) => unknown,
	isSent: (context: Context) => boolean = () => true
): StreamEvent<Context> => ({
	take: (args, name, context) => handle(checkOrThrow(schema, args, name), context),
	isSent
});

/**
 * Hears the events until the handle is stopped, through every reconnect. `owner` is the user or room whose id stands before
 * their names.
 */
export function hearEvents<Context>(
	client: AppClient,
	{ stream, events }: StreamEvents<Context>,
	context: Context,
	owner?: string
): StreamHandle {
	const prefix = prefixOf(owner);
	return client.onStreamData(stream, ({ fields }: Frame) => {
		const { eventName = '', args } = fields ?? {};
		const name = eventName.slice(prefix.length);
		const isKnown = eventName.startsWith(prefix) && Object.hasOwn(events, name);
		return isKnown ? events[name]?.take(fromEJSON(args), name, context) : undefined;
	});
}

/** However often it is asked, each event comes once: for what runs after every login. */
export async function subscribeToEvents<Context>(
	client: AppClient,
	events: StreamEvents<Context>,
	context: Context,
	owner?: string
): Promise<void> {
	await Promise.all(keysOf(events, context, owner).map(key => client.ddp.subscribeOnce(events.stream, key)));
}

/** By what to subscribe to the events that this workspace sends. */
export const keysOf = <Context>({ events }: StreamEvents<Context>, context: Context, owner?: string): string[] =>
	Object.entries(events)
		.filter(([, { isSent }]) => isSent(context))
		.map(([name]) => prefixOf(owner) + name);

const prefixOf = (owner?: string): string => (owner === undefined ? '' : `${owner}/`);
