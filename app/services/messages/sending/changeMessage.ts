/**
 * Corrections and deletions. They go on when the user selects another workspace, and what a closed page has left is taken up
 * by the next login.
 */
import { findMessage } from '@/database/lookups/messages';
import { confirmRelease } from '@/encryption/openWriting';
import { failureText, tellFailure } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { toTime } from '@/lib/time';
import { deleteMessage as askToDelete, getSingleMessage, updateMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { Silence } from '@/server/sdk/answerLimit';
import { goingOn } from '../../session/goingOn';
import { timeOfWriting } from '../../session/serverClock';
import { isAnswer, outgoingFormOf, untilAnsweredInTurn } from './delivery';
import { isMessageGone } from './lostReply';
import { type ChangedMessage, changedMessages } from './outbox';

interface Change {
	readonly id: string;
	readonly rid: string;
	/** The new text; null when the message is to be deleted. */
	readonly msg: string | null;
}

interface Edit extends Change {
	readonly msg: string;
}

/** Sends the new text, encrypted where the room is. Rejects when the message stays as it was. */
export async function editMessage(message: Edit, workspace: ConnectedWorkspace): Promise<void> {
	if (!(await change(message, workspace))) throw new Error(i18n.t('Request_failed'));
}

/** Rejects when the message is still there, unless the user has called it off themselves. */
export async function deleteMessage(id: string, rid: string, workspace: ConnectedWorkspace): Promise<void> {
	await change({ id, rid, msg: null }, workspace);
}

function change({ id, rid, msg }: Change, workspace: ConnectedWorkspace): Promise<boolean> {
	const { server, user } = workspace;
	const wanted = { _id: id, rid, msg, ts: timeOfWriting(server).getTime(), u: { _id: user.id ?? '' } };
	return changedMessages.carryOut(workspace, wanted, () => carryOut(wanted, workspace));
}

/** For what nobody has heard the answer to. */
export async function takeUpChanges(workspace: ConnectedWorkspace): Promise<void> {
	await Promise.all(changedMessages.leftTo(workspace).map(wanted => takeUp(wanted, workspace)));
}

async function takeUp(wanted: ChangedMessage, workspace: ConnectedWorkspace): Promise<void> {
	const { _id: id, msg } = wanted;
	try {
		await changedMessages.whileUnderway(workspace, id, async () => {
			if (msg === null || (await isStillMeant(wanted, workspace))) await carryOut(wanted, workspace);
		});
	} catch (error) {
		if (!workspace.isCurrent() || !isLoginReady()) return;
		if (msg === null) tellFailure(error);
		else {
			const isGone = isAnswer(error) && (await isMessageGone(id, workspace));
			tellUnsentText(msg, isGone ? i18n.t('Message_removed') : failureText(error));
		}
	}
	changedMessages.forget(workspace.database, wanted);
}

/** As far as clocks may differ. An edit that has arrived may be made twice, but never after the next one. */
const CLOCK_TOLERANCE = 5000;

/**
 * Not if it has been edited on another device while the page with this edit was closed. Rejects when it was written while the
 * room was encrypted, and its author doesn't want it in the open.
 */
async function isStillMeant({ _id, rid, ts }: ChangedMessage, workspace: ConnectedWorkspace): Promise<boolean> {
	const { message } = await getSingleMessage(_id, workspace);
	if (toTime(message?.editedAt) > ts + CLOCK_TOLERANCE) return false;
	if (message?.t !== E2E_MESSAGE_TYPE || (await confirmRelease(_id, rid, workspace))) return true;
	throw new Error(i18n.t('Message_not_sent'));
}

function carryOut({ _id: id, rid, msg }: ChangedMessage, workspace: ConnectedWorkspace): Promise<boolean> {
	// It is encrypted before its turn comes, since whoever goes on to another workspace takes their keys with them.
	const ask = msg === null ? () => remove(id, rid, workspace) : editing({ id, rid, msg }, workspace);
	return changedMessages.whileUnderway(workspace, id, () => untilAnsweredInTurn(workspace, `${rid} ${id}`, ask));
}

async function editing({ id, rid, msg }: Edit, workspace: ConnectedWorkspace): Promise<() => Promise<boolean>> {
	const stored = await findMessage(id, workspace.database);
	const outgoingForm = outgoingFormOf(workspace, { id, rid, msg }, stored);
	return async () => {
		const outgoing = await outgoingForm();
		if (!outgoing) throw new Error('Failed to encrypt message');
		return carriedOut(updateMessage(outgoing, goingOn(workspace, { limit: Silence.URGENT })));
	};
}

async function remove(id: string, rid: string, workspace: ConnectedWorkspace): Promise<boolean> {
	try {
		return await carriedOut(askToDelete(id, rid, goingOn(workspace, { limit: Silence.URGENT })));
	} catch (error) {
		// A connection that breaks before the answer makes the request come twice, and the second one finds nothing.
		if (isAnswer(error) && (await isMessageGone(id, workspace))) return true;
		throw error;
	}
}
