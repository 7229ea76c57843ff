/** This build joins no video conferences, so a call that the user takes counts as missed. */
import i18n from '@/i18n';
import { showToast } from '@/lib/toast';

interface Devices {
	readonly cam: boolean;
	readonly mic: boolean;
}

export async function videoConfJoin(_callId: string, _devices: Devices): Promise<void> {
	showToast(i18n.t('Missed_call'));
}
