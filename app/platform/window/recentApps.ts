import { findNativeModule } from '../nativeModule';

/** Our own module in `modules/recent-apps`. */
const recentApps = findNativeModule<{ showPicture(isShown: boolean): void }>('RecentApps');

/** Whether the system's list of recent apps may show what was on the screen last. Browsers have no such list. */
export const showInRecentApps = (isShown: boolean): void => recentApps?.showPicture(isShown);
