import EventEmitter from './EventEmitter';

/** The event that a toast host shows. */
export const LISTENER = 'Toast';

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		[LISTENER]: [{ readonly message: string }];
	}
}

/** Shows a text for a moment, above whatever is open. It comes translated. */
export function showToast(message: string): void {
	EventEmitter.emit(LISTENER, { message });
}
