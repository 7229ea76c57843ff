/** A person's device beside the app's own: it takes part in calls as any other client would. */
import { checkOrThrow } from '@/lib/schema';
import type { Workspace } from '../../workspace/startWorkspace';
import { openRealtime, signInAs } from '../../workspace/testing/client';
import type { ClientMediaCall } from './session/ClientMediaCall';
import { MediaCallWebRTCProcessor } from './session/MediaCallWebRTCProcessor';
import { MediaSignalingSession } from './session/MediaSignalingSession';
import { serverMediaSignal } from './signals/serverSignals';
import { peers } from './testPeers';

export interface Device {
	readonly userId: string;
	readonly session: MediaSignalingSession;
	/** All calls that it has shown. */
	readonly calls: ClientMediaCall[];
	/** Its connection to the other end, of the last call. */
	readonly peer: (typeof peers)[0] | undefined;
	/** What the workspace has turned down. */
	readonly refused: unknown[];
	close(): void;
}

/**
 * The subscription stands before the session is made, so that signals sent in response to its
 * registration have a way to arrive. The promise resolves once the session counts as registered.
 */
export async function openDevice(workspace: Workspace, username: string, id = `${username}'s phone`): Promise<Device> {
	const { userId, token } = await signInAs(workspace, username);
	const connection = await openRealtime(workspace, token);
	await connection.subscribe('stream-notify-user', `${userId}/media-signal`);
	const calls: ClientMediaCall[] = [];
	const refused: unknown[] = [];
	let peer: Device['peer'];
	const session = new MediaSignalingSession({
		userId,
		sessionId: id,
		logger: { warn() {}, error() {} },
		features: ['audio', 'hold'],
		processorFactories: {
			webrtc: config => {
				const processor = new MediaCallWebRTCProcessor(config);
				// The newest peer is taken right after the processor is built, which relies on its
				// constructor opening the connection at once. A later call replaces the value.
				peer = peers.at(-1);
				return processor;
			}
		},
		transport: async signal => {
			const { error } = await connection.call('stream-notify-user', `${userId}/media-calls`, JSON.stringify(signal));
			// A refusal is kept with its signal and not thrown, so a test can look at it
			// afterwards.
			if (error) refused.push([signal, error]);
		}
	});
	session.emitter.on('newCall', ({ call }) => calls.push(call));
	// Outlives the single tick, so each frame is handed over once and in order, including those
	// that came before the timer started.
	let read = 0;
	const timer = setInterval(() => {
		for (; read < connection.frames.length; read++) {
			const { collection, fields } = connection.frames[read] as { collection?: string; fields?: { args: unknown[] } };
			if (collection !== 'stream-notify-user') continue;
			void session.processSignal(checkOrThrow(serverMediaSignal, fields?.args[0], 'signal'));
		}
	}, 1);
	await soon(() => session.registered);
	const close = () => {
		// The timer goes first, so that no further frame is handed to a session that has ended.
		clearInterval(timer);
		session.endSession();
		connection.close();
	};
	return {
		userId,
		session,
		calls,
		refused,
		close,
		// A getter, because `peer` is still undefined when the device is returned and changes with
		// each call. A plain property would keep the first value.
		get peer() {
			return peer;
		}
	};
}

/**
 * Asks every 2 ms until the condition is truthy and gives up after about 5 seconds. The condition
 * comes before the deadline in each round, so one that holds at the start returns without waiting.
 */
export async function soon(condition: () => unknown): Promise<void> {
	const end = Date.now() + 5000;
	while (!condition()) {
		// A function in a template string turns into its source text, so the message shows which
		// condition failed.
		if (Date.now() > end) throw new Error(`Not reached: ${condition}`);
		await new Promise(resolve => setTimeout(resolve, 2));
	}
}
