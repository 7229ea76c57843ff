/*
 * Turns a room's last message into one text for the row and its spoken label. Special cases return
 * early and their order matters: hidden, no sender, call started, bare attachment, video
 * conference. What remains is the text, led by its author except when the other person wrote it in
 * a direct room.
 */
import { besideText } from '@/containers/markdown/direction';
import type { LastMessage, Person } from '@/database/models/values';
import { CALL_STARTED, shownWordsOf } from '@/helpers/messageText';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import { SubscriptionType } from '@/store/enums';
import { spokenTextOf } from '@/ui-kit/pieces';

/** As much of a room's last message as a summary needs. */
export type SummarizedMessage = Pick<Partial<LastMessage>, 't' | 'msg' | 'attachments' | 'blocks' | 'e2e'> & {
	readonly u?: Partial<Person>;
};

interface LastMessageToTell {
	lastMessage?: SummarizedMessage | null;
	/** The room's type letter. */
	type?: string;
	showLastMessage?: boolean;
	/** Of the signed-in user. */
	username?: string;
	useRealName?: boolean;
}

/** A room's last message in a few words, with who wrote it unless that is plain. */
export function formatLastMessage({
	lastMessage,
	type,
	showLastMessage,
	username,
	useRealName
}: LastMessageToTell): string {
	if (!showLastMessage) return '';
	// A message without a sender counts as none, even if it has text.
	if (!lastMessage?.u) return i18n.t('No_Message');
	const { u: sender, t, msg, attachments, blocks, e2e } = lastMessage;
	if (t === CALL_STARTED) return i18n.t('Started_call', { userBy: sender.username });

	const isOwn = sender.username === username;
	const name = (useRealName && sender.name) || sender.username;
	// Blocks are a fallback for when the message and its attachments yield no words.
	const shown = shownWordsOf({ msg, attachments }) || spokenTextOf(blocks ?? []);
	// Stands before the rule for direct rooms, so the sender is named here even there: 'bob sent
	// an attachment'.
	if (!shown && attachments?.length) {
		return i18n.t('User_sent_an_attachment', { user: isOwn ? i18n.t('You') : name });
	}
	if (t === 'videoconf') return i18n.t('Call_started');

	// Until it is decrypted, the message may hold cipher text, like 'x8Fk' in the tests, which
	// must not reach the row.
	const isUnreadable = t === E2E_MESSAGE_TYPE && e2e !== E2E_STATUS.DONE;
	const text = isUnreadable ? i18n.t('Encrypted_message') : shown;
	if (!isOwn && type === SubscriptionType.DIRECT) return text;
	// The name is fitted to the direction of the text: before Arabic words, bob gets a
	// right-to-left mark and isolating characters around him.
	return joinTexts('value', besideText(isOwn ? i18n.t('You') : (name ?? ''), text), text);
}
