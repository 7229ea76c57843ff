/** The one sheet of the app, for what would take its place: it goes with the screen below it. */
import { useSyncExternalStore } from 'react';
import EventEmitter from '../signals/EventEmitter';

declare module '../signals/EventEmitter' {
	interface AppEvents {
		sheetOpened: [];
		sheetClosed: [];
	}
}

let isOpen = false;

export const isSheetOpen = (): boolean => isOpen;

export const useIsSheetOpen = (): boolean => useSyncExternalStore(listen, isSheetOpen);

function listen(onChange: () => void): () => void {
	const stops = [EventEmitter.on('sheetOpened', onChange), EventEmitter.on('sheetClosed', onChange)];
	return () => {
		for (const stop of stops) stop();
	};
}

/** The returned function tells that it has closed. */
export function noteSheet(): () => void {
	isOpen = true;
	EventEmitter.emit('sheetOpened');
	return () => {
		isOpen = false;
		EventEmitter.emit('sheetClosed');
	};
}
