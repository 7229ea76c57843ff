/*
 * Opens a full-screen passcode choice while requests from the emitter are waiting, and closes it
 * by forgetting them. One choice or one cancellation answers all that wait.
 */
import { FullScreenModal } from '@/containers/FullScreenModal';
import { PasscodeChoose } from '@/containers/Passcode';
import { CloseButton } from '@/containers/Passcode/CloseButton';
import { useRequests } from '@/containers/Passcode/useRequests';
import i18n from '@/i18n';
import { LocalAuthConstants, type PasscodeRequest } from '@/services/session/localAuthentication';

/** Has the user choose a passcode. */
export function ChangePasscodeView() {
	const [requests, forget] = useRequests(LocalAuthConstants.CHANGE_PASSCODE_EMITTER, () =>
		settle(({ cancel }) => cancel())
	);
	// A single forced request takes the close button away, even if others waiting with it could be
	// declined.
	const isRequired = requests.some(({ force }) => force);

	// Empties the list and then answers from this render's `requests`, which still holds them.
	function settle(answer: (request: PasscodeRequest) => void): void {
		forget(requests);
		requests.forEach(answer);
	}

	return (
		<FullScreenModal isOpen={requests.length > 0} entrance='slide' label={i18n.t('Passcode_choose_title')}>
			<PasscodeChoose force={isRequired} finishProcess={passcode => settle(({ submit }) => submit(passcode))} />
			{!isRequired && <CloseButton onPress={() => settle(({ cancel }) => cancel())} />}
		</FullScreenModal>
	);
}
