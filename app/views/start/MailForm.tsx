import { type ReactNode, useState } from 'react';
import { Button } from '@/containers/Button';
import { FormContainer, FormContainerInner } from '@/containers/FormContainer';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import i18n, { type MessageKey } from '@/i18n';
import { isValidEmail } from '@/lib/text';
import { type MailRequest, useMailRequest } from './useMailRequest';

interface MailFormProps extends MailRequest {
	/** Of the screen. Its field and its button are named after it. */
	testID: string;
	initialEmail?: string;
	/** How the field says what belongs there, and the space below it. */
	field: Pick<FormTextInputProps, 'label' | 'accessibilityLabel' | 'placeholder' | 'containerStyle'>;
	submitTitle: MessageKey;
	/** Also for what is no address, and then isn't sent. */
	onSubmit: (isValid: boolean) => void;
	/** Above the field. */
	children?: ReactNode;
}

/** A screen's one field for an e-mail address, to which the workspace then writes. */
export function MailForm(props: MailFormProps) {
	const { testID, initialEmail = '', field, submitTitle, onSubmit, children, ...request } = props;
	const [email, setEmail] = useState(initialEmail);
	const { isBusy, send } = useMailRequest(request);
	const isValid = isValidEmail(email);

	function submit(): void {
		onSubmit(isValid);
		if (isValid) void send(email);
	}

	return (
		<FormContainer testID={testID}>
			<FormContainerInner>
				{children}
				<FormTextInput
					{...field}
					value={email}
					onChangeText={setEmail}
					autoFocus
					keyboardType='email-address'
					textContentType='emailAddress'
					autoComplete='email'
					returnKeyType='send'
					onSubmitEditing={submit}
					testID={`${testID}-email`}
				/>
				<Button
					title={i18n.t(submitTitle)}
					disabled={!isValid}
					loading={isBusy}
					onPress={submit}
					testID={`${testID}-submit`}
				/>
			</FormContainerInner>
		</FormContainer>
	);
}
