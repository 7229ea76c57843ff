/*
 * Turns one message into the entries of its action sheet. The room, the place the menu is opened
 * from, the rights and the workspace settings decide which entries appear and which of those can
 * be pressed. Facts about the message are worked out first, then each entry is written as a
 * condition followed by a call that builds it, and whatever came out falsy is dropped at the end.
 * Nothing is carried out here: each entry holds a callback into the given actions, some of which
 * are absent, and then their entry is too.
 */
import type { ActionSheetItem } from '@/containers/ActionSheet';
import type { IconName } from '@/containers/CustomIcon';
import { ALT_TEXT_VERSION } from '@/containers/room/useAltTextSupported';
import { canAutoTranslate } from '@/helpers/roomRights';
import i18n, { type MessageKey } from '@/i18n';
import { hasShareSheet } from '@/platform/shareSheet';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { Sdk } from '@/server/service';
import { getQuoteMessageLink, hasPermalink } from '@/services/messages/permalinks';
import { isTranslated } from '@/services/messages/translation';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { spokenTextOf } from '@/ui-kit/pieces';
import type { MessageRow } from '../MessageList/useMessages';
import type { Room } from '../useRoom';
import type { MessageRights } from './rights';
import type { MessageActions } from './useMessageActions';

/** From this version on a message can be forwarded. */
const FORWARDING_VERSION = '6.2.0';

export interface MenuPlace {
	readonly room: Room;
	readonly isThread: boolean;
	/** There is a composer. */
	readonly canWrite: boolean;
	/** It holds quotes or a recording, beside which there is no room for an edit. */
	readonly isTaken: boolean;
}

/** What a message's menu offers. An own message also shows what is no longer allowed; a press on that says so. */
export function menuOptions(
	message: MessageRow,
	{ room, isThread, canWrite, isTaken }: MenuPlace,
	rights: MessageRights,
	act: MessageActions
): ActionSheetItem[] {
	// Read once, without subscribing, so the entries reflect the settings of the moment the menu
	// is built.
	const { settings } = store.getState();
	const { attachments } = message;
	// Each does what it says, whatever comes in while the menu is open.
	const [pinned, starred] = [!!message.pinned, !!message.starred];
	const isCall = message.t === 'videoconf';
	const { isOwn } = rights;
	// A message without an author is neither own nor by another, so it gets no entry for marking
	// unread or for translating.
	const isByOther = !!message.u && !isOwn;
	// In these rooms the entry for answering in a direct message is left out.
	const isAlone = room.t === SubscriptionType.DIRECT || room.t === SubscriptionType.OMNICHANNEL;
	const quotedLink = getQuoteMessageLink(attachments);
	// Before there were alternative texts, what was written to a file was its description.
	const caption = Sdk.isAtLeast(ALT_TEXT_VERSION) ? undefined : attachments?.[0]?.description;
	// An empty string falls through to the next source. With the message 'Hi' and the description
	// 'Cat', a workspace from before alternative texts copies 'Cat', a later one 'Hi'. If all
	// sources are empty, there is no entry for copying.
	const text = caption || message.msg || attachments?.[0]?.description || spokenTextOf(message.blocks ?? []);
	// Falsy as soon as the room has translation off, the user may not use it or no language is
	// chosen; then the entry for translating is missing.
	const language = room.autoTranslate && canAutoTranslate() && room.autoTranslateLanguage;
	const isInLanguage = !!language && isTranslated(message, language);
	const isManaged = !!room.abacAttributes?.length;
	// Spreading `false` adds nothing, so this changes an entry just where the room has attributes.
	// It has to be spread after `enabled`, as in the direct reply, or the user's right would
	// switch the entry on again.
	const unlessManaged = isManaged && { enabled: false, disabledReason: i18n.t('ABAC_disabled_action_reason') };

	// The order here is the order in the sheet. Leaving an entry out and disabling it are separate
	// decisions: without the right to edit, an own message still shows a disabled entry, while
	// somebody else's shows none. With the right but without a composer the entry is shown
	// disabled.
	const options = [
		!isCall &&
			!isTaken &&
			(isOwn || rights.edit) &&
			option('edit', 'Edit', 'edit', () => act.edit(message), { enabled: rights.edit && canWrite }),
		!!quotedLink && option('jump-to-message', 'Jump_to_message', 'jump-to-message', () => act.jumpToQuoted(quotedLink)),
		// A quote is sent as the link to its message.
		canWrite && !isCall && hasPermalink(room) && option('quote', 'Quote', 'quote', () => act.quote(message)),
		canWrite && !isThread && option('reply-in-thread', 'Reply_in_Thread', 'threads', () => act.replyInThread(message)),
		!isAlone &&
			!isCall &&
			option(
				'reply-in-dm',
				'Reply_in_direct_message',
				isLayoutRTL() ? 'arrow-right' : 'arrow-back',
				() => act.replyInPrivate(message),
				{
					enabled: rights.writeToAuthor,
					...unlessManaged
				}
			),
		act.startDiscussion &&
			option('create-discussion', 'Start_a_Discussion', 'discussions', () => act.startDiscussion?.(message), {
				enabled: rights.startDiscussion
			}),
		act.forward &&
			Sdk.isAtLeast(FORWARDING_VERSION) &&
			!isCall &&
			option('forward', 'Forward', 'arrow-forward', () => act.forward?.(message), { ...unlessManaged }),
		hasPermalink(room) && option('get-link', 'Get_link', 'link', () => act.copyLink(message), { ...unlessManaged }),
		!!text && !isCall && option('copy', 'Copy', 'copy', () => act.copy(text)),
		hasPermalink(room) && hasShareSheet() && option('share', 'Share', 'share', () => act.share(message)),
		settings.Message_AllowPinning &&
			!isCall &&
			option(pinned ? 'unpin' : 'pin', pinned ? 'Unpin' : 'Pin', 'pin', () => act.togglePin(message, pinned), {
				enabled: rights.pin
			}),
		settings.Message_AllowStarring &&
			!isCall &&
			option(starred ? 'unstar' : 'star', starred ? 'Unstar' : 'Star', starred ? 'star-filled' : 'star', () =>
				act.toggleStar(message, starred)
			),
		isByOther && option('mark-unread', 'Mark_unread', 'flag', () => act.markUnread(message)),
		act.showReaders &&
			settings.Message_Read_Receipt_Store_Users &&
			option('read-receipt', 'Read_Receipt', 'info', () => act.showReaders?.(message)),
		!!language &&
			isByOther &&
			option('toggle-translation', isInLanguage ? 'View_Original' : 'Translate', 'language', () =>
				act.translate(message, isInLanguage ? null : language)
			),
		option('report', 'Report', 'warning', () => act.report(message), { danger: true }),
		(isOwn || rights.delete) &&
			option('delete', 'Delete', 'delete', () => act.delete(message), { danger: true, enabled: rights.delete })
	];
	return options.filter(item => !!item);
}

/**
 * `more` comes last and may leave `enabled` out, which then stays undefined rather than true. The
 * id becomes part of the test's handle, so a pinned message has 'message-actions-unpin' and an
 * unpinned one 'message-actions-pin'.
 */
const option = (
	id: string,
	title: MessageKey,
	icon: IconName,
	onPress: () => void,
	more?: Pick<ActionSheetItem, 'enabled' | 'disabledReason' | 'danger'>
): ActionSheetItem => ({ title: i18n.t(title), icon, onPress, testID: `message-actions-${id}`, ...more });
