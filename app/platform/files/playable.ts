import { VIDEO_TYPES } from './videoTypes';

/** Whether the app itself plays videos of this type. */
export const canPlayVideo = (type: string): boolean => VIDEO_TYPES.includes(type);
