import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { getReachableRoutes } from '@/lib/navigation/reachableRoutes';
import type { CallFailure } from '@/store/callFailure';
import { useAppSelector } from '@/store/useAppSelector';
import { handleLoginErrors } from './handleLoginErrors';

/**
 * Says why a login has failed, which may also follow a registration. Who has yet to confirm their e-mail address gets to
 * where they can.
 */
export function useLoginFailure(getUser: () => string): void {
	const navigation = useAppNavigation();
	const { key } = useRoute();
	const failure = useAppSelector(state => state.login.failure);
	const error = useAppSelector(state => state.login.error);
	// The store keeps a failure until the next attempt, and that one may have been meant for another workspace.
	const [earlierError] = useState(error);

	const report = useEffectEvent(() => {
		const { routes, index } = navigation.getState();
		// The screen above this one has sent the login, and tells it.
		if (routes[index]?.key !== key) return;
		const code = error.data?.error;
		const canConfirm = getReachableRoutes(navigation).has('SendEmailConfirmationView');
		if (code === 'error-invalid-email' && canConfirm)
			navigation.navigate('SendEmailConfirmationView', { user: getUser() });
		else
			showErrorAlert(isUnanswered(error) ? i18n.t('Workspace_out_of_reach') : handleLoginErrors(code), i18n.t('Oops'));
	});
	useEffect(() => {
		if (failure && error !== earlierError) report();
	}, [failure, error, earlierError]);
}

/** Nobody has looked at the user's name and password. */
const isUnanswered = ({ status, data, message }: CallFailure): boolean =>
	status === undefined ? !data && Boolean(message) : Number(status) >= 500;
