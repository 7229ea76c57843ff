/*
 * Puts the preview, the composer and the strip of thumbnails together for a share with files.
 * Tapping a thumbnail selects that file and opens a sheet with its options, whose changes go back
 * through update. Captions live in the composer while their file is shown, so they have to be
 * fetched from it before it goes and put into it when it starts.
 */
import { useEffect, useLayoutEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { MessageComposerContainer } from '@/containers/MessageComposer';
import { AttachmentActionSheet } from '@/containers/MessageComposer/attachments/AttachmentActionSheet';
import { Thumbs } from '@/containers/MessageComposer/attachments/Thumbs';
import { RoomProviders } from '@/containers/room/RoomContext';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import type { KnownRoom } from '@/views/roomInfo/params';
import { SharePreview } from './SharePreview';
import type { Sharing } from './useSharing';

/** The composer holds the words for the file that is shown. */
export function SharedFiles({ room, tmid, files, selected, ...sharing }: Sharing & { room: KnownRoom }) {
	const { composer, quotes, send, select, remove, update, keepCaption } = sharing;
	const { showActionSheet } = useActionSheet();
	// quotes is read when a quote is removed, so the handler acts on the quotes as they are then.
	const handlers = useStableHandlers({
		onSendMessage: send,
		onRemoveQuoteMessage: (messageId: string) => quotes.getState().actions.removeQuote(messageId)
	});
	// keepCaption is the cleanup here, not the effect. On unmount it runs while the composer's ref
	// is still set; the cleanup of a useEffect would come after the ref is cleared, and the last
	// words written would be lost.
	useLayoutEffect(() => keepCaption, [keepCaption]);

	function open(file: ComposerAttachment): void {
		// Selecting first saves the caption of the file shown before and fills the composer with
		// this one's. The sheet then saves by the path it was opened for.
		select(file.path);
		showActionSheet({
			name: i18n.t('Edit_attachment_options'),
			children: <AttachmentActionSheet attachment={file} onSave={changes => update(file.path, changes)} />,
			snaps: ['85%'],
			fullContainer: true
		});
	}
	// The key gives each path a fresh preview, so nothing remembered about one file carries over
	// to the next.
	return (
		<RoomProviders store={quotes} rid={room.rid} t={room.t} tmid={tmid} room={room} sharing {...handlers}>
			<SharePreview key={selected?.path} item={selected} />
			<MessageComposerContainer ref={composer}>
				<Start onStart={sharing.fillComposer} />
				<Thumbs
					attachments={files}
					onPress={open}
					onRemove={({ path }) => remove(path)}
					style={styles.strip}
					testID='share-view-files'
					getAccessibilityLabel={({ filename, error }) => joinTexts('details', filename, error && i18n.t(error))}
					getAccessibilityHint={() => i18n.t('Edit_attachment_options')}
					getTestID={(_, index) => `share-view-file-${index}`}
					getRemoveAccessibilityLabel={() => i18n.t('Remove_attachment')}
					getRemoveTestID={(_, index) => `share-view-remove-file-${index}`}
				/>
			</MessageComposerContainer>
		</RoomProviders>
	);
}

/** Tells when the composer is there, which takes a moment longer than the screen. */
function Start({ onStart }: { onStart: () => void }) {
	// onStart may be a new function on a later render. The stable wrapper keeps the effect from
	// running again, which would overwrite what the user is typing with the stored caption.
	const { start } = useStableHandlers({ start: onStart });
	useEffect(start, [start]);
	return null;
}

const styles = StyleSheet.create({ strip: { marginBottom: 8 } });
