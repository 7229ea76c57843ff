/*
 * Runs the attempt to open the user's keys with a typed password. submit only dispatches; the
 * outcome arrives through the store, where one effect watches for a failure and another for
 * encryption being enabled. A ref shared by the handlers and the focus effect remembers whether
 * the user is leaving without having tried.
 */
import { useFocusEffect, useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useDispatch } from 'react-redux';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { announce } from '@/platform/accessibility';
import { encryptionDecodeKey } from '@/store/actions/encryption';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';

/** The store tells whether the password has opened the keys. */
export function useEncryptionPassword() {
	const dispatch = useDispatch();
	const navigation = useAppNavigation();
	const [password, setPassword] = useState('');
	const [error, setError] = useState('');
	const declines = useTellOfDeclining();

	useWrongPassword(() => {
		if (!password) return;
		const message = i18n.t('Error_incorrect_password');
		setError(message);
		showErrorAlert(i18n.t('Encryption_error_desc'), i18n.t('Encryption_error_title'));
		announce(message);
	});
	useCloseOnceEnabled();

	return {
		password,
		error,
		change(text: string): void {
			setPassword(text);
			setError('');
		},
		submit(): void {
			// From here on leaving no longer counts as declining, even if the attempt fails.
			// Coming back into focus sets the flag again.
			declines.current = false;
			logEvent(events.E2E_ENTER_PW_SUBMIT);
			dispatch(encryptionDecodeKey(password));
		},
		forget(): void {
			declines.current = false;
			navigation.navigate('E2EEncryptionSecurityView');
		},
		leave: () => navigation.goBack()
	};
}

/** A failure from before the screen was opened isn't news. */
function useWrongPassword(tell: () => void): void {
	const failure = useAppSelector(state => state.encryption.failure);
	const seen = useRef(failure);
	// An effect event sees the password of the latest render without making the effect depend on
	// it.
	const onFailure = useEffectEvent(tell);
	useEffect(() => {
		// Only the step from no failure to a failure is told. A second wrong password is told
		// because the flag has gone back in between.
		if (failure && !seen.current) onFailure();
		seen.current = failure;
	}, [failure]);
}

function useCloseOnceEnabled(): void {
	const navigation = useAppNavigation();
	const enabled = useAppSelector(state => state.encryption.enabled);
	// It would close the screen that has been opened from here.
	const isInFront = useIsFocused();
	useEffect(() => {
		// If the keys open while another screen covers this one, closing waits until this one is
		// in front again.
		if (!enabled || !isInFront) return;
		navigation.goBack();
		showToast(i18n.t('e2ee_enabled'));
	}, [enabled, isInFront, navigation]);
}

/** Whoever leaves without having tried hears that their encrypted rooms stay closed. */
function useTellOfDeclining() {
	const declines = useRef(false);
	useFocusEffect(
		useCallback(() => {
			declines.current = true;
			return () => {
				// This runs on losing focus as well as on unmounting. It reads the store at that
				// moment, since a value captured on focus would be out of date.
				if (declines.current && !store.getState().encryption.enabled) showToast(i18n.t('e2ee_disabled'));
			};
		}, [])
	);
	return declines;
}
