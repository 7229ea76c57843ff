/** The one sheet of the app, for what would take its place: it goes with the screen below it. */
import { useSyncExternalStore } from 'react';
import { emitter } from '../emitter';

let isOpen = false;

export const isSheetOpen = (): boolean => isOpen;

export const useIsSheetOpen = (): boolean => useSyncExternalStore(listen, isSheetOpen);

function listen(onChange: () => void): () => void {
	emitter.on('sheetOpened', onChange);
	emitter.on('sheetClosed', onChange);
	return () => {
		emitter.off('sheetOpened', onChange);
		emitter.off('sheetClosed', onChange);
	};
}

/** The returned function tells that it has closed. */
export function noteSheet(): () => void {
	isOpen = true;
	emitter.emit('sheetOpened');
	return () => {
		isOpen = false;
		emitter.emit('sheetClosed');
	};
}
