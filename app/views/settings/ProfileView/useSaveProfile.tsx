/*
 * Sends the form's changes to the workspace, then writes the same values into the store's user and
 * settles them in the form. A changed address takes a detour: the first pass ends by opening a
 * sheet, whose password starts a second pass.
 */
import { useActionSheet } from '@/containers/ActionSheet';
import i18n from '@/i18n';
import { digestOf } from '@/lib/digest';
import log, { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { showToast } from '@/lib/signals/toast';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { carriedOut } from '@/server/calls/reply';
import { saveUserProfile } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import { forgetRegisteredFields } from '@/services/session/registeredFields';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { handleSaveUserProfileError } from '../saveProfile';
import { ConfirmEmailChangeActionSheetContent } from './ConfirmEmailChangeActionSheetContent';
import type { ProfileFields, useProfileForm } from './useProfileForm';

/** Sends what the user has changed. Another address is only taken with the current password. */
export function useSaveProfile(form: ReturnType<typeof useProfileForm>) {
	const workspace = useWorkspace();
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const { isBusy, run } = useOneAtATime();

	async function save(currentPassword = ''): Promise<void> {
		dismissKeyboard();
		// Comes before the check, so that a press on an invalid form shows the faults of untouched
		// fields too.
		form.showFaults();
		if (!form.isValid) return;
		const { changes, customChanges } = form;
		// An empty password submitted in the sheet ends up here again and reopens it.
		if (changes.email && !currentPassword) {
			askForPassword();
			return;
		}
		try {
			const saved = await carriedOut(
				saveUserProfile(buildProfileParams(changes, currentPassword), customChanges, workspace)
			);
			// After a change of workspace the store must not take this answer, as the changes
			// belong to the user of the former one.
			if (!saved || !workspace.isCurrent()) return;
			logEvent(events.PROFILE_SAVE_CHANGES);
			// Runs before the dispatch, so it gets the user record without the new values.
			if (customChanges) forgetRegisteredFields(workspace.server, store.getState().login.user);
			const { email } = changes;
			// A new address goes in twice, as email and as the only entry of emails. The form
			// reads emails[0] before email, so without the list it would go on showing the old
			// one.
			store.dispatch(
				setUser({
					...changes,
					...(email && { emails: [{ address: email, verified: false }] }),
					...(customChanges && { customFields: customChanges })
				})
			);
			// Follows the dispatch, so that fields whose edits are dropped fall back to a record
			// that already has the new values.
			form.settle(changes, customChanges);
			showToast(i18n.t('Profile_saved_successfully'));
		} catch (error) {
			if (!workspace.isCurrent()) return;
			log(error);
			logEvent(events.PROFILE_SAVE_CHANGES_F);
			form.showRefusal(error);
			handleSaveUserProfileError(error, 'saving_profile');
		}
	}

	const askForPassword = () =>
		showActionSheet({
			name: i18n.t('Please_enter_your_password'),
			children: (
				<ConfirmEmailChangeActionSheetContent
					onSubmit={password => {
						hideActionSheet();
						void run(() => save(password));
					}}
				/>
			)
		});

	return { isSaving: isBusy, save: () => void run(save) };
}

/**
 * The password leaves only as a digest. An empty one spreads to nothing, so the key is then
 * absent.
 */
export const buildProfileParams = (changes: Partial<ProfileFields>, currentPassword: string) => ({
	...changes,
	...(currentPassword && { currentPassword: digestOf(currentPassword) })
});
