import { memo } from 'react';
import { View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useErrorActionsShow, useIsReadReceiptEnabled, useOnEncryptedPress } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import {
	hasFailed,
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
	return hasAny ? <Icons /> : null;
});
RightIcons.displayName = 'RightIcons';

function Icons() {
	const { colors } = useTheme();
	const { t, pinned, unread } = useMessageHeaderMeta();
	const { messageText, isTranslated } = useMessageText();
	const { hasError } = useMessageStatus();
	const isEdited = useIsEdited();
	const isReadReceiptEnabled = useIsReadReceiptEnabled();
	const onEncryptedPress = useOnEncryptedPress();
	const errorActionsShow = useErrorActionsShow();
	const message = useMessageItem();
	const isUnread = unread ?? true;

	return (
		<View style={styles.flex}>
			{pinned && <StateIcon name='pin' testID={`${messageText}-pinned`} />}
			{t === E2E_MESSAGE_TYPE && (
				<StateIcon name='encrypted' label={i18n.t('Encrypted_message')} onPress={onEncryptedPress} />
			)}
			{isEdited && <StateIcon name='edit' testID={`${messageText}-edited`} />}
			{hasError && (
				<StateIcon
					name='warning'
					color={colors.buttonBackgroundDangerDefault}
					label={i18n.t('Show_message_actions')}
					onPress={errorActionsShow && (() => errorActionsShow(message))}
				/>
			)}
			{isTranslated && <StateIcon name='language' />}
			{isReadReceiptEnabled && (
				<StateIcon
					name={isUnread ? 'check-single' : 'check-double'}
					size={25}
					color={isUnread ? colors.fontAnnotation : colors.fontInfo}
					testID={isUnread ? 'read-receipt-unread' : 'read-receipt-read'}
				/>
			)}
		</View>
	);
}

interface StateIconProps {
	name: IconName;
	size?: number;
	color?: string;
	testID?: string;
	/** For the screen reader, where the icon can be pressed. */
	label?: string;
	onPress?: () => void;
}

function StateIcon({ name, size = SIZE, color, testID, label, onPress }: StateIconProps) {
	const icon = <CustomIcon name={name} size={size} color={color} />;
	return onPress ? (
		<MessageActionTouchable
			style={styles.rightIcons}
			onPress={onPress}
			hitSlop={BUTTON_HIT_SLOP}
			accessibilityLabel={label}
		>
			{icon}
		</MessageActionTouchable>
	) : (
		<View style={styles.rightIcons} testID={testID}>
			{icon}
		</View>
	);
}
