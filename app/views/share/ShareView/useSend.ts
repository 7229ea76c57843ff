import { useRef } from 'react';
import { sendAttachments } from '@/containers/MessageComposer/attachments/sendAttachments';
import { prepareQuoteMessage } from '@/containers/MessageComposer/prepareQuoteMessage';
import { useAltTextSupported } from '@/containers/room/useAltTextSupported';
import { showErrorAlert } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { withLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { withLimit } from '@/lib/waits/withLimit';
import { forgetFile } from '@/platform/files/files';
import { useWorkspace } from '@/server/useWorkspace';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { sendMessage } from '@/services/messages/sending/sendMessage';
import { appStart } from '@/store/actions/app';
import { shareSetParams } from '@/store/actions/share';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import type { KnownRoom } from '@/views/roomInfo/params';

/** Whoever has shared a film, or has no network, doesn't wait for its end: it goes on by itself, and the room shows it. */
const PATIENCE = 5000;

interface Shared {
	readonly files: readonly ComposerAttachment[];
	/** Goes alone where there are no files. */
	readonly text: string;
	readonly messageIds: readonly string[];
}

/** Sends it all and leads back to the app, or to the room. Resolves with the files that couldn't even be begun. */
export function useSend({ room, tmid }: { readonly room: KnownRoom; readonly tmid?: string }) {
	const { attachments, isShareExtension, startShareView, finishShareView } = useAppRoute<'ShareView'>().params;
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const altTextSupported = useAltTextSupported();
	const { rid } = room;
	/** Those that no upload has taken over. */
	const own = useRef<readonly ComposerAttachment[]>(attachments);

	async function deliver({ files, text, messageIds }: Shared) {
		if (!files.length) {
			const outcome = text.trim() && (await sendMessage(rid, text, tmid, workspace.user, undefined, workspace));
			return { unsent: [], hasFailed: outcome === 'failed' };
		}
		const msg = await prepareQuoteMessage(workspace, { text: '', messageIds, tmid });
		return sendAttachments({ attachments: files, rid, tmid, workspace, altTextSupported, msg });
	}

	return async function send(shared: Shared): Promise<readonly ComposerAttachment[]> {
		// From here on the files belong to the uploads, and the others to nobody.
		const isSent = ({ path }: { readonly path: string }) => shared.files.some(file => file.path === path);
		for (const file of own.current) if (!isSent(file)) forgetFile(file.path).catch(log);
		own.current = [];
		const sending = deliver(shared);
		if (isShareExtension) {
			store.dispatch(shareSetParams({}));
			const early = await withLoadingOverlay(withLimit(sending, PATIENCE));
			if (early?.unsent.length) {
				tellIncomplete();
				own.current = early.unsent;
				return early.unsent;
			}
			if (navigation.isFocused()) store.dispatch(appStart({ root: RootEnum.ROOT_INSIDE }));
		} else {
			finishShareView?.({ text: '', selectedMessages: [] });
			if (navigation.isFocused()) navigation.pop();
		}
		void sending.then(({ unsent, hasFailed }) => {
			if (unsent.length || (hasFailed && isShareExtension)) tellIncomplete();
			const [first] = unsent;
			const { text, selectedMessages } = startShareView?.() ?? { text: '', selectedMessages: [] };
			const isWritingOn = text || selectedMessages.length;
			if (first && !isWritingOn) {
				finishShareView?.({ text: first.description ?? '', selectedMessages: shared.messageIds });
			}
		}, log);
		return [];
	};

	function tellIncomplete(): void {
		showErrorAlert(i18n.t('Share_incomplete', { room: getRoomTitle(room) }), i18n.t('Oops'));
	}
}
