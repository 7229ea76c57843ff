/** What has become of a message since it was written. */
import { CALL_STARTED } from '@/helpers/messageText';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { messagesStatus } from '@/services/messages/status';
import { FIXTURE_USERNAME } from '../fixtures';
import type { StoryInputs } from '../storyMessage';

/**
 * Lists of inputs, one entry for a message. Some states are fields of the message, such as pinned
 * and status; others belong to its room, such as broadcast, archived and read receipts, and
 * renderMessageStory hands those to the room provider.
 */
type Messages = readonly StoryInputs[];

export const edited: Messages = [
	{ msg: 'Message header', isEdited: true },
	{ msg: 'Message without header', isEdited: true, isHeader: false }
];

export const pinned: Messages = [
	{ msg: 'Message header', pinned: true },
	{ msg: 'Message without header', pinned: true, isHeader: false }
];

/**
 * buildItem moves this msg into the English translation and puts "Untranslated message" in its
 * place, while md passes through as it is. If md were drawn, its sentence would give that away.
 */
export const translated: Messages = [
	{
		msg: 'Message translated',
		md: [{ type: 'PARAGRAPH', value: [{ type: 'PLAIN_TEXT', value: 'md is never translated' }] }],
		isTranslated: true
	}
];

/**
 * The type is added to each entry at the end, so a new entry is encrypted without saying so.
 */
export const encrypted: Messages = [
	{ msg: 'Message' },
	{ msg: 'Message Encrypted without Header', isHeader: false },
	{
		msg: 'Message Encrypted with Reactions',
		reactions: [':joy:', ':dancefloor:', ':thinking:'].map(emoji => ({
			_id: emoji,
			emoji,
			usernames: [FIXTURE_USERNAME]
		}))
	},
	{ msg: 'Thread reply encrypted', tmid: '1', tmsg: 'Thread with emoji :) :joy:', isThreadReply: true },
	{ msg: 'Temp message encrypted', status: messagesStatus.TEMP },
	{ msg: 'Message Edited encrypted', isEdited: true },
	{ msg: 'This message has error and is encrypted', hasError: true, status: messagesStatus.ERROR },
	{ msg: 'Read Receipt encrypted with Header', isReadReceiptEnabled: true },
	{ msg: 'Read Receipt encrypted without Header', isReadReceiptEnabled: true, isHeader: false }
].map(message => ({ ...message, type: E2E_MESSAGE_TYPE }));

/**
 * The last two leave unread out and don't set it to false, so the field is absent from the item.
 */
export const readReceipts: Messages = [
	{ unread: true },
	{ unread: true, isHeader: false },
	// A workspace says nothing of a message that all have read.
	{},
	{ isHeader: false }
].map(message => ({ ...message, msg: "I'm fine!", isReadReceiptEnabled: true }));

export const inBroadcastRoom: Messages = [{ msg: 'Broadcasted message', broadcast: true }];
export const inArchivedRoom: Messages = [{ msg: 'This message is inside an archived room', archived: true }];
export const unsent: Messages = [{ msg: 'Temp message', status: messagesStatus.TEMP }];
/**
 * Needs no text: isIgnored goes to the container and not into the message.
 */
export const ignored: Messages = [{ isIgnored: true }];
export const call: Messages = [{ type: CALL_STARTED }];

/**
 * The status repeats what buildItem would derive from hasError when none is given.
 */
export const failed: Messages = [
	{ msg: 'This message has error' },
	{ msg: 'This message has error too', isHeader: false }
].map(message => ({ ...message, hasError: true, status: messagesStatus.ERROR }));

/**
 * The id is fixed because a counted one, such as "story-message-7", depends on how many messages
 * were built before, and nobody could refer to it.
 */
export const beingEdited: Messages = [{ id: 'editing-message', msg: 'Message being edited' }];
