import type { SharedContent } from '@/lib/addresses/deepLinks';
import { SHARE } from '../actionTypes';

/** Another app has handed this over, to go into a room. */
export const shareRequest = (content: SharedContent) => ({ type: SHARE.REQUEST, content });

export interface ShareParams extends SharedContent {
	/** Its files are still on their way. */
	readonly isComing?: boolean;
	/** The user has changed the text, and then gone back to choose another room. */
	readonly isWritten?: boolean;
}

/** Without any content: nobody has to keep it any more. */
export const shareSetParams = (params: ShareParams) => ({ type: SHARE.SET_PARAMS, params });

/** The content is meant for another workspace than the one in use. */
export const shareSelectServer = (server: string) => ({ type: SHARE.SELECT_SERVER, server });
