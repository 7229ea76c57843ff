import i18n from '@/i18n';
import { showToast } from '@/lib/toast';
import { copyText } from '@/platform/clipboard';
import { alert } from '@/platform/window/alert';
import { tellFailure } from './alerts';

/** For a text that the workspace hasn't taken and that has no place on the screen any more: here it can be copied. */
export function tellUnsentText(text: string, reason: string): void {
	const copy = () =>
		copyText(text)
			.then(() => showToast(i18n.t('Copied_to_clipboard')))
			.catch(tellFailure);
	const words = text && `\n\n${text}`;
	alert(i18n.t('Oops'), `${reason}${words}`, [
		...(text ? [{ text: i18n.t('Copy'), onPress: copy }] : []),
		{ text: 'OK' }
	]);
}
