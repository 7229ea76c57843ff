/*
 * Turns a fixed table of message codes into the options of a selection list, with texts in the
 * language of the moment. Each row gives the code that becomes an option's value and the key under
 * which its name is translated. The rows' order is also the order of the options.
 */
import type { SelectOption } from '@/containers/MultiSelect';
import i18n, { type MessageKey } from '@/i18n';

/** What a workspace tells in a room by itself, and can be told not to. Some names are whole sentences already. */
const MessageTypeValues: readonly (readonly [code: string, name: MessageKey, isSentence?: true])[] = [
	['uj', 'Message_HideType_uj'],
	['ujt', 'Message_HideType_ujt', true],
	['ul', 'Message_HideType_ul'],
	['ult', 'Message_HideType_ult', true],
	['ru', 'Message_HideType_ru'],
	['au', 'Message_HideType_au'],
	['mute_unmute', 'Message_HideType_mute_unmute'],
	['r', 'Message_HideType_r'],
	['ut', 'Message_HideType_ut'],
	['wm', 'Message_HideType_wm'],
	['rm', 'Message_HideType_rm'],
	['subscription-role-added', 'Message_HideType_subscription_role_added'],
	['subscription-role-removed', 'Message_HideType_subscription_role_removed'],
	['room_archived', 'Message_HideType_room_archived'],
	['room_unarchived', 'Message_HideType_room_unarchived'],
	['removed-user-from-team', 'Message_HideType_removed_user_from_team', true],
	['added-user-to-team', 'Message_HideType_added_user_to_team', true],
	['user-added-room-to-team', 'Message_HideType_user_added_room_to_team', true],
	['user-converted-to-channel', 'Message_HideType_user_converted_to_channel', true],
	['user-converted-to-team', 'Message_HideType_user_converted_to_team', true],
	['user-deleted-room-from-team', 'Message_HideType_user_deleted_room_from_team', true],
	['user-removed-room-from-team', 'Message_HideType_user_removed_room_from_team', true]
];

/**
 * A function and not a constant, so that the texts are looked up at each call instead of once at
 * import. The name of 'uj' is put into 'Hide_type_messages' as its type; 'ujt' is marked as a
 * sentence, so its translation stands alone.
 */
export const messageTypeOptions = (): SelectOption<string>[] =>
	MessageTypeValues.map(([value, name, isSentence]) => ({
		value,
		text: isSentence ? i18n.t(name) : i18n.t('Hide_type_messages', { type: i18n.t(name) })
	}));
