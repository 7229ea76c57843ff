/**
 * What the pieces of one composer share. A piece reads one field and is drawn again only when that field changes, so
 * that typing redraws next to nothing.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import { useWorkspace } from '@/server/useWorkspace';
import { type Begun, begunAt, createBegun } from '@/services/messages/sending/begun';
import type { AutocompleteParams } from './autocomplete';
import { ComposerText } from './ComposerText';

interface ComposerState {
	/** The input or one of the composer's buttons has the focus. */
	focused: boolean;
	micOrSend: 'mic' | 'send';
	showMarkdownToolbar: boolean;
	alsoSendThreadToChannel: boolean;
	/** The user has said so for the reply being written. What is usual doesn't count then. */
	hasChosenChannel: boolean;
	autocompleteParams: AutocompleteParams;
	/** Never replaced, so that a component that only writes is never drawn again. */
	readonly actions: {
		setFocused(focused: boolean): void;
		setMicOrSend(micOrSend: 'mic' | 'send'): void;
		setMarkdownToolbar(showMarkdownToolbar: boolean): void;
		setAlsoSendThreadToChannel(alsoSendThreadToChannel: boolean, hasChosenChannel?: boolean): void;
		setAutocompleteParams(autocompleteParams: AutocompleteParams): void;
	};
}

const createComposerStore = () =>
	createStore<ComposerState>(set => ({
		focused: false,
		micOrSend: 'mic',
		showMarkdownToolbar: false,
		alsoSendThreadToChannel: false,
		hasChosenChannel: false,
		autocompleteParams: { text: '', type: null },
		actions: {
			setFocused: focused => set({ focused }),
			setMicOrSend: micOrSend => set({ micOrSend }),
			setMarkdownToolbar: showMarkdownToolbar => set({ showMarkdownToolbar }),
			setAlsoSendThreadToChannel: (alsoSendThreadToChannel, hasChosenChannel = false) =>
				set({ alsoSendThreadToChannel, hasChosenChannel }),
			setAutocompleteParams: autocompleteParams => set({ autocompleteParams })
		}
	}));

interface Composer {
	readonly store: StoreApi<ComposerState>;
	readonly text: ComposerText;
	/** Other screens of the same place have it, too. */
	readonly begun: Begun;
}

function createComposer(begun: Begun): Composer {
	const store = createComposerStore();
	const { setMicOrSend } = store.getState().actions;
	return { store, text: new ComposerText(isFilled => setMicOrSend(isFilled ? 'send' : 'mic')), begun };
}

const ComposerContext = createContext<Composer | null>(null);

interface MessageComposerProviderProps {
	/** Where files, recordings and corrections wait for the next screen. It finds the words among the drafts. */
	rid?: string;
	tmid?: string;
	children: ReactNode;
}

/**
 * Gives a composer its state, unless the screen around it has one. A room's screen keeps it also while nobody may write
 * there for a moment.
 */
export function MessageComposerProvider(props: MessageComposerProviderProps) {
	const isProvided = useContext(ComposerContext) !== null;
	return isProvided ? props.children : <OwnComposer {...props} />;
}

function OwnComposer({ rid, tmid, children }: MessageComposerProviderProps) {
	const { server } = useWorkspace();
	const [composer] = useState(() => createComposer(rid ? begunAt(server, rid, tmid) : createBegun()));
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
export const useAutocompleteParams = () => useComposerStore(state => state.autocompleteParams);
export const useAutocompleteType = () => useComposerStore(state => state.autocompleteParams.type);

export const useBegun = (): Begun => useComposer().begun;
export const useRecordingAudio = () => useStore(useBegun(), state => state.recordingAudio);
export const useKeptRecording = () => useStore(useBegun(), state => state.recording);
export const useComposerAttachments = () => useStore(useBegun(), state => state.attachments);
