import { type ParamListBase, useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useEffectEvent } from 'react';
import i18n from '@/i18n';
import { alert } from '@/platform/alert';
import type { CallFailure } from '@/store/callFailure';
import { useAppSelector } from '@/store/useAppSelector';
import { handleLoginErrors } from './handleLoginErrors';

/** The store keeps a failure until the next attempt. The user hears of each once, however often the form is opened. */
const reported = new WeakSet<CallFailure>();

/** Says why a login has failed. Who has yet to confirm their e-mail address gets to where they can. */
export function useLoginFailure(getUser: () => string): void {
	const navigation = useNavigation<NativeStackNavigationProp<ParamListBase>>();
	const failure = useAppSelector(state => state.login.failure);
	const error = useAppSelector(state => state.login.error);

	const report = useEffectEvent(() => {
		const code = error.data?.error;
		if (code === 'error-invalid-email') navigation.navigate('SendEmailConfirmationView', { user: getUser() });
		else alert(i18n.t('Oops'), handleLoginErrors(code));
	});
	useEffect(() => {
		if (!failure || reported.has(error)) return;
		reported.add(error);
		report();
	}, [failure, error]);
}
