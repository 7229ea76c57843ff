/** The buttons that some messages end with. */
import { Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useHandleEnterCall, useReplyBroadcast } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { useInRow } from '../messageStore';
import styles from '../styles';
import { MessageActionTouchable } from './MessageActionTouchable';

/** Answers a message of a broadcast room in private. */
export function Broadcast() {
	const replyBroadcast = useReplyBroadcast();
	// Gives the item in a broadcast room when somebody else wrote it, and null otherwise, so users
	// get no button to answer themselves.
	const message = useInRow((item, { broadcast, user }) => (broadcast && item.u?._id !== user?.id ? item : null));
	// Both hooks have run by now, as their order must stay the same between renders. Without a
	// handler from the room there is nothing to press.
	if (!message || !replyBroadcast) return null;
	return (
		<MessageButton
			icon={isLayoutRTL() ? 'arrow-right' : 'arrow-back'}
			iconSize={20}
			title={i18n.t('Reply')}
			onPress={() => replyBroadcast(message)}
			testID='message-broadcast-reply'
		/>
	);
}

export function CallButton() {
	const handleEnterCall = useHandleEnterCall();
	// A room that offers no way into a call gets no button, rather than one that does nothing.
	if (!handleEnterCall) return null;
	return <MessageButton icon='video' title={i18n.t('Click_to_join')} onPress={handleEnterCall} />;
}

interface MessageButtonProps {
	icon: IconName;
	/**
	 * 16 unless told otherwise; the broadcast reply asks for 20.
	 */
	iconSize?: number;
	title: string;
	onPress: () => void;
	testID?: string;
}

/**
 * Gives both buttons above one look. It expects a working `onPress`, which is why they return null
 * before they get here without one.
 */
export function MessageButton({ icon, iconSize = 16, title, onPress, testID }: MessageButtonProps) {
	const { colors } = useTheme();
	return (
		<View style={styles.buttonContainer}>
			<MessageActionTouchable
				onPress={onPress}
				style={[styles.button, { backgroundColor: colors.badgeBackgroundLevel2 }]}
				hitSlop={BUTTON_HIT_SLOP}
				testID={testID}
			>
				<View style={styles.buttonInnerContainer}>
					<CustomIcon name={icon} size={iconSize} color={colors.fontWhite} />
					<Text style={[styles.buttonText, { color: colors.fontWhite }]}>{title}</Text>
				</View>
			</MessageActionTouchable>
		</View>
	);
}
