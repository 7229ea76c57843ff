/*
 * Shows the passcode keypad for choosing, confirming and entering, with and without a subtitle and
 * the biometry key. The stories share a wrapper that supplies the required props, so each names
 * only what matters to it. Completed entries lead nowhere, and the dots stay filled until digits
 * are deleted.
 */
import { type ComponentProps, useRef } from 'react';
import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { TYPE } from '../type';
import { type PasscodeBaseHandle, PasscodeBase as PasscodeBaseItself } from '.';

export default { title: 'Passcode/Base' } satisfies StoryGroup;

const nothing = () => {};

/**
 * The props are spread last, so a story's own values win over the defaults. The ref is there
 * because the keypad requires one.
 */
function PasscodeBase(props: Partial<ComponentProps<typeof PasscodeBaseItself>>) {
	const keypad = useRef<PasscodeBaseHandle>(null);
	return (
		<View style={{ flex: 1 }}>
			<PasscodeBaseItself ref={keypad} type={TYPE.CHOOSE} title='Create Passcode' onEndProcess={nothing} {...props} />
		</View>
	);
}

export const ChooseType = () => <PasscodeBase type={TYPE.CHOOSE} title='Create Passcode' />;
/**
 * A complete entry other than '907381' goes to onError, and the matching one to onEndProcess.
 */
export const ConfirmType = () => (
	<PasscodeBase type={TYPE.CONFIRM} title='Confirm Passcode' previousPasscode='907381' onError={nothing} />
);
export const EnterType = () => <PasscodeBase type={TYPE.ENTER} title='Enter Passcode' />;
export const WithSubtitle = () => (
	<PasscodeBase type={TYPE.CHOOSE} title='Create Passcode' subtitle='This passcode will protect your data' />
);
/**
 * The fingerprint key takes the place left of the 0, which is otherwise an empty space of the same
 * size.
 */
export const WithBiometry = () => (
	<PasscodeBase type={TYPE.ENTER} title='Enter Passcode' showBiometry onBiometryPress={nothing} />
);
export const EnterWithSubtitleAndBiometry = () => (
	<PasscodeBase
		type={TYPE.ENTER}
		title='Unlock App'
		subtitle='Authentication required'
		showBiometry
		onBiometryPress={nothing}
	/>
);
