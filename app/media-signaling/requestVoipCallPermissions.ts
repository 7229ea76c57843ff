import { showErrorAlert } from '@/helpers/alerts';
import { howToAllow } from '@/helpers/howToAllow';
import i18n from '@/i18n';
import { askForMicrophone } from '@/platform/sound/recording';

/** Whether calls may use the microphone. The user hears how to allow it when not. */
export async function requestVoipCallPermissions(): Promise<boolean> {
	if ((await askForMicrophone()) === 'granted') return true;
	explainMicrophone();
	return false;
}

export function explainMicrophone(): void {
	showErrorAlert(
		howToAllow('Go_to_your_device_settings_and_allow_microphone'),
		i18n.t('Microphone_access_needed_to_record_audio')
	);
}
