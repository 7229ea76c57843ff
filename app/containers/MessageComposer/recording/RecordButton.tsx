import { useNavigation } from '@react-navigation/native';
import { howToAllow } from '@/helpers/howToAllow';
import i18n from '@/i18n';
import log from '@/lib/log';
import { openAppSettings } from '@/platform/appSettings';
import { askForMicrophone } from '@/platform/sound/recording';
import { alert } from '@/platform/window/alert';
import { BaseButton } from '../BaseButton';
import { useBegun, useComposerText } from '../composerStore';

/** Opens the recorder once the user has given access to the microphone. */
export function RecordButton() {
	const text = useComposerText();
	const begun = useBegun();
	const screen = useNavigation();

	async function record(): Promise<void> {
		const access = await askForMicrophone();
		// The user may have gone on to another screen meanwhile, where nothing would tell that this one records.
		if (!screen.isFocused()) return;
		const { attachments, actions } = begun.getState();
		// Nor may the recorder take the place of a message that they have begun meanwhile.
		if (access === 'granted' && !text.trimmed && !attachments.length) actions.startRecording();
		if (access === 'blocked') explainSettings();
	}

	return (
		<BaseButton
			onPress={() => record().catch(log)}
			icon='mic'
			accessibilityLabel='Record_audio_message'
			testID='message-composer-send-audio'
		/>
	);
}

function explainSettings(): void {
	alert(
		i18n.t('Microphone_access_needed_to_record_audio'),
		howToAllow('Go_to_your_device_settings_and_allow_microphone'),
		openAppSettings
			? [
					{ text: i18n.t('Cancel'), style: 'cancel' },
					{ text: i18n.t('Settings'), onPress: openAppSettings }
				]
			: [{ text: i18n.t('Ok') }],
		{ cancelable: false }
	);
}
