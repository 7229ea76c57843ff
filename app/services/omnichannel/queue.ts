/** What an agent hears of the customers' chats that wait. */
import * as v from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { getAgentDepartments } from '@/server/calls/livechat';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { inquiryQueueAdd, inquiryQueueRemove, inquiryQueueUpdate } from '@/store/actions/inquiry';
import { store } from '@/store/holder';
import { getInquiryQueueSelector } from '@/store/selectors';
import { inquiry } from '@/store/types';

export const isOmnichannelStatusAvailable = (status: string | undefined): boolean => status === 'available';

type QueueEvents = StreamEvents<ConnectedWorkspace>;

const followed = new WeakMap<ConnectedWorkspace, Promise<QueueEvents>>();

/** Keeps the queue current until the workspace is left. Resolves once no change is missed any more. */
export async function subscribeInquiry(workspace: ConnectedWorkspace): Promise<void> {
	const events = followed.get(workspace) ?? queueEvents(workspace);
	followed.set(workspace, events);
	try {
		await workspace.follow(await events);
	} catch (error) {
		// The next time may go better.
		followed.delete(workspace);
		throw error;
	}
	// After a reconnect the client subscribes anew by itself.
	await workspace.client.ddp.whenSubscribed();
}

/** Chats of a department concern its agents. Those of none are for managers, and for agents without a department. */
async function queueEvents(workspace: ConnectedWorkspace): Promise<QueueEvents> {
	const { id = '', roles } = workspace.user;
	const { success, departments = [] } = await getAgentDepartments(id, workspace);
	if (!success) throw new Error('The departments did not come');
	const isForAll = !departments.length || roles?.includes('livechat-manager');
	const names = [
		...(isForAll ? ['public'] : []),
		...departments.map(({ departmentId }) => `department/${departmentId}`)
	];
	return {
		stream: 'stream-livechat-inquiry-queue-observer',
		events: Object.fromEntries(names.map(name => [name, streamEvent(queueChange, handleQueueMessageReceived)]))
	};
}

const queueChange = v.looseTuple([
	v.looseObject({ _id: v.string(), type: v.optional(v.string()), status: v.optional(v.string()) })
]);

function handleQueueMessageReceived(
	[{ type, ...change }]: Checked<typeof queueChange>,
	{ isCurrent }: ConnectedWorkspace
): void {
	if (type?.includes('added') || !isCurrent()) return;
	if (change.status !== 'queued') {
		store.dispatch(inquiryQueueRemove(change._id));
		return;
	}
	const waiting = checkOrThrow(inquiry, change, 'inquiry');
	const isKnown = getInquiryQueueSelector(store.getState()).some(({ _id }) => _id === waiting._id);
	store.dispatch(isKnown ? inquiryQueueUpdate(waiting) : inquiryQueueAdd(waiting));
}
