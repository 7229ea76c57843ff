import i18n, { type MessageKey } from '@/i18n';
import { openAppSettings } from '@/platform/appSettings';

/** What somebody does who has refused something before. `onDevice` names the system's settings, which a browser lacks. */
export const howToAllow = (onDevice: MessageKey): string => i18n.t(openAppSettings ? onDevice : 'Allow_in_browser');
