/**
 * The screen of the running call. Whoever has one offers it at the start of the app: without a screen nobody could end a
 * call, so none is placed or taken.
 */
import { NavigationService, waitForNavigationReady } from '@/lib/navigation/navigationService';

const NAME = 'CallView';

let openScreen: (() => void) | undefined;

export const callScreen = {
	offer(open: () => void): void {
		openScreen = open;
	},

	isOffered: (): boolean => openScreen !== undefined,

	isShown: (): boolean => NavigationService.getCurrentRoute()?.name === NAME,

	/** The navigator may not be there yet, and the call may be over once it is. */
	async open(isWanted: () => boolean): Promise<void> {
		await waitForNavigationReady();
		if (isWanted() && !callScreen.isShown()) openScreen?.();
	},

	/** Whatever the user reads or writes meanwhile stays open. */
	close(): void {
		if (callScreen.isShown()) NavigationService.back();
	}
};
