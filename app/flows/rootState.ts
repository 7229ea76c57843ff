import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';

/** Whose end the screens of a session take over: those for shared content, where that is what waits. */
export const rootAfterLoading = ({ app }: RootState): RootEnum | undefined => {
	if (app.root === RootEnum.ROOT_LOADING) return RootEnum.ROOT_INSIDE;
	return app.root === RootEnum.ROOT_LOADING_SHARE_EXTENSION ? RootEnum.ROOT_SHARE_EXTENSION : undefined;
};

/** Content from another app is being shared. The session runs as usual, but its flows leave the screens alone. */
export const isSharing = ({ app }: RootState): boolean =>
	app.root === RootEnum.ROOT_SHARE_EXTENSION || app.root === RootEnum.ROOT_LOADING_SHARE_EXTENSION;
