import UserPreferences from '@/database/userPreferences';
import type { MediaType } from '@/helpers/fileNames';
import { store } from '@/store/holder';

export type AutoDownloadKey = `${MediaType}PreferenceDownload`;

/** When the media of a kind are downloaded by themselves. Anything else means never. */
export const AUTO_DOWNLOAD_DEFAULTS = {
	imagePreferenceDownload: 'wifi_mobile_data',
	videoPreferenceDownload: 'wifi',
	audioPreferenceDownload: 'wifi'
} as const satisfies Record<AutoDownloadKey, string>;

/** Whether they may be now. */
export function fetchAutoDownloadEnabled(key: AutoDownloadKey): boolean {
	const rule = UserPreferences.getString(key) || AUTO_DOWNLOAD_DEFAULTS[key];
	return rule === 'wifi_mobile_data' || (rule === 'wifi' && store.getState().app.netInfoState === 'wifi');
}
