/** What the app's own player plays everywhere: as senders call these types, and as they are registered. */
export const VIDEO_TYPES = ['video/quicktime', 'video/mp4', 'video/3gp', 'video/3gpp', 'video/mkv', 'video/x-matroska'];
