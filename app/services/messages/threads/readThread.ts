/*
 * Sends the workspace the mark that a thread was read, through a task that stays registered with
 * `catchUps` until a run gets past its error handling and calls `stop`. The first run may send at
 * once, and later ones first make sure that no newer reply has come.
 */
import { Q } from '@nozbe/watermelondb';
import { THREAD_MESSAGES_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { timeOf, toTime } from '@/lib/time';
import { readThreads } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { codeOf, toCallFailure } from '@/store/callFailure';
import { getSingleMessage } from '../lookups';

const READING = 'readThreads';

/**
 * The user has seen the thread's newest replies. When its workspace can't be told now, it is after the next login, unless
 * there are others by then. The returned function calls that off.
 */
export function readThread(tmid: string, workspace: ConnectedWorkspace): () => void {
	const { client, catchUps } = workspace;
	// Asked at once, so a late run still compares with what was stored when the user looked.
	const seen = timeOfNewestReply(tmid, workspace);
	let isPrompt = !!client.currentLogin && client.ddp.connected;
	const stop = catchUps.follow(async signal => {
		const isFirst = isPrompt;
		isPrompt = false;
		try {
			if (!isFirst) await client.pauses.over(READING, signal);
			if (isFirst || (await isNewest(await seen, tmid, workspace))) await readThreads(tmid, workspace);
		} catch (error) {
			// A refusal with a status or a code is logged and ends the task, unless a pause is
			// still running.
			const isAnswer = toCallFailure(error).status !== undefined || codeOf(error) !== undefined;
			const isForNow = client.pauses.endOf(READING) > performance.now();
			if (!isAnswer || isForNow) throw error;
			log(error);
		}
		stop();
	});
	return stop;
}

async function timeOfNewestReply(tmid: string, { database }: ConnectedWorkspace): Promise<number> {
	// Here `rid` holds the thread's id, not the room's.
	const replies = database.get(THREAD_MESSAGES_TABLE).query(Q.where('rid', tmid), Q.sortBy('ts', Q.desc), Q.take(1));
	return timeOf((await replies.fetch())[0]);
}

const isNewest = async (time: number, tmid: string, workspace: ConnectedWorkspace): Promise<boolean> =>
	toTime((await getSingleMessage(tmid, workspace))?.tlm) <= time;
