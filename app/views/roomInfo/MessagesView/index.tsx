/*
 * Shows one of four lists of a room, chosen by the name in the route's parameters, or a line of
 * text when that list is empty. useMessageList brings the pages, and MessageRows draws them and
 * reports presses. A press jumps to the message in the room, after a search for it when the row is
 * a file. A long press can open a menu with one entry, which removes the star or the pin and then
 * takes the row out of the loaded pages.
 */
import { StyleSheet, Text, View } from 'react-native';
import { type ActionSheetItem, showActionSheetRef } from '@/containers/ActionSheet';
import { useTitle } from '@/containers/Header/useTitle';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { tellFailure } from '@/helpers/alerts';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { togglePinMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { useWorkspace } from '@/server/useWorkspace';
import { findMessageOfFile } from '@/services/messages/messageOfFile';
import { markMessage } from '@/services/messages/sending/markMessage';
import { usePermissions } from '@/services/workspace/usePermissions';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { MessageRows } from '../messageRows';
import { useJumpFromList } from '../messageRows/useJumpFromList';
import type { MessageListName } from '../params';
import { useStoredRoom } from '../useStoredRoom';
import { type ListedRow, useMessageList } from './useMessageList';

/**
 * Typed by MessageListName, so a name added there does not compile until it has a text and a test
 * id here.
 */
const KINDS: Readonly<Record<MessageListName, { readonly emptyText: MessageKey; readonly testID: string }>> = {
	Files: { emptyText: 'No_files', testID: 'room-files-view' },
	Mentions: { emptyText: 'No_mentioned_messages', testID: 'mentioned-messages-view' },
	Starred: { emptyText: 'No_starred_messages', testID: 'starred-messages-view' },
	Pinned: { emptyText: 'No_pinned_messages', testID: 'pinned-messages-view' }
};

/** What a room holds of one kind: its files, or the messages that mention the user, are starred or pinned. */
export function MessagesView() {
	const { rid, name, ...params } = useAppRoute<'MessagesView'>().params;
	// Somebody may make the channel private while its list is open.
	const t = useStoredRoom(rid)?.t ?? params.t;
	const { emptyText, testID } = KINDS[name];
	const { colors } = useTheme();
	const list = useMessageList(name, rid, t);
	const open = useOpenMessage(rid, t);
	const showMenu = useRowMenu(name, rid, list.pages);
	useTitle(i18n.t(name));
	// Having no items is not enough. While the list loads, or when it ended before it was
	// complete, MessageRows stays in place, and the text does not claim that there is nothing.
	const isEmpty = !list.items.length && !list.isLoading && list.isComplete;
	return (
		<SafeAreaContainer testID={testID} style={{ backgroundColor: colors.surfaceRoom }}>
			{isEmpty ? (
				<Nothing text={i18n.t(emptyText)} />
			) : (
				<MessageRows rid={rid} list={list} onPress={open} onLongPress={showMenu} />
			)}
		</SafeAreaContainer>
	);
}

function Nothing({ text }: { text: string }) {
	const { colors } = useTheme();
	return (
		<View style={styles.nothing}>
			<Text style={[styles.nothingText, { color: colors.fontTitlesLabels }]}>{text}</Text>
		</View>
	);
}

/** Goes to the message in its room. Of a file that nobody can tell the message of, the list stays open. */
function useOpenMessage(rid: string, t: string): (row: ListedRow) => void {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();
	const jumpToMessage = useJumpFromList();

	async function openFile(file: NonNullable<ListedRow['file']>): Promise<void> {
		// A file row has the id of the file, not of a message, so the message has to be looked up
		// first.
		const messageId = await findMessageOfFile(file, { rid, t }, workspace);
		// The user may have gone elsewhere meanwhile, perhaps to another room.
		if (!navigation.isFocused()) return;
		// Without an id there is nowhere to jump to, and a toast says so over the list.
		if (messageId) jumpToMessage(messageId);
		else showToast(i18n.t('Message_not_found'));
	}

	return ({ id, file }) => {
		// The press handler does not wait for the search, so its failure is caught here. It goes
		// to the log, and the user stays on the list.
		if (file) openFile(file).catch(log);
		else jumpToMessage(id);
	};
}

/**
 * Kept outside the component, so that the hook gets the same array on every render.
 */
const PINNING = ['pin-message'] as const;

/** Stars can be taken away again, and pins by those who may set them. */
function useRowMenu(
	name: MessageListName,
	rid: string,
	pages: ReturnType<typeof useMessageList>['pages']
): ((row: ListedRow) => void) | undefined {
	const workspace = useWorkspace();
	const [mayPin] = usePermissions(PINNING, rid);

	function menuOf({ id, starred, pinned }: ListedRow): ActionSheetItem {
		// The row leaves the list only after the request has resolved to true. On false it stays.
		// A failure is shown to the user, and the pages are loaded again, because the list may no
		// longer match the workspace.
		const removeAfter = (removing: Promise<boolean>) =>
			void removing
				.then(isDone => isDone && pages.remove(id))
				.catch(error => {
					tellFailure(error);
					// Somebody else may have deleted it.
					pages.reload();
				});
		return name === 'Starred'
			? {
					title: i18n.t('Unstar'),
					icon: starred ? 'star-filled' : 'star',
					// For a row with starred true, isWanted is false, which asks for the star to
					// be taken away.
					onPress: () => removeAfter(markMessage({ messageId: id, isWanted: !starred }, workspace))
				}
			: {
					title: i18n.t('Unpin'),
					icon: 'pin',
					// The pinned state the row has now goes along with the call, and carriedOut
					// gives the boolean that removeAfter waits for.
					onPress: () => removeAfter(carriedOut(togglePinMessage(id, pinned, workspace)))
				};
	}

	// Files and Mentions get no handler at all, nor does Pinned without the permission. So menuOf
	// only has to tell Starred from the rest: whatever else reaches it is a pinned message.
	if (name !== 'Starred' && !(name === 'Pinned' && mayPin)) return undefined;
	return row => showActionSheetRef({ name: i18n.t('Message_actions'), options: [menuOf(row)], hasCancel: true });
}

const styles = StyleSheet.create({
	nothing: { flex: 1, alignItems: 'center', justifyContent: 'center' },
	nothingText: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, paddingHorizontal: 24 }
});
