/** What a screen reader says of a message, and offers on it. */
import type { AccessibilityActionInfo } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { getInfoMessage } from '@/helpers/messageText';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { useAutoTranslate, useIsReadReceiptEnabled, useIsThreadRoom } from '../room/roomStore';
import { languageName } from './languageNames';
import {
	useContentData,
	useIsEncrypted,
	useIsInfoMessage,
	useMessageAuthor,
	useMessageHeaderMeta,
	useThreadData
} from './messageStore';
import { useMessageText } from './useMessageText';

export const SHOW_ACTIONS = 'showActions';

export const useMessageAccessibilityActions = (disabled: boolean): AccessibilityActionInfo[] | undefined =>
	disabled ? undefined : [{ name: SHOW_ACTIONS, label: i18n.t('Show_message_actions') }];

export function useMessageAccessibilityHint(): string | undefined {
	const { tlm, tcount } = useThreadData();
	const isThreadRoom = useIsThreadRoom();
	return tlm && !isThreadRoom && tcount != null ? i18n.t('A11y_press_to_view_thread') : undefined;
}

export function useMessageAccessibilityLabel(): string {
	const { attachments, mentions, channels, comment, t } = useContentData();
	const { u, role } = useMessageAuthor();
	const { messageText, isTranslated } = useMessageText();
	const { tmid } = useThreadData();
	const { ts, unread } = useMessageHeaderMeta();
	const { autoTranslateLanguage } = useAutoTranslate();
	const isInfo = useIsInfoMessage();
	const isEncrypted = useIsEncrypted();
	const isReadReceiptEnabled = useIsReadReceiptEnabled();
	const showsRealName = useSetting('UI_Use_Real_Name');
	const msg = messageText ?? '';
	const image = useImageDescriptionLabel(attachments, msg);

	const written = () => {
		if (isInfo) return getInfoMessage({ type: t, role, msg, author: u, comment });
		if (isEncrypted) return i18n.t('Encrypted_message');
		return tmid ? i18n.t('Thread_message', { msg }) : msg;
	};
	const usernames = mentions?.map(({ username }) => username);
	const roomNames = channels?.map(({ name }) => name);
	const head = joined([
		showsRealName ? u?.name : u?.username,
		ts ? new Date(ts).toLocaleTimeString() : '',
		// The translation itself is an element of its own, in its language.
		isTranslated
			? i18n.t('Message_translated_into_idiom', { idiom: languageName(autoTranslateLanguage || 'en') })
			: withoutMarks(withoutMarks(written(), '@', usernames), '#', roomNames)
	]);
	const tail = joined([
		image,
		isEncrypted && i18n.t('Encrypted_message'),
		isReadReceiptEnabled && !isInfo && i18n.t((unread ?? true) ? 'Message_was_not_read' : 'Message_was_read')
	]);
	return tail ? `${head}. ${tail}` : `${head}.`;
}

const joined = (pieces: readonly (string | false | null | undefined)[]) => pieces.filter(Boolean).join(' ');

/** "@alice" is read out as "alice". */
const withoutMarks = (text: string, mark: string, names: readonly (string | undefined)[] = []) =>
	names.reduce<string>((rest, name) => (name ? rest.split(mark + name).join(name) : rest), text);

/** From this version on, an image speaks for itself. */
const ALT_TEXT_VERSION = '8.4.0';

function useImageDescriptionLabel(attachments: readonly Attachment[] | null | undefined, messageText: string) {
	const isAltTextSupported = useAppSelector(({ server }) =>
		compareServerVersion(server.version, 'greaterThanOrEqualTo', ALT_TEXT_VERSION)
	);
	if (isAltTextSupported) return '';
	const description = attachments
		?.filter(({ image_url }) => image_url)
		.map(({ altText, description }) => String(altText || description || '').trim())
		.find(Boolean);
	if (!description || description === messageText.trim()) return '';
	return `${i18n.t('Image_description')}: ${description}`;
}
