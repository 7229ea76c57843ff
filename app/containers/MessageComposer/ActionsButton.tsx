import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ActionSheetItem, useActionSheet } from '@/containers/ActionSheet';
import i18n from '@/i18n';
import { useRoomContext } from '../room/RoomContext';
import { useCanUploadFile } from './attachments/useCanUploadFile';
import { useChooseMedia } from './attachments/useChooseMedia';
import { BaseButton } from './BaseButton';
import { useFocused } from './composerStore';
import { MIN_HEIGHT } from './constants';
import { useEmojiKeyboard } from './EmojiKeyboard';
import { MessageInnerContext } from './MessageInnerContext';

/** Offers what can be added to a message. Not there while nothing can. */
export function ActionsButton() {
	const { rid } = useRoomContext();
	const { closeEmojiKeyboardAndAction } = useContext(MessageInnerContext);
	const { showActionSheet } = useActionSheet();
	const { takePhoto, takeVideo, chooseFromLibrary, chooseFile } = useChooseMedia();
	if (!useCanUploadFile(rid)) return null;

	const options: ActionSheetItem[] = [
		{ title: i18n.t('Take_a_photo'), icon: 'camera-photo', onPress: takePhoto },
		{ title: i18n.t('Take_a_video'), icon: 'video', onPress: takeVideo },
		{ title: i18n.t('Choose_from_library'), icon: 'image', onPress: chooseFromLibrary },
		{ title: i18n.t('Choose_file'), icon: 'attach', onPress: chooseFile }
	];
	return (
		<BaseButton
			onPress={() => closeEmojiKeyboardAndAction(() => showActionSheet({ options }))}
			icon='add'
			accessibilityLabel='Actions'
			testID='message-composer-actions'
		/>
	);
}

/** Beside the input. Once the composer has the focus the toolbar below takes its place. */
export function Left() {
	const focused = useFocused();
	const { showEmojiKeyboard, showEmojiSearchbar } = useEmojiKeyboard();
	const { sharing } = useRoomContext();
	if (focused || showEmojiKeyboard || showEmojiSearchbar || sharing) return null;
	return (
		<View style={styles.group}>
			<ActionsButton />
		</View>
	);
}

const styles = StyleSheet.create({ group: { justifyContent: 'center', height: MIN_HEIGHT, paddingEnd: 12 } });
