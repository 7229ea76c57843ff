/** What somebody has said in a room and the workspace hasn't got yet when they part: afterwards it is refused. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { confirmed } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { sleep } from '@/lib/waits/sleep';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { store } from '@/store/holder';
import { namesOfBegun } from '../messages/sending/begun';
import { deleteFailedMessage } from '../messages/sending/deleteFailedMessage';
import { takeDraftsWithoutRow } from '../messages/sending/drafts';
import { describeUnsent, givenUp, unsentRows } from '../messages/sending/unsent';
import { messagesStatus } from '../messages/status';
import { warnOfLoss } from '../session/unsentWork';
import { cancelUpload } from '../uploads/sendFileMessage';
import { draftsOfEndedChat } from './prepareLoss';
import type { LostRoom } from './storeRoomChanges';

/** So long it may be on its way before anybody is bothered, in milliseconds. */
const PATIENCE = 3000;
const INTERVAL = 100;

/** Resolves to whether the agent closes the chat or hands it on: all has arrived, or they do without the rest. */
export async function mayPartWithChat(rid: string, { database, server }: ConnectedWorkspace): Promise<boolean> {
	await coverWhenLate(untilSaid(rid, database));
	const message = warnOfLoss([...(await describeUnsent(database, rid)), ...namesOfBegun(server, rid)]);
	if (!message) return true;
	const { inRooms, inThreads, uploads } = await unsentRows(database, rid);
	const isAgreed = await confirmed({ message, confirmationText: i18n.t('Yes') });
	if (isAgreed) for (const row of [...inRooms, ...inThreads, ...uploads]) givenUp.add(row);
	return isAgreed;
}

/** For a room that the user has just lost. Its own screen tells them, unless they are elsewhere. */
export async function tellUndelivered({ rid, name, isChat }: LostRoom, workspace: ConnectedWorkspace): Promise<void> {
	const { database, server, isCurrent } = workspace;
	if (store.getState().room.subscribedRoom === rid) return;
	// It goes with the room.
	const begun = namesOfBegun(server, rid);
	await untilSaid(rid, database);
	const unsent = [...(await describeUnsent(database, rid)), ...begun];
	if (!isCurrent()) return;
	tellWords(name, isChat ? [...unsent, ...(await takeFromChat(rid, workspace))] : unsent);
}

/** For the screen of a customer's chat, once its composers have closed: `told` is what stood in them. */
export async function tellRestOfChat(rid: string, name: string, told: string, workspace: ConnectedWorkspace) {
	const drafts = await takeFromChat(rid, workspace);
	tellWords(
		name,
		drafts.filter(words => !told.includes(words))
	);
}

function tellWords(room: string, written: readonly string[]): void {
	const reason = joinTexts('value', room, i18n.t('Message_not_sent'));
	if (written.length) tellUnsentText(written.join('\n\n'), reason);
}

/**
 * A customer's chat that has ended doesn't come back. To be called when its agent is told of what never arrived there, which
 * goes then. Resolves with what else they were writing, also in its threads.
 */
async function takeFromChat(rid: string, workspace: ConnectedWorkspace): Promise<string[]> {
	// They may have taken it from the queue again.
	if (await getSubscriptionByRoomId(rid, workspace.database)) return [];
	const { inRooms, inThreads, uploads } = await unsentRows(workspace.database, rid);
	for (const upload of uploads) await cancelUpload(upload, rid, workspace);
	for (const row of [...inRooms, ...inThreads]) await deleteFailedMessage(row);
	return takeDraftsWithoutRow(draftsOfEndedChat(rid), workspace.database);
}

async function untilSaid(rid: string, database: WorkspaceDatabase): Promise<void> {
	for (let left = PATIENCE; left > 0; left -= INTERVAL) {
		const { inRooms, inThreads, uploads } = await unsentRows(database, rid);
		const isWaiting = [...inRooms, ...inThreads].some(({ status }) => status === messagesStatus.TEMP);
		if (!isWaiting && uploads.every(({ error }) => error)) return;
		await sleep(INTERVAL);
	}
}
