/** As senders call them, and as they are registered. */
const VIDEO_TYPES = ['video/quicktime', 'video/mp4', 'video/3gp', 'video/3gpp', 'video/mkv', 'video/x-matroska'];

/** Whether the app itself plays videos of this type. */
export const canPlayVideo = (type: string): boolean => VIDEO_TYPES.includes(type);
