/*
 * Shows the form for one request for a second factor and hands the answer back through that
 * request. The request's method picks the texts, the keyboard and the autofill, and decides
 * whether the input is hidden and hashed. Submitting or cancelling settles the request first and
 * then calls `onClose`. Nothing is kept beyond the form's own state, so a fresh mount starts with
 * an empty field.
 */
import { useEffect } from 'react';
import { useForm } from 'react-hook-form';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { ControlledFormTextInput } from '@/containers/TextInput';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n, { type MessageKey } from '@/i18n';
import { digestOf } from '@/lib/digest';
import log from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { announce } from '@/platform/accessibility';
import type { TwoFactorRequest } from '@/server/calls/twoFactor';
import { sendEmailCode } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface PromptProps {
	request: TwoFactorRequest;
	onClose: () => void;
}

export function Prompt({ request, onClose }: PromptProps) {
	const { colors } = useTheme();
	const isMasterDetail = useMasterDetail();
	const { control, formState, handleSubmit, setError, clearErrors } = useForm({ defaultValues: { code: '' } });
	const isPassword = request.method === 'password';
	const { title, subtitle, keyboardType } = lookOf(request.method);
	// Stays undefined for other methods and for an email login without a usable name, and then no
	// resend button is shown.
	const emailUser = request.method === 'email' ? userOf(request.params) : undefined;

	// A refused code arrives as a new request with `invalid` set, not as a failure of the old one.
	// The error therefore has to be set after mounting, and it is announced as well for those who
	// can't see it.
	useEffect(() => {
		if (!request.invalid) return;
		setError('code', { type: 'validate', message: i18n.t('Invalid_code') });
		announce(i18n.t('Invalid_code'));
	}, [request, setError]);

	// `handleSubmit` runs this only once the rules pass, so an empty field shows its error and
	// leaves the request waiting. Spaces are dropped only if there is nothing but digits and
	// spaces: "007 042" becomes "007042", while "any text" stays as typed.
	const verify = handleSubmit(({ code }) => {
		// Authentication apps show the digits in groups.
		const written = /^[\d\s]+$/.test(code) ? code.replace(/\s/g, '') : code;
		// A password is hashed exactly as typed, since a space may belong to it.
		request.submit(isPassword ? digestOf(code) : written);
		// Closing only lets go of the request. It has to be settled before, or its call would wait
		// on with nobody left to answer it.
		onClose();
	});
	const cancel = () => {
		request.cancel();
		onClose();
	};
	const resend = async (user: string) => {
		// The error spoke of the previous code, so it goes before a new one is asked for. If
		// sending fails, the prompt stays open and can be tried again.
		clearErrors();
		try {
			const { success } = await sendEmailCode(user, Sdk);
			if (success) showToast(i18n.t('Two_Factor_Success_message'));
		} catch (error) {
			log(error);
		}
	};

	return (
		<View
			style={[
				styles.panel,
				isMasterDetail && [sharedStyles.modalFormSheet, styles.sheet],
				{ backgroundColor: colors.surfaceTint, borderColor: colors.strokeLight }
			]}
		>
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{i18n.t(title)}
			</Text>
			{subtitle && <Text style={[styles.subtitle, { color: colors.fontTitlesLabels }]}>{i18n.t(subtitle)}</Text>}
			<ControlledFormTextInput
				control={control}
				name='code'
				rules={{ required: i18n.t('Code_required') }}
				error={formState.errors.code?.message}
				autoFocus
				autoComplete={isPassword ? 'current-password' : 'one-time-code'}
				keyboardType={keyboardType}
				secureTextEntry={isPassword}
				returnKeyType='send'
				onSubmitEditing={verify}
				accessibilityLabel={i18n.t(isPassword ? 'Label_Input_Two_Factor_Password' : 'Label_Input_Two_Factor_Code')}
				testID='two-factor-input'
			/>
			{emailUser && (
				<Button small type='secondary' title={i18n.t('Resend_email')} onPress={() => void resend(emailUser)} />
			)}
			<View style={styles.buttons}>
				<Button title={i18n.t('Cancel')} type='secondary' style={styles.button} onPress={cancel} />
				<Button title={i18n.t('Verify')} style={styles.button} onPress={verify} testID='two-factor-send' />
			</View>
		</View>
	);
}

interface Look {
	title: MessageKey;
	subtitle?: MessageKey;
	keyboardType?: 'numeric';
}

/** A workspace may come with a method that isn't known here, or name none. */
function lookOf(method: string | undefined): Look {
	// A switch matches these strings alone. Looked up in a plain object, a method called
	// "constructor" would find an inherited member instead of the default.
	switch (method) {
		case 'totp':
			return {
				title: 'Two_Factor_Authentication',
				subtitle: 'Open_your_authentication_app_and_enter_the_code',
				keyboardType: 'numeric'
			};
		case 'email':
			return { title: 'Two_Factor_Authentication', subtitle: 'Enter_the_code', keyboardType: 'numeric' };
		case 'password':
			return {
				title: 'Please_enter_your_password',
				subtitle: 'For_your_security_you_must_enter_your_current_password_to_continue'
			};
		default:
			return { title: 'Two_Factor_Authentication' };
	}
}

/** Whom a new code can be sent to: only a login by name or address says who is asking. */
function userOf(params: { readonly user?: unknown; readonly username?: unknown } = {}): string | undefined {
	// `username` counts only where `user` is null or undefined. A `user` that is an object gives
	// undefined, even with a `username` beside it.
	const user = params.user ?? params.username;
	return typeof user === 'string' ? user : undefined;
}

const styles = StyleSheet.create({
	// In a dark theme the panel is hardly lighter than what lies behind it.
	panel: { width: '100%', padding: 16, borderRadius: 4, borderWidth: 1 },
	sheet: { height: 'auto' },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 22, paddingBottom: 8 },
	subtitle: { ...sharedStyles.textRegular, fontSize: 14, lineHeight: 20, paddingBottom: 8 },
	buttons: { flexDirection: 'row', gap: 16, marginTop: 8 },
	button: { flex: 1, marginBottom: 0 }
});
