import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Toast } from '@/containers/Toast';
import i18n from '@/i18n';
import EventEmitter from '@/lib/signals/EventEmitter';
import { useKeyboardState } from '@/platform/input/keyboard';
import { TopWindow } from '@/platform/window/TopWindow';
import { TWO_FACTOR, type TwoFactorRequest } from '@/server/calls/twoFactor';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { Prompt } from './Prompt';

/** Asks for a second factor, whichever part of the app needs one. Only an answer or "Cancel" closes it. */
export function TwoFactor() {
	const { colors } = useTheme();
	const { height: keyboardHeight } = useKeyboardState();
	const { request, number, close } = useTwoFactorRequest();
	if (!request) return null;
	return (
		<TopWindow label={i18n.t('Two_Factor_Authentication')} hidesRest={false}>
			<View style={[styles.window, { paddingBottom: keyboardHeight }]} testID='two-factor'>
				<View aria-hidden style={[StyleSheet.absoluteFill, { backgroundColor: colors.overlayBackground }]} />
				<Prompt key={number} request={request} onClose={close} />
				<Toast />
			</View>
		</TopWindow>
	);
}

/** The request to answer, numbered, so that each is met with an empty field. */
function useTwoFactorRequest() {
	const [{ request, number }, setHeld] = useState<{ request?: TwoFactorRequest; number: number }>({ number: 0 });
	const latest = useRef<TwoFactorRequest>(undefined);

	const session = useAppSelector(({ server, login }) => `${server.server} ${login.user.id}`);
	// biome-ignore lint/correctness/useExhaustiveDependencies: a question ends with its workspace, and with the session there.
	useEffect(
		() => () => {
			latest.current?.cancel();
			latest.current = undefined;
			setHeld(held => ({ number: held.number }));
		},
		[session]
	);

	useEffect(
		() =>
			EventEmitter.on(TWO_FACTOR, next => {
				// Two calls may ask at the same time. The one that can no longer be answered mustn't wait for ever.
				latest.current?.cancel();
				latest.current = next;
				setHeld(held => ({ request: next, number: held.number + 1 }));
			}),
		[]
	);

	const close = () => {
		latest.current = undefined;
		setHeld(held => ({ number: held.number }));
	};
	return { request, number, close };
}

const styles = StyleSheet.create({
	window: { flex: 1, alignItems: 'center', justifyContent: 'center' }
});
