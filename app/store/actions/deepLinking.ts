import type { AppLink } from '@/lib/addresses/deepLinks';
import { DEEP_LINKING } from '../actionTypes';
import type { AcceptedCall, VideoConfPush } from '../types';

/** Without a link: the user has opened one that leads nowhere. */
export const deepLinkingOpen = (link: AppLink | null) => ({ type: DEEP_LINKING.OPEN, link });

export const deepLinkingClickCallPush = (params: VideoConfPush) => ({ type: DEEP_LINKING.OPEN_VIDEO_CONF, params });

export const deepLinkingOpenCall = (call: AcceptedCall) => ({ type: DEEP_LINKING.OPEN_CALL, call });
