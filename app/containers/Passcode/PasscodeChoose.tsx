/*
 * Takes a new passcode in two rounds on one keypad. The first entry is kept in state, and its
 * presence alone turns the keypad from choosing to confirming. In the second round an entry goes
 * to `finishProcess`, while `onError` drops the first one and begins again.
 */
import { useRef, useState } from 'react';
import i18n from '@/i18n';
import { notifyError } from '@/platform/haptics';
import { PasscodeBase, type PasscodeBaseHandle } from './Base';
import { TYPE } from './type';
import { useReaction } from './useReaction';

interface PasscodeChooseProps {
	/** The workspace asks for a passcode, not the user. */
	force?: boolean;
	finishProcess: (passcode: string) => void;
}

/** Has a new passcode typed twice. */
export function PasscodeChoose({ force = false, finishProcess }: PasscodeChooseProps) {
	const keypad = useRef<PasscodeBaseHandle>(null);
	const [firstEntry, setFirstEntry] = useState<string | null>(null);
	// Stays set after a failed confirmation, so from then on it takes the place of the forced
	// hint.
	const [error, setError] = useState<string>();

	const confirmNext = useReaction((passcode: string) => {
		setFirstEntry(passcode);
		keypad.current?.clearPasscode();
	});

	const startAgain = useReaction(() => {
		// Back to null, or the keypad would go on confirming against the old first entry.
		setFirstEntry(null);
		setError(i18n.t('Passcode_choose_error'));
		keypad.current?.animate('shake');
		keypad.current?.clearPasscode();
		notifyError();
	});

	// One keypad for both entries: it stays on the screen in between.
	const isChoosing = firstEntry === null;
	const hint = error ?? (force ? i18n.t('Passcode_choose_force_set') : undefined);
	return (
		<PasscodeBase
			ref={keypad}
			type={isChoosing ? TYPE.CHOOSE : TYPE.CONFIRM}
			title={i18n.t(isChoosing ? 'Passcode_choose_title' : 'Passcode_choose_confirm_title')}
			subtitle={isChoosing ? hint : undefined}
			previousPasscode={firstEntry ?? undefined}
			onEndProcess={isChoosing ? confirmNext : finishProcess}
			onError={startAgain}
		/>
	);
}
