import { useRef, useState } from 'react';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import type { KnownRoom } from '@/views/roomInfo/params';
import { useUploadCheck } from './useUploadCheck';

/** What goes into the room: the files with a caption for each, or a text alone. `begun` is the text that comes with them. */
export function useContent(room: KnownRoom, attachments: readonly ComposerAttachment[], begun: string) {
	const check = useUploadCheck(room);
	const composer = useRef<MessageComposerHandle>(null);
	const [text, setText] = useState(begun);
	// The text would stay behind with a file that can't be sent.
	const [first] = useState(() => attachments.find(file => check(file).canUpload) ?? attachments[0]);
	const [files, setFiles] = useState<readonly ComposerAttachment[]>(() =>
		attachments.map(file => (file === first ? { ...file, description: begun } : file))
	);
	const [shownPath, setShownPath] = useState(first?.path);
	/** The file with the text from the beginning. Whoever takes it out may still want to say that. */
	const [begunPath, setBegunPath] = useState(first?.path);
	const checked = files.map(check);

	const captionOf = (list: readonly ComposerAttachment[], path?: string) =>
		list.find(file => file.path === path)?.description ?? '';

	/** The composer alone knows what has been written to the file that is shown. */
	function withCaption(): readonly ComposerAttachment[] {
		const description = composer.current?.getText();
		return description === undefined
			? files
			: files.map(file => (file.path === shownPath ? { ...file, description } : file));
	}

	const update = (path: string | undefined, changes: Partial<ComposerAttachment>) =>
		setFiles(known => known.map(file => (file.path === path ? { ...file, ...changes } : file)));

	function show(list: readonly ComposerAttachment[], path?: string): void {
		setFiles(list);
		setShownPath(path);
		composer.current?.setInput(captionOf(list, path));
	}

	const { keepCaption } = useStableHandlers({
		/** The composer goes: nobody can write in the room at the moment, or the user has just taken out the last file. */
		keepCaption: () => update(shownPath, { description: captionOf(withCaption(), shownPath) })
	});

	return {
		composer,
		text,
		setText,
		files: checked,
		/** The file that is shown. */
		selected: checked.find(({ path }) => path === shownPath),
		select: (path: string) => show(withCaption(), path),
		update,
		show,
		remove(path: string): void {
			const all = withCaption();
			const rest = all.filter(file => file.path !== path);
			const place = all.findIndex(file => file.path === path);
			const next = path === shownPath ? (rest[place] ?? rest[place - 1])?.path : shownPath;
			if (!rest.length) setText(captionOf(all, path) || text);
			const isBegun = begun !== '' && path === begunPath;
			if (isBegun) setBegunPath(next);
			const withWords = (file: ComposerAttachment) => ({
				...file,
				description: [captionOf(all, path), file.description].filter(Boolean).join('\n\n')
			});
			show(
				rest.map(file => (isBegun && file.path === next ? withWords(file) : file)),
				next
			);
		},
		/** As they would be sent now. */
		current: () => withCaption().map(check),
		words: () =>
			(files.length ? withCaption().map(({ description }) => description) : [text]).filter(Boolean).join('\n\n'),
		isChanged(): boolean {
			if (!files.length) return text !== begun;
			const given = (path: string) => (path === begunPath ? begun : '');
			return withCaption().some(({ path, description = '' }) => description !== given(path));
		},
		/** For a composer that begins. */
		fillComposer: () => composer.current?.setInput(captionOf(files, shownPath)),
		keepCaption
	};
}
