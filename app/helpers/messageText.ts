/** What messages say besides their own text, and which of their texts is shown. */

import i18n, { type MessageKey } from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';

export const DISCUSSION = 'discussion';
export const THREAD = 'thread';

const MOST_COUNTED = 999;

/** A message begins with a link to each one that it quotes. One that was forwarded has no words after them. */
export const ownWordsOf = (text: string | null | undefined): string =>
	(text ?? '').replace(/^(?:\[\s*\]\([^)]*\)\s*)+/, '');

interface QuotingMessage {
	readonly msg?: string | null;
	readonly attachments?: readonly { readonly message_link?: string; readonly text?: string }[] | null;
}

/** What a message says, for a single line. Of a forwarded one these are the quoted words. */
export const shownWordsOf = ({ msg, attachments }: QuotingMessage): string =>
	ownWordsOf(msg) || ownWordsOf(attachments?.find(({ message_link }) => message_link)?.text);

export function formatMessageCount(count: number | null | undefined, kind: string): string | null {
	const isDiscussion = kind === DISCUSSION;
	if (!count || count < 0) return isDiscussion ? i18n.t('No_messages_yet') : null;
	if (count === 1) return joinTexts('words', 1, i18n.t(isDiscussion ? 'message' : 'reply'));
	const shown = count > MOST_COUNTED ? `+${MOST_COUNTED}` : count;
	return joinTexts('words', shown, i18n.t(isDiscussion ? 'messages' : 'replies'));
}

/** The text that a kind of system message shows, and the placeholder in it that the message's own text fills. */
const INFO_TEXTS: Partial<Record<string, readonly [key: MessageKey, placeholder?: string]>> = {
	rm: ['Message_removed'],
	uj: ['User_joined_the_channel'],
	ujt: ['User_joined_the_team'],
	ut: ['User_joined_the_conversation'],
	r: ['Room_name_changed_to', 'name'],
	ru: ['User_has_been_removed', 'userRemoved'],
	au: ['User_added_to', 'userAdded'],
	ul: ['User_left_this_channel'],
	ult: ['Has_left_the_team'],
	command: ['Livechat_transfer_return_to_the_queue'],
	message_pinned: ['Pinned_a_message'],
	message_snippeted: ['Created_snippet'],
	room_changed_announcement: ['changed_room_announcement', 'announcement'],
	room_changed_avatar: ['room_avatar_changed'],
	room_changed_description: ['changed_room_description', 'description'],
	room_changed_privacy: ['room_changed_type', 'type'],
	room_changed_topic: ['room_changed_topic_to', 'topic'],
	room_e2e_disabled: ['Disabled_E2E_Encryption_for_this_room'],
	room_e2e_enabled: ['Enabled_E2E_Encryption_for_this_room'],
	omnichannel_on_hold_chat_resumed: ['Omnichannel_on_hold_chat_resumed'],
	omnichannel_placed_chat_on_hold: ['Omnichannel_placed_chat_on_hold'],
	livechat_transfer_history: ['New_chat_transfer'],
	'abac-removed-user-from-room': ['abac_removed_user_from_the_room'],
	'added-user-to-team': ['Added__username__to_this_team', 'user_added'],
	'livechat-close': ['Conversation_closed'],
	'livechat-started': ['Chat_started'],
	'removed-user-from-team': ['Removed__username__from_the_team', 'userRemoved'],
	'room-allowed-reacting': ['room_allowed_reactions'],
	'room-archived': ['room_archived'],
	'room-disallowed-reacting': ['room_disallowed_reactions'],
	'room-removed-read-only': ['room_removed_read_only_permission'],
	'room-set-read-only': ['room_set_read_only_permission'],
	'room-unarchived': ['room_unarchived'],
	'subscription-role-added': ['Defined_user_as_role', 'user'],
	'subscription-role-removed': ['Removed_user_as_role', 'user'],
	'user-added-room-to-team': ['added__roomName__to_this_team', 'roomName'],
	'user-converted-to-channel': ['Converted__roomName__to_a_channel', 'roomName'],
	'user-converted-to-team': ['Converted__roomName__to_a_team', 'roomName'],
	'user-deleted-room-from-team': ['Deleted__roomName__', 'roomName'],
	'user-muted': ['User_has_been_muted', 'userMuted'],
	'user-removed-room-from-team': ['Removed__roomName__from_the_team', 'roomName'],
	'user-unmuted': ['User_has_been_unmuted', 'userUnmuted']
};

/** These have no text of their own, but people know who caused them. */
const AUTHOR_ONLY = new Set([
	'livechat_navigation_history',
	'livechat_transcript_history',
	'livechat_video_call',
	'livechat_webrtc_video_call'
]);

export const CALL_STARTED = 'jitsi_call_started';

const infoTextOf = (type: string | null | undefined) =>
	type && Object.hasOwn(INFO_TEXTS, type) ? INFO_TEXTS[type] : undefined;

interface SystemMessage {
	readonly type?: string | null;
	readonly role?: string | null;
	readonly msg?: string | null;
	readonly author?: { readonly username?: string } | null;
	readonly comment?: string | null;
}

export function getInfoMessage({ type, role, msg, author, comment }: SystemMessage): string {
	if (type === CALL_STARTED) return i18n.t('Started_call', { userBy: author?.username });
	const [key, placeholder] = infoTextOf(type) ?? ['Unsupported_system_message'];
	return i18n.t(key, { role, comment, agent: author?.username, ...(placeholder && { [placeholder]: msg }) });
}

/**
 * The same where the author's name doesn't stand right before it. Hindi says by a word after the name who has done
 * something, and that word can't stand alone.
 */
export const withoutAuthor = (infoMessage: string): string => infoMessage.replace(/^ने /, '');

/** Whether the author's name stands before the text of such a system message. */
export const messageHaveAuthorName = (type: string | null | undefined): boolean =>
	!!infoTextOf(type) || AUTHOR_ONLY.has(type ?? '');

interface TranslatedMessage {
	readonly translations?: readonly { readonly language: string; readonly value: string }[] | null;
}

export function getMessageTranslation(message: TranslatedMessage, language?: string | null): string | null {
	if (!language) return null;
	return message.translations?.find(translation => translation.language === language)?.value || null;
}

interface TranslatedAttachment {
	readonly title?: string;
	readonly description?: string;
	readonly translations?: Readonly<Record<string, string>>;
}

export const getMessageFromAttachment = (
	attachment: TranslatedAttachment,
	language?: string | null
): string | undefined => getAttachmentTranslation(attachment, language) || attachment.description;

export const getPreviewMessageFromAttachment = (
	attachment: TranslatedAttachment,
	language?: string | null
): string | undefined => getAttachmentTranslation(attachment, language) || (attachment.description ?? attachment.title);

export function getAttachmentTranslation(
	{ translations }: TranslatedAttachment,
	language?: string | null
): string | undefined {
	return translations && language && Object.hasOwn(translations, language) ? translations[language] : undefined;
}
