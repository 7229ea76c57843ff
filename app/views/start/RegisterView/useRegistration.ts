import { useRef } from 'react';
import type { CustomFieldValues } from '@/containers/CustomFields';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { announce } from '@/platform/accessibility';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { carriedOut } from '@/server/calls/reply';
import { register } from '@/server/calls/users';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { awaitsLogin } from '@/services/session/login';
import { keepRegisteredFields } from '@/services/session/registeredFields';
import { loginRequest } from '@/store/actions/login';
import { toCallFailure } from '@/store/callFailure';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';

export interface NewAccount {
	readonly name: string;
	readonly username: string;
	readonly email: string;
	readonly password: string;
}

/**
 * Creates the account and signs in with it, unless the workspace first wants the address confirmed or an administrator to
 * agree. `onNameTaken` gets the message for the field of the user name.
 */
export function useRegistration(customFields: CustomFieldValues, onNameTaken: (message: string) => void) {
	const navigation = useAppNavigation();
	const { isBusy, run } = useOneAtATime();
	/** The address of an account that may exist: the answer to its registration was lost. */
	const unsure = useRef('');
	// A moment passes between the login and the first screen behind it.
	const isSigningIn = useAppSelector(({ login }) => login.isFetching || login.isAuthenticated);

	function follow({ email, password }: NewAccount, hasUsername: boolean, workspace: ConnectedWorkspace): void {
		// They belong to the first login that succeeds, which this one may not be.
		keepRegisteredFields(workspace.server, email, customFields);
		if (!awaitsLogin(workspace)) return;
		const { settings } = store.getState();
		const credentials = { user: email, password };
		const obstacle = settings.Accounts_EmailVerification
			? 'Verify_email_desc'
			: settings.Accounts_ManuallyApproveNewUsers && 'Wait_activation_warning';
		if (!obstacle) {
			store.dispatch(hasUsername ? loginRequest(credentials, customFields) : loginRequest(credentials));
			return;
		}
		if (navigation.isFocused()) navigation.goBack();
		showErrorAlert(i18n.t(obstacle), i18n.t('Registration_Succeeded'));
	}

	function handleFailure(error: unknown, account: NewAccount, workspace: ConnectedWorkspace): void {
		const { data, status } = toCallFailure(error);
		// The account exists all the same. Its owner chooses another name after the login.
		if (data?.errorType === 'username-invalid') follow(account, false, workspace);
		else if (!awaitsLogin(workspace)) return;
		else if (data?.error === 'Email already exists.' && unsure.current === account.email)
			follow(account, true, workspace);
		else if (data?.error === 'Username is already in use') {
			const message = i18n.t('Username_is_already_in_use');
			onNameTaken(message);
			announce(message);
		} else {
			if (status === undefined) unsure.current = account.email;
			logEvent(events.REGISTER_DEFAULT_SIGN_UP_F);
			tellFailure(error);
		}
	}

	return {
		isBusy: isBusy || isSigningIn,
		register: (account: NewAccount) =>
			run(async () => {
				if (isSigningIn) return;
				const workspace = connectedWorkspace();
				logEvent(events.REGISTER_DEFAULT_SIGN_UP);
				dismissKeyboard();
				const { name, email, password: pass, username } = account;
				try {
					const isDone = await carriedOut(register({ name, email, pass, username }, workspace));
					if (isDone) follow(account, true, workspace);
				} catch (error) {
					handleFailure(error, account, workspace);
				}
			})
	};
}
