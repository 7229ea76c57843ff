/**
 * What a screen reader tells of the open room or thread, where no banner shows. Messages that follow each other quickly are
 * told of together: whoever listens hears nothing else meanwhile.
 */
import { getMessageById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { shownWordsOf } from '@/helpers/messageText';
import { getRoomAvatar, getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { isRoomCovered } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { announce } from '@/platform/accessibility';
import type { ServerMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { store } from '@/store/holder';
import { spokenTextOf } from '@/ui-kit/pieces';
import { INAPP_NOTIFICATION_EMITTER } from '../rooms/inAppNotification';
import { whenSeen } from './reading/whenSeen';

interface Place {
	readonly rid: string;
	readonly tmid?: string | null;
}

interface Unsent extends Place {
	/** Files have none. */
	readonly _id?: string;
	/** What has failed, if it isn't a text. */
	readonly words?: string;
	/** Asked once somebody sees it: by then it may have been sent again, or given up. */
	readonly hasFailed: () => Promise<boolean>;
}

const PAUSE = 5000;

let waiting: readonly (Place & { readonly text: string })[] = [];
let isPausing = false;

/** To be asked before the message is stored: it may be a change of one that has been told of. */
export async function isArrival(
	{ _id, t, u }: ServerMessage,
	{ database, user }: ConnectedWorkspace
): Promise<boolean> {
	const isWritten = !t || t === E2E_MESSAGE_TYPE;
	return isWritten && u?._id !== user.id && !(await getMessageById(_id, undefined, database));
}

/** To be called once it is stored, and readable if it was encrypted. */
export async function tellArrival({ _id, rid, tmid }: ServerMessage, { database }: ConnectedWorkspace): Promise<void> {
	const message = await getMessageById(_id, undefined, database);
	const room = await getSubscriptionByRoomId(rid, database);
	if (!message?.u || room?.ignored?.includes(message.u._id)) return;
	waiting = [...waiting, { rid, tmid, text: spoken(message) }];
	tellWaiting();
}

/** Without it the field is as empty as after a success. Whoever has gone on to another room is led back to the message. */
export function announceFailure(unsent: Unsent, workspace: ConnectedWorkspace): void {
	const tell = async () => {
		if (!workspace.isCurrent() || !(await unsent.hasFailed())) return;
		if (isHere(unsent)) announce(unsent.words ?? i18n.t('Message_not_sent'));
		else await showFailure(unsent, workspace);
	};
	whenSeen(() => void tell().catch(log));
}

async function showFailure(
	{ _id, rid, tmid, words = i18n.t('Message_not_sent') }: Unsent,
	{ database, isCurrent }: ConnectedWorkspace
): Promise<void> {
	const room = await getSubscriptionByRoomId(rid, database);
	// Whoever has lost the room is given the text.
	if (!room || !isCurrent()) return;
	const { t: type, prid, name } = room;
	EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, {
		title: getRoomTitle(room),
		text: words,
		avatar: getRoomAvatar(room),
		isWarning: true,
		payload: { _id, rid, tmid: tmid ?? undefined, type, prid: prid ?? undefined, name }
	});
}

const isHere = ({ rid, tmid }: Place): boolean => !isRoomCovered(rid, tmid || undefined);

function tellWaiting(): void {
	if (isPausing || !waiting.length) return;
	isPausing = true;
	whenSeen(() => {
		const texts = waiting.filter(isHere).map(({ text }) => text);
		waiting = [];
		if (texts.length) announce(texts.length > 1 ? i18n.t('New_messages', { count: texts.length }) : (texts[0] ?? ''));
		setTimeout(() => {
			isPausing = false;
			tellWaiting();
		}, PAUSE);
	});
}

function spoken(message: Message | ThreadMessage): string {
	const { u, t, e2e, attachments, blocks } = message;
	const name = (store.getState().settings.UI_Use_Real_Name && u?.name) || u?.username;
	const isUnreadable = t === E2E_MESSAGE_TYPE && e2e !== E2E_STATUS.DONE;
	const words = isUnreadable ? i18n.t('Encrypted_message') : shownWordsOf(message) || spokenTextOf(blocks ?? []);
	if (!words && attachments?.length) return i18n.t('User_sent_an_attachment', { user: name });
	return i18n.t('A11y_in_app_notification', { name, message: beginningOf(words, LONGEST_TITLE) });
}
