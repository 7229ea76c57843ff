import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import i18n from '@/i18n';
import { focusForScreenReader } from '@/platform/accessibility';
import { notifyError } from '@/platform/haptics';
import { takeTypedKeys } from '@/platform/input/typedKeys';
import { LocalAuthConstants } from '@/services/session/localAuthentication';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { TYPE } from '../type';
import { keypadRow } from './keypadRow';
import { KEY_MARGIN, type KeySize, PasscodeButton } from './PasscodeButton';
import { PasscodeDots } from './PasscodeDots';
import { PasscodeGrid } from './PasscodeGrid';
import { useShake } from './useShake';

const { PASSCODE_LENGTH } = LocalAuthConstants;

/** What the icon, the texts and the dots take of the window, and what stays free around it all. */
const HEIGHT_ABOVE_KEYS = 206;
const FREE_HEIGHT = 56;
const KEY_ROWS = 4;
const KEYS_IN_ROW = 3;
const KEY_WIDTH = 78;
const MAX_KEY_HEIGHT = 102;
/** In a lower window the keypad scrolls. */
const MIN_KEY_HEIGHT = 44;

export interface PasscodeBaseHandle {
	clearPasscode(): void;
	/** Empties the entry and lets the user see and feel that it was wrong. */
	wrongPasscode(): void;
	/** Moves the whole keypad. */
	animate(animation: 'shake', duration?: number): void;
}

interface PasscodeBaseProps {
	type: TYPE;
	title: string;
	subtitle?: string;
	/** What the entry has to be when it is confirmed. */
	previousPasscode?: string;
	showBiometry?: boolean;
	onBiometryPress?: () => void;
	/** An entry is complete. It stays until the screen clears it. */
	onEndProcess: (passcode: string) => void;
	/** The entry is complete and differs from the one to confirm. */
	onError?: () => void;
	ref: Ref<PasscodeBaseHandle>;
}

/** The keypad of every passcode screen, with what has been entered so far. */
export function PasscodeBase({
	type,
	title,
	subtitle,
	previousPasscode,
	showBiometry = false,
	onBiometryPress,
	onEndProcess,
	onError,
	ref
}: PasscodeBaseProps) {
	const [passcode, setPasscode] = useState('');
	const keySize = useKeySize();
	const [keypadStyle, shakeKeypad] = useShake();
	const [dotsStyle, shakeDots] = useShake();
	const keypad = useRef<View>(null);

	// The digits can be typed as well, but only where the focus is.
	useEffect(() => focusForScreenReader(keypad.current), []);

	useImperativeHandle(ref, () => ({
		clearPasscode: () => setPasscode(''),
		wrongPasscode: () => {
			setPasscode('');
			shakeDots();
			notifyError();
		},
		animate: (_animation, duration) => shakeKeypad(duration)
	}));

	const finish = useEffectEvent((entry: string) => {
		if (type === TYPE.LOCKED) return;
		if (type === TYPE.CONFIRM && entry !== previousPasscode) onError?.();
		else onEndProcess(entry);
	});
	useEffect(() => {
		if (passcode.length === PASSCODE_LENGTH) finish(passcode);
	}, [passcode]);

	// A quick finger may press a key before it has heard of the last change.
	const addDigit = (digit: string) => setPasscode(entry => (entry + digit).slice(0, PASSCODE_LENGTH));
	const removeDigit = () => setPasscode(entry => entry.slice(0, -1));

	function typeKey(key: string): void {
		if (/^\d$/.test(key)) addDigit(key);
		if (key === 'Backspace') removeDigit();
	}

	const digitKey = (digit: string) => (
		<PasscodeButton key={digit} text={digit} size={keySize} onPress={() => addDigit(digit)} />
	);

	return (
		<View ref={keypad} style={styles.whole} {...takeTypedKeys(typeKey)}>
			<Animated.View style={[styles.whole, keypadStyle]}>
				<PasscodeGrid title={title} subtitle={subtitle}>
					<PasscodeDots label={title} filled={passcode.length} style={dotsStyle} />
					{['123', '456', '789'].map(digits => (
						<View key={digits} style={keypadRow}>
							{[...digits].map(digitKey)}
						</View>
					))}
					<View style={keypadRow}>
						{showBiometry ? (
							<PasscodeButton
								icon='fingerprint'
								label={i18n.t('Local_authentication_biometry_title')}
								size={keySize}
								onPress={onBiometryPress}
								testID='biometry-button'
							/>
						) : (
							<PasscodeButton size={keySize} />
						)}
						{digitKey('0')}
						<PasscodeButton
							icon='backspace'
							label={i18n.t('Delete')}
							size={keySize}
							onPress={removeDigit}
							testID='passcode-button-backspace'
						/>
					</View>
				</PasscodeGrid>
			</Animated.View>
		</View>
	);
}

function useKeySize(): KeySize {
	const { width, height } = useResponsiveLayout();
	const share = (height - HEIGHT_ABOVE_KEYS - FREE_HEIGHT) / KEY_ROWS;
	return {
		width: Math.min(KEY_WIDTH, width / KEYS_IN_ROW - 2 * KEY_MARGIN),
		height: Math.max(MIN_KEY_HEIGHT, Math.min(share, MAX_KEY_HEIGHT))
	};
}

const styles = StyleSheet.create({ whole: { flex: 1, ...sharedStyles.withoutFocusRing } });
