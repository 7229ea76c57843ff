import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';

/** The user is adding another workspace, while this one stays connected for the way back. */
export const isAddingBeside =
	(address: string) =>
	({ app, server }: RootState): boolean =>
		app.root === RootEnum.ROOT_OUTSIDE && server.previousServer === address;

export const isRootLoading = ({ app }: RootState): boolean => app.root === RootEnum.ROOT_LOADING;

/** Content from another app is being shared. The session runs as usual, but its flows leave the screens alone. */
export const isSharing = ({ app }: RootState): boolean =>
	app.root === RootEnum.ROOT_SHARE_EXTENSION || app.root === RootEnum.ROOT_LOADING_SHARE_EXTENSION;
