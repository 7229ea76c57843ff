/*
 * Holds the state of the password form and carries out the change. A submit goes through save,
 * which picks one of two calls, depending on whether the current password is needed, and closes
 * the screen if that call reports true. Both calls remember a new password whose answer was lost,
 * and the next attempt with the same one first finds out whether it was taken. Failures are told
 * inside the calls, so save sees only true or false.
 */
import { useRef, useState } from 'react';
import { useVerifyPassword } from '@/containers/PasswordPolicies';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { digestOf } from '@/lib/digest';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { showToast } from '@/lib/signals/toast';
import { announce } from '@/platform/accessibility';
import { carriedOut } from '@/server/calls/reply';
import { saveUserProfile, setPassword } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import { isNewPasswordDemanded } from '@/services/session/login';
import { setUser } from '@/store/actions/login';
import { toCallFailure } from '@/store/callFailure';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import { useSetting } from '@/store/useSetting';
import { handleSaveUserProfileError } from '../saveProfile';

const EMPTY = { currentPassword: '', newPassword: '', confirmNewPassword: '' };

/** Whoever comes from their profile gives the current password. One that has to be replaced was only handed out. */
export function useChangePassword() {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();
	// Decided once, when the screen mounts, so the field can't come or go if the stack changes
	// later.
	const [needsCurrent] = useState(() => navigation.getState().routes.some(({ name }) => name === 'ProfileView'));
	const needsConfirmation = useSetting('Accounts_RequirePasswordConfirmation') === true;
	const [values, setValues] = useState(EMPTY);
	const { isBusy: isSaving, run } = useOneAtATime();
	/** One that the workspace may have taken: its answer was lost. */
	const unsure = useRef('');
	// Turns true at the first submit with differing fields and stays so. Nobody is told of a
	// mismatch while first typing, but afterwards the message follows each keystroke.
	const [isCompared, setCompared] = useState(false);
	const { currentPassword, newPassword, confirmNewPassword } = values;
	// Without a confirmation field the new password is passed twice, so it can't fail for being
	// unlike itself.
	const { passwordPolicies, isPasswordValid } = useVerifyPassword(
		newPassword,
		needsConfirmation ? confirmNewPassword : newPassword
	);
	const isValid = !!newPassword && isPasswordValid();
	const differs = needsConfirmation && newPassword !== confirmNewPassword;

	const isDirty = Object.values(values).some(Boolean);
	const letGo = useLeaveGuard(isDirty);

	function submit(): void {
		// The keyboard can submit as well, even when the button is off.
		if (isSaving) return;
		if (differs) {
			setCompared(true);
			announce(i18n.t('Passwords_must_match'));
		}
		if (isValid) void run(save);
	}

	async function save(): Promise<void> {
		const isChanged = await (needsCurrent ? changePasswordFromProfileView() : changePassword());
		if (!isChanged || !workspace.isCurrent()) return;
		store.dispatch(setUser({ requirePasswordChange: false }));
		letGo();
		if (navigation.isFocused()) navigation.goBack();
	}

	async function changePassword(): Promise<boolean> {
		try {
			// Then the workspace would ask for the password so far, which nobody knows as such.
			if (unsure.current === newPassword && !(await isNewPasswordDemanded(workspace))) return true;
			return workspace.isCurrent() && (await carriedOut(setPassword(newPassword, workspace)));
		} catch (error) {
			// No status means that no answer came, so the password may be stored or not. A refusal
			// with a status leaves nothing in doubt.
			if (toCallFailure(error).status === undefined) unsure.current = newPassword;
			tellFailure(error);
			return false;
		}
	}

	async function changePasswordFromProfileView(): Promise<boolean> {
		const { username, emails } = getUserSelector(store.getState());
		// Takes the password as a parameter because it may run twice. After a lost answer for
		// "brand-new-1", the digest of "brand-new-1" goes first as the current password; if that
		// is rejected, the typed one follows.
		const send = async (password: string) => {
			const data = {
				currentPassword: digestOf(password),
				newPassword,
				username,
				email: emails?.[0]?.address ?? ''
			};
			return workspace.isCurrent() ? carriedOut(saveUserProfile(data, undefined, workspace)) : false;
		};
		try {
			// If the workspace has taken it, it is the current one by now.
			const isTaken = unsure.current === newPassword && (await send(newPassword).catch(() => false));
			if (!isTaken && !(await send(currentPassword))) return false;
			logEvent(events.PROFILE_SAVE_CHANGES);
			showToast(i18n.t('Profile_saved_successfully'));
			return true;
		} catch (error) {
			log(error);
			if (toCallFailure(error).status === undefined) unsure.current = newPassword;
			// Only the current password is emptied. The new one stays, and so still equals the
			// remembered one at the next attempt.
			setValues(before => ({ ...before, currentPassword: '' }));
			if (workspace.isCurrent()) handleSaveUserProfileError(error, 'saving_profile');
			return false;
		}
	}

	return {
		values,
		needsCurrent,
		needsConfirmation,
		passwordPolicies,
		isDirty,
		letGo,
		isValid,
		isSaving,
		mismatch: isCompared && differs ? i18n.t('Passwords_must_match') : undefined,
		change: (name: keyof typeof EMPTY, text: string) => setValues(before => ({ ...before, [name]: text })),
		submit
	};
}
