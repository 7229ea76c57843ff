/*
 * Keeps the chosen rooms and forwards a link to the message to each of them. A send first gets the
 * permalink, then posts to all rooms in parallel and waits until each has ended. Rooms that
 * succeeded are remembered for as long as the screen lives, so another try posts only to the rest.
 * The screen closes once every chosen room has the message.
 */
import { useRef, useState } from 'react';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { showConfirmationAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { useWorkspace } from '@/server/useWorkspace';
import { getPermalinkMessage } from '@/services/messages/permalinks';
import { forwardTo } from '@/services/messages/sending/forwardMessage';

/** Sends the message to the chosen rooms, all at once. */
export function useForwarding(message: MessageRecord) {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();
	const [rooms, setRooms] = useState<readonly string[]>([]);
	const [sending, setSending] = useState(false);
	/** After a failure the others must not get it twice. */
	const done = useRef(new Set<string>());

	async function forward(rid: string, permalink: string): Promise<void> {
		if (!done.current.has(rid) && (await forwardTo(rid, permalink, workspace))) done.current.add(rid);
	}

	async function send(): Promise<void> {
		setSending(true);
		try {
			const permalink = await getPermalinkMessage(message, workspace);
			if (!permalink) throw new Error(i18n.t('Room_not_found'));
			// Unlike Promise.all, this waits for the other rooms after one has failed. With three
			// rooms and one refusal, two are marked as done before the button works again.
			const results = await Promise.allSettled(rooms.map(rid => forward(rid, permalink)));
			const failure = results.find(({ status }) => status === 'rejected');
			// Only the first failure is told, even if several rooms refused.
			if (failure) throw (failure as PromiseRejectedResult).reason;
			// A forward can also end without an error and without success; then the screen stays
			// open and no success is announced.
			if (!rooms.every(rid => done.current.has(rid))) return;
			showToast(i18n.t('Message_has_been_shared'));
			// If the user has moved on meanwhile, a pop could close the wrong screen.
			if (navigation.isFocused()) navigation.pop();
		} catch (error) {
			tellFailure(error);
		} finally {
			setSending(false);
		}
	}

	/** Its words can't go along, so whoever can't read it in its own room would wonder about an empty quote. */
	const askFirst = () =>
		showConfirmationAlert({
			message: i18n.t('Encrypted_message_forwarded'),
			confirmationText: i18n.t('Forward'),
			isDestructive: false,
			onPress: () => void send()
		});

	return {
		setRooms,
		send: () => void (message.t === E2E_MESSAGE_TYPE ? askFirst() : send()),
		canSend: rooms.length > 0 && !sending
	};
}
