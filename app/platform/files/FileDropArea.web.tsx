import { type CSSProperties, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { pickedFile } from './pickedFile.web';
import type { FileDropAreaProps } from './pickerTypes';

/** Takes files that are dropped or pasted anywhere in the view around it, which shows a frame meanwhile. */
export function FileDropArea({ onFiles, color }: FileDropAreaProps) {
	const frame = useRef<HTMLDivElement>(null);
	const [isOver, setIsOver] = useState(false);
	const take = useRef(onFiles);
	useLayoutEffect(() => {
		take.current = onFiles;
	});

	useEffect(() => {
		const around = frame.current?.parentElement;
		if (!around) return;

		async function receive(event: Event, transfer: DataTransfer | null): Promise<void> {
			const files = filesIn(transfer);
			if (!files.length) return;
			event.preventDefault();
			take.current(await Promise.all(files.map(pickedFile)));
		}

		function onDragOver(event: DragEvent): void {
			if (!bringsFiles(event)) return;
			event.preventDefault();
			setIsOver(true);
		}

		function onDragLeave({ relatedTarget }: DragEvent): void {
			if (!(relatedTarget instanceof Node && around?.contains(relatedTarget))) setIsOver(false);
		}

		function onDrop(event: DragEvent): void {
			setIsOver(false);
			void receive(event, event.dataTransfer);
		}

		function onPaste(event: ClipboardEvent): void {
			// A text that was copied with its looks comes with a picture of itself.
			if (!event.clipboardData?.types.includes('text/plain')) void receive(event, event.clipboardData);
		}

		around.addEventListener('dragover', onDragOver);
		around.addEventListener('dragleave', onDragLeave);
		around.addEventListener('drop', onDrop);
		around.addEventListener('paste', onPaste);
		return () => {
			around.removeEventListener('dragover', onDragOver);
			around.removeEventListener('dragleave', onDragLeave);
			around.removeEventListener('drop', onDrop);
			around.removeEventListener('paste', onPaste);
		};
	}, []);

	return (
		<div ref={frame} aria-hidden style={{ ...frameStyle, display: isOver ? 'block' : 'none', borderColor: color }} />
	);
}

/** A folder comes as a file that nobody can read. */
function filesIn(transfer: DataTransfer | null): File[] {
	return [...(transfer?.items ?? [])].flatMap(item => {
		const file = item.webkitGetAsEntry?.()?.isDirectory ? null : item.getAsFile();
		return file ?? [];
	});
}

const frameStyle: CSSProperties = {
	position: 'absolute',
	inset: 8,
	zIndex: 1,
	border: '3px dashed',
	borderRadius: 12,
	pointerEvents: 'none'
};

const bringsFiles = ({ dataTransfer }: DragEvent) => !!dataTransfer?.types.includes('Files');

// Dropped beside all such areas, a file would be opened by the browser in place of the app.
for (const type of ['dragover', 'drop'] as const) {
	window.addEventListener(type, event => {
		if (event.defaultPrevented || !bringsFiles(event)) return;
		event.preventDefault();
		if (event.dataTransfer) event.dataTransfer.dropEffect = 'none';
	});
}
