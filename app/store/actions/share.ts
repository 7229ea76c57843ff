import type { LinkOf } from '@/lib/deepLinks';
import { SHARE } from '../actionTypes';

export const shareSetParams = (params: Partial<LinkOf<'shared'>>) => ({ type: SHARE.SET_PARAMS, params });
