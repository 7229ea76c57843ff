/** Creates a discussion, and only once: when an answer gets lost, the workspace may have created it all the same. */
import { timeOf } from '@/lib/time';
import { createDiscussion, getDiscussions } from '@/server/calls/discussions';
import { getRoomInfo } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { NewDiscussion } from '@/store/types';
import { isAnswer } from '../messages/sending/delivery';
import { knownServerTime } from '../session/serverClock';

/** Those of which nobody knows whether they are there, with the time of the first attempt. */
const uncertain = new Map<string, number>();

/** The workspace's clock is known to the second. */
const TOLERANCE = 5000;
const PAGE_SIZE = 20;

/** Resolves with the workspace's answer, refusals included. */
export async function startDiscussion(data: NewDiscussion, workspace: ConnectedWorkspace) {
	const key = JSON.stringify([workspace.server, data.prid, data.pmid, data.t_name]);
	const earlier = uncertain.get(key);
	const begun = earlier ?? knownServerTime(workspace.server) ?? Date.now();
	const find = async () => {
		const discussion = await findDiscussion(data, begun - TOLERANCE, workspace);
		uncertain.delete(key);
		return discussion && { success: true, discussion };
	};
	const known = earlier === undefined ? undefined : await find();
	if (known) return known;
	try {
		return await createDiscussion(data, workspace);
	} catch (error) {
		if (isAnswer(error)) throw error;
		uncertain.set(key, begun);
		const found = await find().catch(() => undefined);
		if (found) return found;
		throw error;
	}
}

/** By the message with which its room announces it. */
async function findDiscussion({ prid, t_name }: NewDiscussion, since: number, workspace: ConnectedWorkspace) {
	const { messages = [] } = await getDiscussions({ roomId: prid, offset: 0, count: PAGE_SIZE }, workspace);
	const announcement = messages.find(
		message => message.msg === t_name && message.u?._id === workspace.user.id && timeOf(message) >= since
	);
	if (!announcement?.drid) return undefined;
	const { room } = await getRoomInfo(announcement.drid, workspace);
	return room && { ...room, rid: room._id };
}
