/** The one sheet of the app, for what would take its place: it goes with the screen below it. */
import { emitter } from '../emitter';

let isOpen = false;

export const isSheetOpen = (): boolean => isOpen;

/** The returned function tells that it has closed. */
export function noteSheet(): () => void {
	isOpen = true;
	return () => {
		isOpen = false;
		emitter.emit('sheetClosed');
	};
}
