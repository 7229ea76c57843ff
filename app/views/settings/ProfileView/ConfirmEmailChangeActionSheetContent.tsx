/*
 * Shows a sheet that asks for a password and hands it to onSubmit exactly as typed, even when it
 * is empty. The text is held in the state of this component alone. Cancel closes the sheet here,
 * while after a confirmation closing it is left to the caller.
 */
import { useState } from 'react';
import { useActionSheet } from '@/containers/ActionSheet';
import { FormTextInput } from '@/containers/TextInput';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { FooterButtons } from '../FooterButtons';
import { SheetFrame } from '../SheetFrame';

/** Asks for the current password. Whether it is right only the workspace can say. */
export function ConfirmEmailChangeActionSheetContent({ onSubmit }: { onSubmit?: (password: string) => void }) {
	const { colors } = useTheme();
	const { hideActionSheet } = useActionSheet();
	const [password, setPassword] = useState('');
	// Shared by the button and the return key. Two quick presses call onSubmit twice, so the
	// caller has to see to it that only one of them counts.
	const confirm = () => onSubmit?.(password);
	return (
		<SheetFrame
			title={i18n.t('Please_enter_your_password')}
			text={i18n.t('For_your_security_you_must_enter_your_current_password_to_continue')}
			testID='profile-view-enter-password-sheet'
		>
			<FormTextInput
				value={password}
				onChangeText={setPassword}
				secureTextEntry
				autoComplete='current-password'
				accessibilityLabel={i18n.t('Password')}
				returnKeyType='send'
				onSubmitEditing={confirm}
				testID='profile-view-enter-password-sheet-input'
			/>
			<FooterButtons
				cancelTitle={i18n.t('Cancel')}
				cancelAction={hideActionSheet}
				confirmTitle={i18n.t('Save')}
				confirmAction={confirm}
				confirmBackgroundColor={colors.fontHint}
				testID='profile-view-enter-password-sheet'
			/>
		</SheetFrame>
	);
}
