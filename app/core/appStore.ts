/** The one store of this process. It exists before the first component does. */
import UserPreferences from '@/database/userPreferences';
import { setLanguage } from '@/i18n';
import { NavigationService } from '@/lib/navigation/navigationService';
import { offerToTests } from '@/platform/testDoubles';
import { initStore } from '@/store/holder';
import { createAppStore } from './createStore';

export const appStore = createAppStore();
initStore(appStore);
offerToTests('store', appStore);
offerToTests('preferences', UserPreferences);
offerToTests('setLanguage', setLanguage);
offerToTests('navigation', NavigationService);
