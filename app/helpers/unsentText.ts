/** For texts that the workspace hasn't taken and that have no place on the screen any more: they can at least be copied. */
import i18n from '@/i18n';
import { copyText } from '@/platform/clipboard';
import { alert } from '@/platform/window/alert';
import { tellFailure } from './alerts';

export const copyButton = (text: string) => ({
	text: i18n.t('Copy_my_text'),
	onPress: () => void copyText(text).catch(tellFailure)
});

export function tellUnsentText(text: string, reason: string): void {
	const message = [reason, text].filter(Boolean).join('\n\n');
	alert(i18n.t('Oops'), message, [{ text: 'OK' }, ...(text ? [copyButton(text)] : [])], { cancelable: true });
}
