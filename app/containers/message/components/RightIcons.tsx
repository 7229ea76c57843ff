import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useErrorActionsShow, useOnEncryptedPress } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import {
	hasFailed,
	isUnread,
	useInRow,
	useIsEdited,
	useMessageHeaderMeta,
	useMessageItem,
	useMessageStatus
} from '../messageStore';
import styles from '../styles';
import { shownTextOf, useMessageText } from '../useMessageText';
import { MessageActionTouchable } from './MessageActionTouchable';

const SIZE = 16;

/** What has become of a message, at the end of its first line. Most messages have nothing to tell. */
export const RightIcons = memo(() => {
	const hasAny = useInRow(
		(item, room) =>
			!!(item.pinned || item.editedBy?.username || item.t === E2E_MESSAGE_TYPE || room.isReadReceiptEnabled) ||
			hasFailed(item) ||
			shownTextOf(item, room).isTranslated
	);
	if (!hasAny) return null;
	return (
		<View style={ownStyles.line}>
			<Pinned />
			<Encrypted />
			<Edited />
			<MessageError />
			<Translated />
			<ReadReceipt />
		</View>
	);
});
RightIcons.displayName = 'RightIcons';

export function Pinned() {
	const { pinned } = useMessageHeaderMeta();
	const { messageText } = useMessageText();
	return pinned ? <StateIcon name='pin' testID={`${messageText}-pinned`} /> : null;
}

export function Encrypted() {
	const { t } = useMessageHeaderMeta();
	const onPress = useOnEncryptedPress();
	if (t !== E2E_MESSAGE_TYPE) return null;
	return <StateIcon name='encrypted' label={i18n.t('Encrypted_message')} onPress={onPress} />;
}

export function Edited() {
	const isEdited = useIsEdited();
	const { messageText } = useMessageText();
	return isEdited ? <StateIcon name='edit' testID={`${messageText}-edited`} /> : null;
}

export function MessageError() {
	const { colors } = useTheme();
	const { hasError } = useMessageStatus();
	const errorActionsShow = useErrorActionsShow();
	const message = useMessageItem();
	if (!hasError) return null;
	return (
		<StateIcon
			name='warning'
			color={colors.fontDanger}
			label={i18n.t('Show_message_actions')}
			hint={i18n.t('Message_not_sent')}
			onPress={errorActionsShow && (() => errorActionsShow(message))}
		/>
	);
}

export function Translated() {
	const { isTranslated } = useMessageText();
	return isTranslated ? <StateIcon name='language' /> : null;
}

export function ReadReceipt() {
	const { colors } = useTheme();
	const { isEnabled, isWaiting } = useInRow((item, room) => ({
		isEnabled: room.isReadReceiptEnabled,
		isWaiting: isUnread(item)
	}));
	if (!isEnabled) return null;
	return isWaiting ? (
		<StateIcon name='check-single' size={25} color={colors.fontAnnotation} testID='read-receipt-unread' />
	) : (
		<StateIcon name='check-double' size={25} color={colors.fontInfo} testID='read-receipt-read' />
	);
}

interface StateIconProps {
	name: IconName;
	size?: number;
	color?: string;
	testID?: string;
	/** For the screen reader, where the icon can be pressed. */
	label?: string;
	hint?: string;
	onPress?: () => void;
}

function StateIcon({ name, size = SIZE, color, testID, label, hint, onPress }: StateIconProps) {
	const icon = <CustomIcon name={name} size={size} color={color} />;
	return onPress ? (
		<MessageActionTouchable
			style={styles.rightIcons}
			onPress={onPress}
			hitSlop={BUTTON_HIT_SLOP}
			accessibilityLabel={label}
			accessibilityHint={hint}
		>
			{icon}
		</MessageActionTouchable>
	) : (
		<View style={styles.rightIcons} testID={testID}>
			{icon}
		</View>
	);
}

/** As high as a line of text beside it, however large the icons are. */
const ownStyles = StyleSheet.create({ line: { flexDirection: 'row', alignItems: 'center', height: 22 } });
