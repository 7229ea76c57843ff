/** The one store of this process. It exists before the first component does. */
import { offerToTests } from '@/platform/testDoubles';
import { initStore } from '@/store/holder';
import { createAppStore } from './createStore';

export const appStore = createAppStore();
initStore(appStore);
offerToTests('store', appStore);
