import type { DeepLinkingParams } from '@/lib/deepLinks';
import { SHARE } from '../actionTypes';

export const shareSetParams = (params: Partial<DeepLinkingParams>) => ({ type: SHARE.SET_PARAMS, params });
