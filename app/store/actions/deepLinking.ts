import type { DeepLinkingParams } from '@/lib/deepLinks';
import { DEEP_LINKING } from '../actionTypes';
import type { VideoConfPush } from '../types';

export const deepLinkingOpen = (params: DeepLinkingParams) => ({ type: DEEP_LINKING.OPEN, params });

export const deepLinkingClickCallPush = (params: VideoConfPush) => ({ type: DEEP_LINKING.OPEN_VIDEO_CONF, params });
