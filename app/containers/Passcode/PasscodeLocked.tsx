/*
 * Counts down on the screen until a lockout ends. The end is read once, and each second the time
 * left is worked out from the clock, so a late tick doesn't lengthen the wait.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import i18n from '@/i18n';
import log from '@/lib/log';
import { resetAttempts } from '@/services/session/localAuthentication';
import { PasscodeGrid } from './Base/PasscodeGrid';
import { getDiff, getLockedUntil } from './lockout';

/** Counts a lockout down. */
export function PasscodeLocked({ onEnd }: { onEnd: () => void }) {
	const [secondsLeft, setSecondsLeft] = useState<number>();

	const tick = useEffectEvent((lockedUntil: Date | null) => {
		const timeLeft = lockedUntil ? getDiff(lockedUntil) : 0;
		// With 1.1 s left it shows 1. The next tick, at 0.1 s, ends the lockout instead of showing
		// 0.
		if (timeLeft > 0 && (secondsLeft === undefined || secondsLeft > 1)) {
			setSecondsLeft(Math.floor(timeLeft / 1000));
			return;
		}
		resetAttempts().catch(log);
		onEnd();
	});
	useEffect(() => {
		const lockedUntil = getLockedUntil().catch(() => null);
		const timer = setInterval(async () => tick(await lockedUntil), 1000);
		return () => clearInterval(timer);
	}, []);

	return (
		<PasscodeGrid
			title={i18n.t('Passcode_app_locked_title')}
			subtitle={secondsLeft ? i18n.t('Passcode_app_locked_subtitle', { timeLeft: secondsLeft }) : undefined}
			hasQuietSubtitle
			background='strokeExtraLight'
		/>
	);
}
