/**
 * What somebody has begun in a room or a thread and no draft can hold: picked files, a recording, the correction of a message.
 * It waits in memory for the next screen of that place, also while they are in another workspace, until it is sent or given up.
 */
import { createStore, type StoreApi } from 'zustand';
import i18n from '@/i18n';
import type { UploadFault } from '@/lib/canUploadFile';
import log from '@/lib/log';
import { deleteFile, forgetFile } from '@/platform/files/files';
import type { PickedFile } from '@/platform/files/pickerTypes';
import type { Recording } from '@/platform/sound/soundTypes';

/** A file that was picked and waits to be sent. Its path tells it from the others. */
export interface ComposerAttachment extends PickedFile {
	readonly canUpload?: boolean;
	/** The key of the text that says why it can't be uploaded. */
	readonly error?: UploadFault;
	readonly altText?: string;
	readonly description?: string;
}

interface Correction {
	readonly messageId: string;
	/** What the user has made of the message so far. */
	readonly text: string;
}

interface BegunState {
	attachments: readonly ComposerAttachment[];
	recordingAudio: boolean;
	/** What has been said, once the microphone is off; a promise while the recorder still writes it down. */
	recording: Recording | Promise<Recording> | null;
	/** While no composer shows it. */
	correction: Correction | null;
	/** Tells what stands in the composer that shows one, if its user has changed anything. */
	readCorrection: () => string | undefined;
	/** Nobody will come back for what is still here. */
	hasEnded: boolean;
	readonly actions: {
		/** A file that is there already doesn't come a second time. */
		addAttachments(added: readonly ComposerAttachment[]): void;
		updateAttachment(path: string, changes: Partial<ComposerAttachment>): void;
		removeAttachment(path: string): void;
		/** For the room's uploads. Those that can't be uploaded go. */
		clearAttachments(): void;
		/** Opens the recorder, with what has been said already if it is given. */
		startRecording(recording?: Recording): void;
		/** Keeps what the recorder writes, for as long as the user wants to record. Rejects when it writes nothing. */
		keepRecording(recording: Promise<Recording>): Promise<void>;
		/** Closes the recorder. What was recorded until now is the caller's. */
		takeRecording(): void;
		showCorrection(read?: () => string | undefined): void;
		keepCorrection(correction: Correction | null): void;
		/** Files may still come in afterwards, as from a camera that was open. */
		end(): void;
	};
}

export type Begun = StoreApi<BegunState>;

const nothing = () => undefined;

const NOTHING = {
	attachments: [],
	recordingAudio: false,
	recording: null,
	correction: null,
	readCorrection: nothing
} as const;

export const createBegun = (): Begun =>
	createStore<BegunState>((set, get) => ({
		...NOTHING,
		hasEnded: false,
		actions: {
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
			startRecording: recording => {
				const { hasEnded, recordingAudio } = get();
				if (!hasEnded && !recordingAudio) set({ recordingAudio: true, recording: recording ?? null });
			},
			keepRecording: async writing => {
				set({ recording: writing });
				const recording = await writing;
				if (get().recording === writing) set({ recording });
				else await deleteFile(recording.uri);
			},
			takeRecording: () => set({ recordingAudio: false, recording: null }),
			showCorrection: (readCorrection = nothing) => set({ readCorrection }),
			keepCorrection: correction => set({ correction }),
			end: () => {
				const { attachments, recording } = get();
				giveBack(attachments);
				if (recording && 'uri' in recording) deleteFile(recording.uri).catch(log);
				set({ ...NOTHING, hasEnded: true });
			}
		}
	}));

/** The browser holds a chosen file in memory, and a phone's pickers leave copies, until somebody says that it isn't needed. */
function giveBack(files: readonly ComposerAttachment[]): void {
	for (const { path } of files) forgetFile(path).catch(log);
}

/** By workspace, room and thread: rooms of two workspaces may have the same id. */
const places = new Map<string, Begun>();

const keyOf = (server: string, rid = '', tmid = ''): string => [server, rid, tmid].filter(Boolean).join(' ');

/** The same for all screens of the room, or of the thread. */
export function begunAt(server: string, rid: string, tmid?: string): Begun {
	const key = keyOf(server, rid, tmid);
	const begun = places.get(key) ?? createBegun();
	places.set(key, begun);
	return begun;
}

const isAt = (place: string, key: string): boolean => key === place || key.startsWith(`${place} `);

/** In the room and its threads; without a room anywhere in the workspace, and without that anywhere. */
function findBegun(server = '', rid?: string, tmid?: string): Begun[] {
	const start = keyOf(server, rid, tmid);
	return [...places].filter(([key]) => !start || isAt(start, key)).map(([, begun]) => begun);
}

const correctionOf = ({ correction, readCorrection }: BegunState) => correction?.text ?? readCorrection();

export const hasBegun = (server?: string, rid?: string): boolean =>
	findBegun(server, rid).some(begun => {
		const { attachments, recordingAudio } = begun.getState();
		return attachments.length > 0 || recordingAudio || correctionOf(begun.getState()) !== undefined;
	});

/** By what the user would know it. */
export const namesOfBegun = (server: string, rid?: string, tmid?: string): string[] =>
	findBegun(server, rid, tmid).flatMap(begun => {
		const { attachments, recording } = begun.getState();
		const files = attachments.map(({ filename }) => filename);
		return [correctionOf(begun.getState()), ...files, recording && i18n.t('Audio')].flatMap(name => name || []);
	});

/** The threads of a room where something may wait. */
export const threadsOfBegun = (server: string, rid: string): string[] =>
	[...places.keys()].flatMap(key => {
		const room = `${keyOf(server, rid)} `;
		return key.startsWith(room) ? key.slice(room.length) : [];
	});

/** The user has lost the room or the thread, signs out, or doesn't want it any more. */
export function forgetBegun(server?: string, rid?: string, tmid?: string): void {
	for (const begun of findBegun(server, rid, tmid)) begun.getState().actions.end();
	for (const [key, begun] of places) if (begun.getState().hasEnded) places.delete(key);
}

/** The workspace has signed the user out, and asks them to come back: until then nobody finds it. */
export function keepBegunFor(userId: string, server: string): void {
	for (const [key, begun] of [...places]) {
		if (!isAt(server, key)) continue;
		places.delete(key);
		places.set(`${userId} ${key}`, begun);
	}
}

/** For whoever has just signed in. What somebody else has begun there goes. */
export function giveBackBegun(userId: string, server: string): void {
	for (const [key, begun] of [...places]) {
		const owner = key.slice(0, key.indexOf(' '));
		const place = key.slice(owner.length + 1);
		if (!isAt(server, place)) continue;
		places.delete(key);
		if (owner === userId) places.set(place, begun);
		else begun.getState().actions.end();
	}
}
