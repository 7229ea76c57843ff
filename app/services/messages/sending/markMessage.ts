/** What the user puts on messages, or takes from them: their star and their reactions. */
import log from '@/lib/log';
import { setReaction, toggleStarMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isRefusal } from '@/store/callFailure';
import { goingOn } from '../../session/goingOn';
import { timeOfWriting } from '../../session/serverClock';
import { untilAnsweredInTurn } from './delivery';
import { type Mark, marks } from './outbox';

/** Rejects when the message stays as it was. False when the user has called it off. */
export function markMessage(
	wanted: Pick<Mark, 'messageId' | 'emoji' | 'isWanted'>,
	workspace: ConnectedWorkspace
): Promise<boolean> {
	const { server, user } = workspace;
	const _id = `${wanted.messageId} ${wanted.emoji ?? ''}`;
	const mark = { ...wanted, _id, ts: timeOfWriting(server).getTime(), u: { _id: user.id ?? '' } };
	return marks.carryOut(workspace, mark, () => carryOut(mark, workspace));
}

/** For what nobody has heard the answer to. */
export async function takeUpMarks(workspace: ConnectedWorkspace): Promise<void> {
	const takeUp = async (mark: Mark) => {
		try {
			await carryOut(mark, workspace);
		} catch (error) {
			log(error);
			if (!isRefusal(error)) return;
		}
		marks.forget(workspace.database, mark);
	};
	await Promise.all(marks.leftTo(workspace).map(takeUp));
}

function carryOut(mark: Mark, workspace: ConnectedWorkspace): Promise<boolean> {
	const { messageId, emoji, isWanted, _id } = mark;
	const to = goingOn(workspace);
	const ask = () =>
		carriedOut(
			emoji === undefined ? toggleStarMessage(messageId, !isWanted, to) : setReaction(emoji, messageId, isWanted, to)
		);
	return marks.whileUnderway(workspace, _id, () => untilAnsweredInTurn(workspace, _id, ask));
}
