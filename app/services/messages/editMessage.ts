import { getMessageById, getThreadMessageById } from '@/database/lookups/messages';
import i18n from '@/i18n';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { updateMessage } from '@/server/messages';
import { carriedOut } from '@/server/reply';
import { goingOn, hasReturned, mayGoOn } from '../session/goingOn';
import { ANSWER_LIMIT, inTurn, isAnswer, outgoingFormOf } from './delivery';

interface EditedMessage {
	readonly id: string;
	readonly rid: string;
	readonly msg?: string | null;
}

const REPEAT_INTERVAL = 1000;
/** For an edit whose author has gone on to another workspace, where nobody waits for it. */
const PATIENCE = 60_000;

/**
 * Sends the new text, encrypted where the room is. Rejects when the message stays as it was. It goes on when the user
 * selects another workspace. A correction of the correction waits for the first one, which would undo it by coming late.
 */
export async function editMessage(message: EditedMessage, workspace = connectedWorkspace()): Promise<void> {
	const { id, rid, msg } = message;
	const inRoom = await getMessageById(id, null, workspace.database);
	const stored = inRoom ?? (await getThreadMessageById(id, workspace.database));
	const outgoingForm = outgoingFormOf(workspace, { id, rid, msg }, stored);
	const edit = async () => {
		const outgoing = await outgoingForm();
		if (!outgoing) throw new Error('Failed to encrypt message');
		return carriedOut(updateMessage(outgoing, goingOn(workspace, { limit: ANSWER_LIMIT })));
	};
	const isDone = await inTurn(`${workspace.server} ${rid} ${id}`, () => evenAfterwards(workspace, edit));
	if (!isDone) throw new Error(i18n.t('Request_failed'));
}

/** Whoever is in the workspace, or back there, is told of a failure at once, and decides. */
async function evenAfterwards<Result>(workspace: ConnectedWorkspace, work: () => Promise<Result>): Promise<Result> {
	const begun = performance.now();
	for (;;) {
		try {
			return await work();
		} catch (error) {
			const isOver = performance.now() - begun > PATIENCE || !mayGoOn(workspace);
			if (workspace.isCurrent() || hasReturned(workspace) || isAnswer(error) || isOver) throw error;
			await new Promise(resolve => setTimeout(resolve, REPEAT_INTERVAL));
		}
	}
}
