/*
 * Gathers what the user may add or begin from the composer into one action sheet, and draws the
 * button that opens it. Each group of entries hangs on a check of its own: useCanUploadFile admits
 * the media entries, while useStartDiscussion and useCannedResponses return the function to run,
 * or undefined to leave their entry out. Left places the button beside the input as long as
 * nothing else has taken over.
 */
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { type ActionSheetItem, useActionSheet } from '@/containers/ActionSheet';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { activeDatabase } from '@/database/manager';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import log from '@/lib/log';
import { usePermissions } from '@/services/workspace/usePermissions';
import { SubscriptionType } from '@/store/enums';
import { useRoomContext } from '../room/RoomContext';
import { useCanUploadFile } from './attachments/useCanUploadFile';
import { useChooseMedia } from './attachments/useChooseMedia';
import { BaseButton } from './BaseButton';
import { useFocused } from './composerStore';
import { MIN_HEIGHT } from './constants';
import { useEmojiKeyboard } from './EmojiKeyboard';
import { MessageInnerContext } from './MessageInnerContext';

/**
 * Made once outside the component, so that usePermissions is given the same array at each render.
 */
const DISCUSSING = ['start-discussion'] as const;
const RESPONDING = ['view-canned-responses'] as const;

/** Offers what can be added to a message or begun beside it. Not there while nothing can. */
export function ActionsButton() {
	const { rid, t } = useRoomContext();
	const { closeEmojiKeyboardAndAction } = useContext(MessageInnerContext);
	const { showActionSheet } = useActionSheet();
	const { takePhoto, takeVideo, chooseFromLibrary, chooseFile } = useChooseMedia();
	const canUploadFile = useCanUploadFile(rid);
	const startDiscussion = useStartDiscussion(rid);

	const openResponses = useCannedResponses(rid, t);

	// Built anew at each render, in the order in which the sheet receives it. With all three
	// checks passed it has six entries, with uploads alone four.
	const options: ActionSheetItem[] = [];
	if (openResponses) {
		options.push({ title: i18n.t('Canned_Responses'), icon: 'canned-response', onPress: openResponses });
	}
	if (canUploadFile) {
		options.push(
			{ title: i18n.t('Take_a_photo'), icon: 'camera-photo', onPress: takePhoto },
			{ title: i18n.t('Take_a_video'), icon: 'video', onPress: takeVideo },
			{ title: i18n.t('Choose_from_library'), icon: 'image', onPress: chooseFromLibrary },
			{ title: i18n.t('Choose_file'), icon: 'attach', onPress: chooseFile }
		);
	}
	if (startDiscussion) {
		options.push({ title: i18n.t('Create_Discussion'), icon: 'discussions', onPress: startDiscussion });
	}
	// Has to stay below the hooks, whose number and order must not change between renders.
	if (options.length === 0) return null;
	return (
		<BaseButton
			onPress={() => closeEmojiKeyboardAndAction(() => showActionSheet({ name: i18n.t('Actions'), options }))}
			icon='add'
			accessibilityLabel='Actions'
			testID='message-composer-actions'
		/>
	);
}

/** Opens the form for a discussion that belongs to the room. Nothing for those who may begin none. */
function useStartDiscussion(rid?: string): (() => void) | undefined {
	const [mayDiscuss] = usePermissions(DISCUSSING, rid);
	const openForm = useOpenScreen('CreateDiscussionView', 'NewMessageStackNavigator');
	// Each of the three can be missing: the room's id, the permission, or the way to open the
	// form. The caller then gets undefined instead of a function that would do nothing.
	if (!rid || !mayDiscuss || !openForm) return undefined;
	return () => {
		// Looks the room up at the press, not while drawing. If none is found, the form opens
		// without a channel; if the lookup fails, the error is logged and no form opens.
		getSubscriptionByRoomId(rid, activeDatabase())
			.then(room => openForm({ channel: room ?? undefined, showCloseModal: true }))
			.catch(log);
	};
}

/** For those who answer customers. */
function useCannedResponses(rid: string | undefined, t: string | undefined): (() => void) | undefined {
	const [mayView] = usePermissions(RESPONDING, rid);
	const open = useOpenScreen('CannedResponsesListView');
	// All three must hold. In a room of another type the entry is left out even for those who have
	// the permission.
	return t === SubscriptionType.OMNICHANNEL && mayView && open ? () => open({ rid }) : undefined;
}

/** Beside the input. Once the composer has the focus the toolbar below takes its place. */
export function Left() {
	const focused = useFocused();
	const { showEmojiKeyboard, showEmojiSearchbar } = useEmojiKeyboard();
	const { sharing } = useRoomContext();
	const { takeFocus } = useContext(MessageInnerContext);
	// The emoji keyboard and its search are asked about besides the focus, so the button stays
	// away while either is open, even when focused is false. While sharing it doesn't appear here
	// at all.
	if (focused || showEmojiKeyboard || showEmojiSearchbar || sharing) return null;
	return (
		// A button that a keyboard reaches goes away with that, so the input takes the focus over.
		<View style={styles.group} onFocus={takeFocus}>
			<ActionsButton />
		</View>
	);
}

const styles = StyleSheet.create({ group: { justifyContent: 'center', height: MIN_HEIGHT, paddingEnd: 12 } });
