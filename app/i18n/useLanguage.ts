import { useSyncExternalStore } from 'react';
import i18n, { onLanguageSwitch } from './index';

/** Has the component drawn anew in each language that the app speaks from now on. */
export const useLanguage = (): string => useSyncExternalStore(onLanguageSwitch, () => i18n.locale);
