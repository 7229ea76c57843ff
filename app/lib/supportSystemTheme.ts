import { systemVersion } from '@/platform/device';

/** Older systems have no light and dark scheme of their own that the app could follow. */
export const supportSystemTheme = (): boolean => Number.parseInt(systemVersion, 10) >= 10;
