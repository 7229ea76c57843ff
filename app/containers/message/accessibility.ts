/** What a screen reader says of a message, and offers on it. */

import type { AccessibilityActionInfo } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { getInfoMessage, ownWordsOf, withoutAuthor } from '@/helpers/messageText';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import { endSentence, joinTexts } from '@/i18n/joinTexts';
import { spokenTextOf } from '@/ui-kit/pieces';
import type { MessageRoomStore } from '../room/roomStore';
import { languageName } from './languageNames';
import { isInfoMessage, type MessageItem } from './messageItem';
import { isEncrypted, isUnread, useInRow, useOpensThread } from './messageStore';
import { shownTextOf } from './useMessageText';

export const SHOW_ACTIONS = 'showActions';

/**
 * Disabled rows get undefined and so announce no custom action at all.
 */
export const useMessageAccessibilityActions = (disabled: boolean): AccessibilityActionInfo[] | undefined =>
	disabled ? undefined : [{ name: SHOW_ACTIONS, label: i18n.t('Show_message_actions') }];

export function useMessageAccessibilityHint(): string | undefined {
	return useOpensThread() ? i18n.t('A11y_press_to_view_thread') : undefined;
}

/**
 * Builds the label in two steps: spokenFields picks the values from the row, then labelOf words
 * them. Whatever labelOf is to say must be picked there first, since it sees neither the item nor
 * the room.
 */
export const useMessageAccessibilityLabel = (): string => labelOf(useInRow(spokenFields));

/** All that the label is made of. */
const spokenFields = (item: MessageItem, room: MessageRoomStore) => ({
	...(item.blocks?.length ? { messageText: spokenBlocksOf(item), isTranslated: false } : shownTextOf(item, room)),
	author: item.u,
	name: room.useRealName ? item.u?.name : item.u?.username,
	ts: item.ts,
	t: item.t,
	role: item.role,
	comment: item.comment,
	mentions: item.mentions,
	channels: item.channels,
	isInThread: !!item.tmid,
	isInfo: isInfoMessage(item),
	isEncrypted: isEncrypted(item),
	/** Where a picture has a text of its own, that is heard there. */
	attachments: room.isAltTextSupported ? null : item.attachments,
	language: room.autoTranslateLanguage,
	isUnread: room.isReadReceiptEnabled ? isUnread(item) : null
});

/** A conference tells by itself how it stands. */
const spokenBlocksOf = ({ blocks, t }: MessageItem): string =>
	t === 'videoconf' ? i18n.t('Call_started') : spokenTextOf(blocks ?? []);

/**
 * Puts the name, the time and the text into the head, and what is told about the message into the
 * tail: image description, encryption, read state.
 */
function labelOf(fields: ReturnType<typeof spokenFields>): string {
	// This isUnread is the picked value and hides the imported function of the same name. Null
	// means that read receipts are off, which differs from false, a message that was read.
	const { messageText, ts, attachments, isInfo, isUnread } = fields;
	const head = joinTexts(
		'words',
		fields.name,
		ts && dateLib(ts).format('LTS'),
		// The translation itself is an element of its own, in its language.
		fields.isTranslated
			? i18n.t('Message_translated_into_idiom', { idiom: languageName(fields.language || 'en') })
			: withoutMarks(
					withoutMarks(
						writtenOf(fields),
						'@',
						fields.mentions?.map(({ username }) => username)
					),
					'#',
					fields.channels?.map(({ name }) => name)
				)
	);
	// System messages get no read state, and null leaves it out for the rest, so neither "read"
	// nor "not read" is claimed where nothing is known.
	const tail = joinTexts(
		'words',
		imageDescriptionOf(attachments, messageText ?? ''),
		fields.isEncrypted && i18n.t('Encrypted_message'),
		isUnread !== null && !isInfo && i18n.t(isUnread ? 'Message_was_not_read' : 'Message_was_read')
	);
	return tail ? joinTexts('sentences', head, tail) : endSentence(head);
}

/**
 * The order of the checks decides: a system message is worded by its type even if it is encrypted,
 * and an encrypted one gives only the notice, without the thread wording. Only plain text is
 * wrapped for a thread.
 */
function writtenOf(fields: ReturnType<typeof spokenFields>): string {
	const { t, role, author, comment } = fields;
	const msg = ownWordsOf(fields.messageText);
	if (fields.isInfo) return withoutAuthor(getInfoMessage({ type: t, role, msg, author, comment }));
	if (fields.isEncrypted) return i18n.t('Encrypted_message');
	return fields.isInThread ? i18n.t('Thread_message', { msg }) : msg;
}

/** "@alice" is read out as "alice". */
const withoutMarks = (text: string, mark: string, names: readonly (string | undefined)[] = []) =>
	names.reduce<string>((rest, name) => (name ? rest.split(mark + name).join(name) : rest), text);

/**
 * Takes the first image that has a description, with altText before description. An audio file, an
 * image without words and an image described as "Cat" give "Cat"; without any such image the
 * result is empty and drops out of the tail.
 */
function imageDescriptionOf(attachments: readonly Attachment[] | null | undefined, messageText: string): string {
	const description = attachments
		?.filter(({ image_url }) => image_url)
		.map(({ altText, description }) => (altText || description || '').trim())
		.find(Boolean);
	// A description that merely repeats the message text is dropped, so that it isn't heard twice.
	if (!description || description === messageText.trim()) return '';
	return joinTexts('value', i18n.t('Image_description'), description);
}
