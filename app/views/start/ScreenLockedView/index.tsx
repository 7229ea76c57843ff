import { useEffect, useState } from 'react';
import { FullScreenModal } from '@/containers/FullScreenModal';
import { PasscodeEnter } from '@/containers/Passcode';
import { CloseButton } from '@/containers/Passcode/CloseButton';
import { useRequests } from '@/containers/Passcode/useRequests';
import i18n from '@/i18n';
import { hidePageTitle } from '@/platform/window/pageTitle';
import { LocalAuthConstants } from '@/services/session/localAuthentication';

/** The locked app: covers everything until the user has unlocked it. */
export function ScreenLockedView() {
	const [answer, setAnswer] = useState<'submit' | 'cancel' | 'withdraw' | null>(null);
	const [requests, forget] = useRequests(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, () => setAnswer('withdraw'));
	// Closing must never get past a lock that somebody else has asked for meanwhile.
	const canClose = requests.every(({ force }) => force);

	const isLocked = requests.length > 0;
	useEffect(() => (isLocked ? hidePageTitle() : undefined), [isLocked]);

	function settle(): void {
		const answered = answer === 'cancel' ? requests.filter(({ force }) => force) : requests;
		forget(answered);
		setAnswer(null);
		// A step in the settings must not go on for whoever takes up the device after a user who was signed out.
		for (const { force, submit, cancel } of answered)
			answer === 'submit' || (answer === 'withdraw' && !force) ? submit() : cancel();
	}

	return (
		<FullScreenModal
			isOpen={isLocked && !answer}
			entrance='fade'
			label={i18n.t('Passcode_enter_title')}
			onClosed={settle}
		>
			<PasscodeEnter
				hasBiometry={requests.at(-1)?.hasBiometry ?? false}
				finishProcess={() => setAnswer(current => current ?? 'submit')}
			/>
			{canClose && <CloseButton onPress={() => setAnswer(current => current ?? 'cancel')} />}
		</FullScreenModal>
	);
}
