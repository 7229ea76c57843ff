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

/** A cable costs no more than Wi-Fi. */
const FREE_NETWORKS: readonly string[] = ['wifi', 'ethernet'];

/** Whether they may be now. */
export function fetchAutoDownloadEnabled(key: AutoDownloadKey): boolean {
	const rule = UserPreferences.getString(key) || AUTO_DOWNLOAD_DEFAULTS[key];
	const isFree = FREE_NETWORKS.includes(store.getState().app.netInfoState ?? '');
	return rule === 'wifi_mobile_data' || (rule === 'wifi' && isFree);
}
