import { type RefObject, useRef } from 'react';
import { findMessage } from '@/database/lookups/messages';
import { confirmOpenWriting, isEncryptionOff } from '@/encryption/openWriting';
import { failureText, showErrorAlert } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import log from '@/lib/log';
import { keepLayout } from '@/lib/navigation/layouts';
import { sleep } from '@/lib/waits/sleep';
import { runSlashCommand } from '@/server/calls/messages';
import { untilListening } from '@/server/loginReady';
import { useWorkspace } from '@/server/useWorkspace';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { isAnswer } from '@/services/messages/sending/delivery';
import { addToDraft, noteCommand, saveDraftMessage } from '@/services/messages/sending/drafts';
import { isMessageGone } from '@/services/messages/sending/lostReply';
import { hasReturned } from '@/services/session/goingOn';
import { generateTriggerId } from '@/ui-kit/interactions';
import { useMessageAction, useMessageActionStore } from '../room/messageActionStore';
import { type EditRequest, useRoomContext } from '../room/RoomContext';
import { useAltTextSupported } from '../room/useAltTextSupported';
import { sendAttachments } from './attachments/sendAttachments';
import { tellRefused } from './attachments/useSelectedAttachments';
import { NO_AUTOCOMPLETE } from './autocomplete';
import type { ComposerInputHandle } from './ComposerInput';
import {
	useAlsoSendThreadToChannel,
	useBegun,
	useComposerAttachments,
	useComposerText,
	useMessageComposerApi
} from './composerStore';
import { DOUBLE_PRESS } from './constants';
import { areCommandsKnown, findCommand } from './findCommand';
import { mayRunCommand } from './mayRunCommand';
import { prepareQuoteMessage } from './prepareQuoteMessage';
import { useAlwaysSendsToChannel } from './SendThreadToChannel';

/** In milliseconds. A page that closes breaks off its requests first, and whatever it says of that is lost with it. */
const TIME_TO_CLOSE = 1000;

/** Decides what becomes of the text when the user sends it. */
export function useSendMessage(input: RefObject<ComposerInputHandle | null>): () => Promise<void> {
	const { rid, tmid, sharing, editRequest, onSendMessage, setQuotesAndText } = useRoomContext();
	const { setAlsoSendThreadToChannel, setAutocompleteParams } = useMessageComposerApi();
	const { addAttachments, clearAttachments } = useBegun().getState().actions;
	const composerText = useComposerText();
	const attachments = useComposerAttachments();
	const altTextSupported = useAltTextSupported();
	const alsoSendThreadToChannel = useAlsoSendThreadToChannel();
	const alwaysSendsToChannel = useAlwaysSendsToChannel();
	const workspace = useWorkspace();
	const action = useMessageAction();
	const actionStore = useMessageActionStore();
	const isDeciding = useRef(false);
	const editedAt = useRef(Number.NEGATIVE_INFINITY);

	return async function handleSendMessage() {
		// The second press is meant for the edit, not for the text that has just come back.
		const isDoublePress = action?.kind !== 'edit' && performance.now() - editedAt.current < DOUBLE_PRESS;
		if (!rid || isDeciding.current || isDoublePress) return;
		setAlsoSendThreadToChannel(alwaysSendsToChannel);
		setAutocompleteParams(NO_AUTOCOMPLETE);
		if (sharing) {
			onSendMessage?.();
			return;
		}

		const written = input.current?.getText() ?? '';
		// The field keeps a text until that is on its way: the page may close at any moment.
		const takeText = () => {
			if (input.current) return input.current.getTextAndClear();
			// Whoever leaves the room right after the press has sent it nevertheless.
			composerText.set('');
			void saveDraftMessage(rid, tmid, '', workspace.database);
			return written;
		};
		if (action?.kind !== 'edit' && attachments.some(({ canUpload }) => canUpload)) {
			await sendFiles(rid, takeText, action?.kind === 'quote' ? action.messageIds : []);
			return;
		}
		if (isEncryptionOff(workspace) && !(await decide(confirmOpenWriting(rid, workspace)))) return;

		if (action?.kind === 'edit') {
			editedAt.current = performance.now();
			await requestEdit({ id: action.messageId, msg: input.current?.getTextAndClear() ?? written, rid });
		} else if (attachments.length && !input.current?.getText()) {
			tellRefused(attachments);
		} else if (action?.kind === 'quote') {
			const links = await decide(prepareQuoteMessage(workspace, { text: '', messageIds: action.messageIds, tmid }));
			const quote = links + takeText();
			if (quote) onSendMessage?.(quote);
		} else {
			const line = input.current?.getText() ?? written;
			const [, name, parameters = ''] = /^\/(\S+)([\s\S]*)/.exec(line) ?? [];
			if (name && !(await decide(areCommandsKnown(workspace)))) return;
			// That may have taken a while, and what has been written meanwhile is no part of the command.
			if (name && input.current && input.current.getText() !== line) return;
			const command = name && (await decide(findCommand(name, workspace.database)));
			if (command && !(await decide(mayRunCommand(parameters.trim(), rid, workspace)))) return;
			const text = takeText();
			if (command) await runCommand(name, text, rid, command.appId);
			else if (text) onSendMessage?.(text, alsoSendThreadToChannel);
		}
	};

	/** What couldn't be sent may come back: the user has begun nothing else. */
	function isFree(): boolean {
		return !!input.current && !input.current.getText() && !actionStore.getState().action;
	}

	/** Until it is known what to do with the text, a second press means the same one. */
	function decide<Answer>(asking: Promise<Answer>): Promise<Answer> {
		isDeciding.current = true;
		return asking.finally(() => {
			isDeciding.current = false;
		});
	}

	/** From here on the room lists the files, with their text. What couldn't even be begun comes back into the composer. */
	async function sendFiles(room: string, takeText: () => string, messageIds: readonly string[]): Promise<void> {
		const sent = attachments.filter(({ canUpload }) => canUpload);
		const releaseLayout = keepLayout();
		// Whoever leaves the room from here on doesn't take them back.
		clearAttachments();
		const prepare = async () => {
			if (!(await confirmOpenWriting(room, workspace))) return null;
			return prepareQuoteMessage(workspace, { text: '', messageIds, tmid });
		};
		let links: string | null = null;
		try {
			links = await decide(prepare());
		} finally {
			if (links === null) addAttachments(sent);
			releaseLayout();
		}
		if (links === null) return;
		const text = takeText();
		const msg = links + text;
		const onUnsent = (file: ComposerAttachment) => {
			addAttachments([file]);
			if (file !== sent[0] || !text) return;
			if (isFree()) setQuotesAndText?.(text, messageIds);
			else tellUnsentText(text, file.filename ?? '');
		};
		const sending = sendAttachments({ attachments: sent, rid: room, tmid, workspace, altTextSupported, msg, onUnsent });
		if (messageIds.length) setQuotesAndText?.('', []);
		await sending;
	}

	async function requestEdit(edit: EditRequest): Promise<void> {
		const changes = input.current?.countChanges();
		try {
			await editRequest?.(edit);
		} catch (error) {
			log(error);
			const isGone = await isRemoved(edit.id, isAnswer(error));
			const reason = isGone ? i18n.t('Message_removed') : failureText(error);
			const { action: current, actions } = actionStore.getState();
			const isWritingOn = !input.current || current || input.current.countChanges() !== changes;
			if (isGone || isWritingOn) tellUnsentText(edit.msg, reason);
			else {
				showErrorAlert(reason, i18n.t('Oops'));
				actions.startEditing(edit.id, edit.msg);
			}
		}
	}

	async function isRemoved(id: string, isRefused: boolean): Promise<boolean> {
		const message = await findMessage(id, workspace.database, tmid);
		return !message || message.t === 'rm' || (isRefused && (await isMessageGone(id, workspace)));
	}

	async function runCommand(name: string, text: string, room: string, appId?: string | null): Promise<void> {
		const parameters = text.slice(name.length + 1).trim();
		const triggerId = generateTriggerId(appId ?? undefined);
		const forget = noteCommand(text, room, tmid, workspace.database);
		try {
			if (appId) await untilListening(workspace.client);
			await runSlashCommand(name, room, parameters, triggerId, tmid, workspace);
		} catch (error) {
			log(error);
			const isElsewhere = !workspace.isCurrent() && !hasReturned(workspace);
			if (isElsewhere) await addToDraft(text, room, tmid, workspace.database);
			else if (isFree()) {
				showErrorAlert(failureText(error), i18n.t('Oops'));
				// From here on the draft has it.
				input.current?.setInput(text, undefined, true);
			} else {
				tellUnsentText(text, failureText(error));
				await sleep(TIME_TO_CLOSE);
			}
		}
		forget();
	}
}
