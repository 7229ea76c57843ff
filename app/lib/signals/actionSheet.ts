import EventEmitter from './EventEmitter';

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		HIDE_ACTION_SHEET: [];
	}
}

/** For code that knows of no components. Nothing happens while no sheet is open. */
export const hideActionSheet = (): void => EventEmitter.emit('HIDE_ACTION_SHEET');
