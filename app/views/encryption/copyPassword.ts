import i18n from '@/i18n';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';

/** Nothing is said when there is nothing to copy. */
export function copyPassword(password: string): void {
	if (!password) return;
	copyText(password).then(() => showToast(i18n.t('Copied_to_clipboard')), log);
}
