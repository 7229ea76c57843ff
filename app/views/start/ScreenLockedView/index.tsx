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
	const [answer, setAnswer] = useState<'submit' | 'cancel' | null>(null);
	const [requests, forget] = useRequests(LocalAuthConstants.LOCAL_AUTHENTICATE_EMITTER, () => setAnswer('submit'));
	// Closing must never get past a lock that somebody else has asked for meanwhile.
	const canClose = requests.every(({ force }) => force);

	const isLocked = requests.length > 0;
	useEffect(() => (isLocked ? hidePageTitle() : undefined), [isLocked]);

	function settle(): void {
		const answered = answer === 'submit' ? requests : requests.filter(({ force }) => force);
		forget(answered);
		setAnswer(null);
		for (const { submit, cancel } of answered) answer === 'submit' ? submit() : cancel();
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
