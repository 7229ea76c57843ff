/*
 * Asks for a room's code in a dialog and joins the room with it. The parent opens the dialog
 * through a ref, while its visibility, the typed code and the error live here. The keyboard's send
 * key and the join button share one guard and one function. Success is reported to the parent and
 * closes the dialog; a failure leaves it open with a text under the input.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { Dialog } from '@/containers/Dialog';
import { FormTextInput } from '@/containers/TextInput';
import { failureText } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { carriedOut } from '@/server/calls/reply';
import { joinRoom } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { toCallFailure } from '@/store/callFailure';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * Offers opening only. The dialog closes from within: by cancelling, by being dismissed or after
 * joining.
 */
export interface JoinCodeHandle {
	show(): void;
}

interface JoinCodeProps {
	ref: Ref<JoinCodeHandle>;
	rid: string;
	/** The letter of the room's type. */
	t: string;
	/** The user is in. */
	onJoin: () => void;
}

/** Whether a refusal means that the room wants a code, or another one. */
export const wantsJoinCode = (error: unknown): boolean => {
	const { data, error: code } = toCallFailure(error);
	// The code may stand in any of three places, and one match is enough. Without data the first
	// two are undefined, so a failure that has only error set to 'error-code-invalid' still gives
	// true.
	return [data?.errorType, data?.error, code].includes('error-code-invalid');
};

/** Asks for the code of a room, and joins with it. What was typed stays when the user gives up. */
export function JoinCode({ ref, rid, t, onJoin }: JoinCodeProps) {
	const { colors } = useTheme();
	const [visible, setVisible] = useState(false);
	const [code, setCode] = useState('');
	const [error, setError] = useState<string>();
	// Both ways of sending go through this one run, and its isBusy drives the button's spinner.
	const { isBusy, run } = useOneAtATime();

	useImperativeHandle(ref, () => ({
		show() {
			// Removes the message of an earlier attempt. The code isn't reset here, so it is still
			// in the input on reopening.
			setError(undefined);
			setVisible(true);
		}
	}));

	async function join(): Promise<void> {
		try {
			// An answer that doesn't count as carried out ends here without an exception: the
			// dialog stays open, no error is set and the parent isn't told.
			if (!(await carriedOut(joinRoom(rid, code, t, Sdk)))) return;
			// Stands inside the try, before the closing: if this callback throws, the dialog stays
			// open and shows the failure.
			onJoin();
			setVisible(false);
		} catch (failure) {
			log(failure);
			// A refused code gets a wording of its own; other failures keep the text derived from
			// them.
			setError(wantsJoinCode(failure) ? i18n.t('Code_or_password_invalid') : failureText(failure));
		}
	}

	const title = i18n.t('Insert_Join_Code');
	return (
		<Dialog isOpen={visible} onClose={() => setVisible(false)} label={title} testID='join-code'>
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{title}
			</Text>
			<FormTextInput
				value={code}
				onChangeText={text => {
					// The error speaks of the code that was sent, so it goes as soon as the text
					// changes.
					setCode(text);
					setError(undefined);
				}}
				error={error}
				autoFocus
				secureTextEntry
				autoComplete='off'
				returnKeyType='send'
				onSubmitEditing={() => void run(join)}
				placeholder={i18n.t('Join_Code')}
				accessibilityLabel={i18n.t('Join_Code')}
				testID='join-code-input'
			/>
			<View style={styles.buttons}>
				<Button
					title={i18n.t('Cancel')}
					type='secondary'
					backgroundColor={colors.surfaceTint}
					onPress={() => setVisible(false)}
					style={styles.button}
					testID='join-code-cancel'
				/>
				<Button
					title={i18n.t('Join')}
					loading={isBusy}
					onPress={() => void run(join)}
					style={styles.button}
					testID='join-code-submit'
				/>
			</View>
		</Dialog>
	);
}

const styles = StyleSheet.create({
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 22, marginBottom: 16 },
	buttons: { flexDirection: 'row', gap: 16, marginTop: 8 },
	button: { flex: 1, marginBottom: 0 }
});
