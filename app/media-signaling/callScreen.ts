/** The screen of the running call. */
import { NavigationService, waitForNavigationReady, waitForScreen } from '@/lib/navigation/navigationService';

const NAME = 'CallView';

export const callScreen = {
	isShown: (): boolean => NavigationService.getCurrentRoute()?.name === NAME,

	/** The app may still be loading, and the call may be over once it has screens. */
	async open(isWanted: () => boolean): Promise<void> {
		await waitForNavigationReady();
		await waitForScreen(NAME);
		if (isWanted()) show();
	},

	/** Whatever the user reads or writes meanwhile stays open. */
	close(): void {
		if (callScreen.isShown()) NavigationService.back();
	}
};

/** A call comes to the front wherever the user has gone meanwhile. */
function show(): void {
	if (!callScreen.isShown()) NavigationService.navigate(NAME);
}
