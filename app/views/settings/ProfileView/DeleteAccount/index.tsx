/*
 * Asks for the password and requests the deletion of the account. If it is carried out,
 * deleteAccount is dispatched. If it is refused because the user is the last owner of rooms, this
 * sheet makes way for a second one that gets the same password. Any other failure is shown at the
 * field, where the user can try again.
 */
import { useState } from 'react';
import { ACTION_SHEET_ANIMATION_DURATION, useActionSheet } from '@/containers/ActionSheet';
import { useIsOpen } from '@/containers/ActionSheet/useIsOpen';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { announce } from '@/platform/accessibility';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { useWorkspace } from '@/server/useWorkspace';
import { deleteAccount } from '@/store/actions/login';
import { store } from '@/store/holder';
import { useTheme } from '@/theme/ThemeContext';
import { FooterButtons } from '../../FooterButtons';
import { SheetFrame } from '../../SheetFrame';
import { ConfirmDeleteAccountContent } from './ConfirmDeleteAccountContent';
import { getTranslationsOfRefusal, reasonOf } from './failures';
import { requestDeletion } from './requestDeletion';

/** Deletes the user's account once they have given their password. */
export function DeleteAccountActionSheetContent() {
	const { colors } = useTheme();
	const workspace = useWorkspace();
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const [password, setPassword] = useState('');
	const [error, setError] = useState<string>();
	const { isBusy, run } = useOneAtATime();
	// A function and not a value: send calls it after waiting for the answer, when the sheet may
	// have been closed since the press.
	const isOpen = useIsOpen();

	async function send(): Promise<void> {
		dismissKeyboard();
		try {
			const isDeleted = await requestDeletion(password);
			// Whoever doesn't enter a second factor keeps the account, and may go on here.
			if (!isDeleted || !workspace.isCurrent()) return;
			// Only the hiding depends on the sheet. The account is gone even if the sheet was
			// closed meanwhile, so the dispatch follows in both cases.
			if (isOpen()) hideActionSheet();
			store.dispatch(deleteAccount());
		} catch (failure) {
			// Whoever has closed the sheet meanwhile is asked nothing more, and keeps the account.
			if (isOpen() && workspace.isCurrent()) handleFailure(failure);
		}
	}

	function handleFailure(failure: unknown): void {
		// Null unless the refusal is about the last owner. If its details can't be read, this is
		// still an object, with two empty texts, so the second question comes without the lines
		// about rooms.
		const rooms = getTranslationsOfRefusal(failure);
		if (rooms) {
			hideActionSheet();
			// Carries the typed password over, so the user isn't asked for it again.
			const confirm = () =>
				showActionSheet({
					name: i18n.t('Are_you_sure_question_mark'),
					children: <ConfirmDeleteAccountContent password={password} {...rooms} />
				});
			// The first sheet is still closing at this point, so the next one waits for the time
			// of the animation.
			workspace.later(ACTION_SHEET_ANIMATION_DURATION, confirm);
			return;
		}
		log(failure);
		logEvent(events.DELETE_OWN_ACCOUNT_F);
		const reason = reasonOf(failure);
		setError(reason);
		// Also told to people who can't see the text at the field.
		announce(reason);
	}

	return (
		<SheetFrame
			title={i18n.t('Are_you_sure_you_want_to_delete_your_account')}
			text={i18n.t('For_your_security_you_must_enter_your_current_password_to_continue')}
			isWarning
			testID='action-sheet-content-with-input-and-submit'
		>
			<FormTextInput
				value={password}
				onChangeText={text => {
					setPassword(text);
					// The error was about the former password, so it goes with the first edit.
					setError(undefined);
				}}
				error={error}
				secureTextEntry
				autoComplete='current-password'
				accessibilityLabel={i18n.t('Password')}
				returnKeyType='send'
				onSubmitEditing={() => void run(send)}
				testID='profile-view-delete-account-sheet-input'
			/>
			<FooterButtons
				cancelTitle={i18n.t('Cancel')}
				cancelAction={hideActionSheet}
				confirmTitle={i18n.t('Delete_Account')}
				confirmAction={() => void run(send)}
				confirmBackgroundColor={colors.buttonBackgroundDangerDefault}
				disabled={isBusy}
				testID='profile-view-delete-account-sheet'
			/>
		</SheetFrame>
	);
}
