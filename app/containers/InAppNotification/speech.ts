import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { announce } from '@/platform/accessibility';
import { isSeen } from '@/services/messages/reading/whenSeen';
import type { InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { store } from '@/store/holder';

const PAUSE = 5000;

/** By the name of who or what has just been told of: the texts that have come from there since. */
const waiting = new Map<string, string[]>();

/** Has a screen reader tell of a notification. Those that follow quickly from the same place are told of together. */
export function speak({ payload, text, title, isCovered }: InAppNotificationEvent): void {
	if (isCovered) {
		speakInTurn(title, joinTexts('value', title, text));
		return;
	}
	const { name: room, sender, message } = payload ?? {};
	const name = room || sender?.username;
	if (!message || !name) return;
	const words = message.t === E2E_MESSAGE_TYPE ? text : message.message || message.msg || text;
	speakInTurn(name, i18n.t('A11y_in_app_notification', { name, message: beginningOf(words ?? '', LONGEST_TITLE) }));
}

function speakInTurn(name = '', text: string): void {
	const since = waiting.get(name);
	if (since) {
		since.push(text);
		return;
	}
	waiting.set(name, []);
	announce(text);
	const { server } = store.getState().server;
	setTimeout(() => {
		const [first, ...more] = waiting.get(name) ?? [];
		waiting.delete(name);
		// The user may have locked the app or gone to another workspace.
		if (!first || !isSeen() || store.getState().server.server !== server) return;
		speakInTurn(
			name,
			more.length ? joinTexts('value', name, i18n.t('New_messages', { count: more.length + 1 })) : first
		);
	}, PAUSE);
}
