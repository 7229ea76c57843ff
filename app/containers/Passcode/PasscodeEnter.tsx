/*
 * Lets the user through by passcode or biometry, and replaces the keypad by a countdown after too
 * many wrong entries. On mount the stored lockout and count are read, and only then does `status`
 * become known. Each wrong entry raises the count in memory and, below the limit, in storage,
 * where the next start finds it. At the limit the time is stored instead, and `PasscodeLocked`
 * calls `endLockout` when it has run out.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useUserPreferences } from '@/database/useUserPreferences';
import i18n from '@/i18n';
import log from '@/lib/log';
import { notifyError, notifyWarning } from '@/platform/haptics';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import {
	biometryAuth,
	digestPasscode,
	LocalAuthConstants,
	resetAttempts
} from '@/services/session/localAuthentication';
import { PasscodeBase, type PasscodeBaseHandle } from './Base';
import { getDiff, getLockedUntil } from './lockout';
import { PasscodeLocked } from './PasscodeLocked';
import { TYPE } from './type';
import { useReaction } from './useReaction';

const { ATTEMPTS_KEY, LOCKED_OUT_TIMER_KEY, MAX_ATTEMPTS, PASSCODE_KEY } = LocalAuthConstants;

interface PasscodeEnterProps {
	hasBiometry: boolean;
	/** The user is through. */
	finishProcess: () => void;
}

/** Asks for the passcode, and for a while no more after too many wrong entries. */
export function PasscodeEnter({ hasBiometry, finishProcess }: PasscodeEnterProps) {
	const keypad = useRef<PasscodeBaseHandle>(null);
	const [storedDigest] = useUserPreferences(PASSCODE_KEY);
	/** Unknown until the stored lockout has been read. */
	const [status, setStatus] = useState<TYPE>();
	const attempts = useRef(0);
	// Biometry and the storage read can outlast the screen. What they bring is then dropped.
	const isGone = useRef(false);

	async function unlockWithBiometry(): Promise<void> {
		const { success } = await biometryAuth();
		if (success && !isGone.current) finishProcess();
	}

	const begin = useEffectEvent((earlierAttempts: number, isLockedOut: boolean) => {
		// Added rather than assigned, as a wrong entry may be counted before storage has answered:
		// 2 stored and 1 new make 3.
		attempts.current += earlierAttempts;
		setStatus(isLockedOut ? TYPE.LOCKED : TYPE.ENTER);
		if (hasBiometry && !isLockedOut) void unlockWithBiometry();
	});
	useEffect(() => {
		// React's Strict Mode runs the cleanup and then the effect again, which would otherwise
		// leave this true.
		isGone.current = false;
		readAttempts()
			.then(({ wrongEntries, isLockedOut }) => {
				if (!isGone.current) begin(wrongEntries, isLockedOut);
			})
			.catch(log);
		return () => {
			isGone.current = true;
		};
	}, []);

	const check = useReaction((passcode: string) => {
		// The stored lockout may turn up while an entry waits out the delay of `useReaction`. That
		// entry no longer counts.
		if (status === TYPE.LOCKED) return;
		if (digestPasscode(passcode) === storedDigest) return finishProcess();
		attempts.current += 1;
		if (attempts.current >= MAX_ATTEMPTS) {
			setItem(LOCKED_OUT_TIMER_KEY, new Date().toISOString()).catch(log);
			setStatus(TYPE.LOCKED);
			notifyError();
		} else {
			keypad.current?.wrongPasscode();
			setItem(ATTEMPTS_KEY, String(attempts.current)).catch(log);
			notifyWarning();
		}
	});

	function endLockout(): void {
		attempts.current = 0;
		setStatus(TYPE.ENTER);
	}

	if (status === TYPE.LOCKED) return <PasscodeLocked onEnd={endLockout} />;
	return (
		<PasscodeBase
			ref={keypad}
			type={TYPE.ENTER}
			title={i18n.t('Passcode_enter_title')}
			showBiometry={hasBiometry}
			onBiometryPress={() => {
				if (status === TYPE.ENTER) void unlockWithBiometry();
			}}
			onEndProcess={check}
		/>
	);
}

/** What the last start of the app has left behind. */
async function readAttempts(): Promise<{ wrongEntries: number; isLockedOut: boolean }> {
	const lockedUntil = await getLockedUntil();
	// A missing or unreadable count becomes 0, since `NaN` is falsy.
	if (!lockedUntil) return { wrongEntries: Number(await getItem(ATTEMPTS_KEY)) || 0, isLockedOut: false };
	const isLockedOut = getDiff(lockedUntil) > 1;
	// The lockout ran out while nobody was counting it down, so its end is made up for here.
	if (!isLockedOut) await resetAttempts();
	return { wrongEntries: 0, isLockedOut };
}
