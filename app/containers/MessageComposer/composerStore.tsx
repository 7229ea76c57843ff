/**
 * What the pieces of one composer share. A piece reads one field and is drawn again only when that field changes, so
 * that typing redraws next to nothing.
 */
import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import type { UploadFault } from '@/lib/canUploadFile';
import log from '@/lib/log';
import { deleteFile, forgetFile } from '@/platform/files/files';
import type { PickedFile } from '@/platform/files/pickerTypes';
import type { Recording } from '@/platform/sound/soundTypes';
import { keepBegun } from '../keepBegun';
import type { AutocompleteParams } from './autocomplete';
import { ComposerText } from './ComposerText';

/** A file that was picked and waits to be sent. Its path tells it from the others. */
export interface ComposerAttachment extends PickedFile {
	readonly canUpload?: boolean;
	/** The key of the text that says why it can't be uploaded. */
	readonly error?: UploadFault;
	readonly altText?: string;
	readonly description?: string;
}

interface ComposerState {
	/** The input or one of the composer's buttons has the focus. */
	focused: boolean;
	micOrSend: 'mic' | 'send';
	showMarkdownToolbar: boolean;
	alsoSendThreadToChannel: boolean;
	/** The user has said so for the reply being written. What is usual doesn't count then. */
	hasChosenChannel: boolean;
	recordingAudio: boolean;
	/** What has been said, once the microphone is off; a promise while the recorder still writes it down. */
	recording: Recording | Promise<Recording> | null;
	autocompleteParams: AutocompleteParams;
	attachments: readonly ComposerAttachment[];
	/** Nobody will come back for what is still here. */
	hasEnded: boolean;
	/** Never replaced, so that a component that only writes is never drawn again. */
	readonly actions: {
		setFocused(focused: boolean): void;
		setMicOrSend(micOrSend: 'mic' | 'send'): void;
		setMarkdownToolbar(showMarkdownToolbar: boolean): void;
		setAlsoSendThreadToChannel(alsoSendThreadToChannel: boolean, hasChosenChannel?: boolean): void;
		/** What was recorded until now is the caller's. */
		setRecordingAudio(recordingAudio: boolean): void;
		/**
		 * Opens the recorder, with what has been said already if it is given. Not in the place of a message that has been begun
		 * meanwhile, as while the microphone was asked for.
		 */
		startRecording(recording?: Recording): void;
		/** Keeps what the recorder writes, for as long as the user wants to record. Rejects when it writes nothing. */
		keepRecording(recording: Promise<Recording>): Promise<void>;
		setAutocompleteParams(autocompleteParams: AutocompleteParams): void;
		/** A file that is there already doesn't come a second time. */
		addAttachments(added: readonly ComposerAttachment[]): void;
		updateAttachment(path: string, changes: Partial<ComposerAttachment>): void;
		removeAttachment(path: string): void;
		/** For the room's uploads. Those that can't be uploaded go. */
		clearAttachments(): void;
		/** Files may still come in afterwards, as from a camera that was open. */
		end(): void;
	};
}

export const createComposerStore = () =>
	createStore<ComposerState>((set, get) => ({
		focused: false,
		micOrSend: 'mic',
		showMarkdownToolbar: false,
		alsoSendThreadToChannel: false,
		hasChosenChannel: false,
		recordingAudio: false,
		recording: null,
		autocompleteParams: { text: '', type: null },
		attachments: [],
		hasEnded: false,
		actions: {
			setFocused: focused => set({ focused }),
			setMicOrSend: micOrSend => set({ micOrSend }),
			setMarkdownToolbar: showMarkdownToolbar => set({ showMarkdownToolbar }),
			setAlsoSendThreadToChannel: (alsoSendThreadToChannel, hasChosenChannel = false) =>
				set({ alsoSendThreadToChannel, hasChosenChannel }),
			setRecordingAudio: recordingAudio => set({ recordingAudio, recording: null }),
			startRecording: (recording?: Recording) => {
				const { hasEnded, micOrSend, attachments, recordingAudio } = get();
				const isFree = !hasEnded && micOrSend === 'mic' && attachments.length === 0;
				if (isFree && !recordingAudio) set({ recordingAudio: true, recording: recording ?? null });
			},
			keepRecording: async writing => {
				set({ recording: writing });
				const recording = await writing;
				if (get().recording === writing) set({ recording });
				else await deleteFile(recording.uri);
			},
			setAutocompleteParams: autocompleteParams => set({ autocompleteParams }),
			addAttachments: added => {
				const { attachments, hasEnded } = get();
				const others = added.filter(({ path }) => !attachments.some(file => file.path === path));
				if (hasEnded) giveBack(others);
				else set({ attachments: [...attachments, ...others] });
			},
			updateAttachment: (path, changes) =>
				set(({ attachments }) => ({
					attachments: attachments.map(file => (file.path === path ? { ...file, ...changes } : file))
				})),
			removeAttachment: path => {
				const { attachments } = get();
				giveBack(attachments.filter(file => file.path === path));
				set({ attachments: attachments.filter(file => file.path !== path) });
			},
			clearAttachments: () => {
				giveBack(get().attachments.filter(({ canUpload }) => !canUpload));
				set({ attachments: [] });
			},
			end: () => {
				const { attachments, recording } = get();
				giveBack(attachments);
				if (recording && 'uri' in recording) deleteFile(recording.uri).catch(log);
				set({ hasEnded: true, attachments: [], recordingAudio: false, recording: null });
			}
		}
	}));

/** The browser holds a chosen file in memory, and a phone's pickers leave copies, until somebody says that it isn't needed. */
function giveBack(files: readonly ComposerAttachment[]): void {
	for (const { path } of files) forgetFile(path).catch(log);
}

interface Composer {
	readonly store: StoreApi<ComposerState>;
	readonly text: ComposerText;
}

function createComposer(): Composer {
	const store = createComposerStore();
	const { setMicOrSend } = store.getState().actions;
	return { store, text: new ComposerText(isFilled => setMicOrSend(isFilled ? 'send' : 'mic')) };
}

const ComposerContext = createContext<Composer | null>(null);

/**
 * Gives a composer its state, unless the screen around it has one. A room's screen keeps words, files and recordings also
 * while nobody may write there for a moment. The next screen finds only the words, among the drafts.
 */
export function MessageComposerProvider({ children }: { children: ReactNode }) {
	const isProvided = useContext(ComposerContext) !== null;
	return isProvided ? children : <OwnComposer>{children}</OwnComposer>;
}

function OwnComposer({ children }: { children: ReactNode }) {
	const [composer] = useState(createComposer);
	useEffect(() => {
		const { store } = composer;
		// React may run this twice during development.
		store.setState({ hasEnded: false });
		let release: (() => void) | undefined;
		const stop = store.subscribe(({ recordingAudio, attachments }) => {
			const isNeeded = recordingAudio || attachments.length > 0;
			if (isNeeded) {
				release ??= keepBegun();
			} else {
				release?.();
				release = undefined;
			}
		});
		return () => {
			stop();
			release?.();
			store.getState().actions.end();
		};
	}, [composer]);
	return <ComposerContext value={composer}>{children}</ComposerContext>;
}

function useComposer(): Composer {
	const composer = useContext(ComposerContext);
	if (!composer) throw new Error('MessageComposer hooks must be used within a MessageComposerProvider');
	return composer;
}

const useComposerStore = <Value,>(select: (state: ComposerState) => Value): Value =>
	useStore(useComposer().store, select);

/** For what has to know how things stand after a wait. */
export const useComposerState = (): (() => ComposerState) => useComposer().store.getState;

export const useComposerText = (): ComposerText => useComposer().text;
export const useMessageComposerApi = () => useComposerStore(state => state.actions);
export const useFocused = () => useComposerStore(state => state.focused);
export const useMicOrSend = () => useComposerStore(state => state.micOrSend);
export const useShowMarkdownToolbar = () => useComposerStore(state => state.showMarkdownToolbar);
export const useAlsoSendThreadToChannel = () => useComposerStore(state => state.alsoSendThreadToChannel);
export const useRecordingAudio = () => useComposerStore(state => state.recordingAudio);
export const useKeptRecording = () => useComposerStore(state => state.recording);
export const useAutocompleteParams = () => useComposerStore(state => state.autocompleteParams);
export const useAutocompleteType = () => useComposerStore(state => state.autocompleteParams.type);
export const useComposerAttachments = () => useComposerStore(state => state.attachments);
