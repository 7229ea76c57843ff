import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';

export const isRootLoading = ({ app }: RootState): boolean => app.root === RootEnum.ROOT_LOADING;

/** Content from another app is being shared. The session runs as usual, but its flows leave the screens alone. */
export const isSharing = ({ app }: RootState): boolean =>
	app.root === RootEnum.ROOT_SHARE_EXTENSION || app.root === RootEnum.ROOT_LOADING_SHARE_EXTENSION;
