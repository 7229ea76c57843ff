/*
 * Shows the state of a message as a row of small icons. Each mark pairs a test on message and room
 * with an icon component; RightIcons runs the tests to pick the marks, and these can also be
 * rendered one by one. StateIcon draws them, as a button where there is something to press.
 */
import { type ComponentType, memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { type MessageRoomStore, useErrorActionsShow, useOnEncryptedPress } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import type { MessageItem } from '../messageItem';
import { hasFailed, isUnread, useInRow, useMessageItem } from '../messageStore';
import styles from '../styles';
import { shownTextOf, useMessageText } from '../useMessageText';
import { MessageActionTouchable } from './MessageActionTouchable';

const SIZE = 16;

/** Whether a message has the icon, and the icon, which is drawn only then. */
function mark(isShown: (item: MessageItem, room: MessageRoomStore) => boolean, Icon: ComponentType) {
	// Icon is a component of its own, so the hooks inside it run only for messages that have the
	// mark.
	const Mark = () => (useInRow(isShown) ? <Icon /> : null);
	// With the test attached, RightIcons can ask it without rendering the mark.
	return Object.assign(Mark, { isShown });
}

export const Pinned = mark(
	item => !!item.pinned,
	() => {
		const { messageText } = useMessageText();
		return <StateIcon name='pin' testID={`${messageText}-pinned`} />;
	}
);

export const Encrypted = mark(
	item => item.t === E2E_MESSAGE_TYPE,
	() => <StateIcon name='encrypted' label={i18n.t('Encrypted_message')} onPress={useOnEncryptedPress()} />
);

/**
 * An editor without a username does not count as an edit here.
 */
export const Edited = mark(
	item => !!item.editedBy?.username,
	() => {
		const { messageText } = useMessageText();
		return <StateIcon name='edit' testID={`${messageText}-edited`} />;
	}
);

export const MessageError = mark(hasFailed, () => {
	// The handler below is built only if the room supplies the action, since StateIcon turns into
	// a button as soon as it gets an onPress.
	const { colors } = useTheme();
	const errorActionsShow = useErrorActionsShow();
	const message = useMessageItem();
	return (
		<StateIcon
			name='warning'
			color={colors.fontDanger}
			label={i18n.t('Show_message_actions')}
			hint={i18n.t('Message_not_sent')}
			onPress={errorActionsShow && (() => errorActionsShow(message))}
		/>
	);
});

export const Translated = mark(
	(item, room) => shownTextOf(item, room).isTranslated,
	() => <StateIcon name='language' />
);

/**
 * The test looks at the room alone, so with receipts on, every message has this mark and the line
 * is never empty. Whether the message is unread only picks between one check and two.
 */
export const ReadReceipt = mark(
	(_, room) => !!room.isReadReceiptEnabled,
	() => {
		const { colors } = useTheme();
		return useInRow(isUnread) ? (
			<StateIcon name='check-single' size={25} color={colors.fontAnnotation} testID='read-receipt-unread' />
		) : (
			<StateIcon name='check-double' size={25} color={colors.fontInfo} testID='read-receipt-read' />
		);
	}
);

/**
 * The order here is the order on the screen, and the names serve as React keys.
 */
const marks = Object.entries({ Pinned, Encrypted, Edited, MessageError, Translated, ReadReceipt });

/** What has become of a message, at the end of its first line. Most messages have nothing to tell. */
export const RightIcons = memo(() => {
	// Each mark runs its test again when it renders. Doing it here first lets the whole line be
	// left out when nothing applies.
	const shown = useInRow((item, room) => marks.filter(([, { isShown }]) => isShown(item, room)));
	if (shown.length === 0) return null;
	return (
		<View style={ownStyles.line}>
			{shown.map(([name, Mark]) => (
				<Mark key={name} />
			))}
		</View>
	);
});
RightIcons.displayName = 'RightIcons';

interface StateIconProps {
	name: IconName;
	size?: number;
	color?: string;
	/**
	 * Used only where the icon can't be pressed; label and hint are for the button.
	 */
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
