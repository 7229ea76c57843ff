/*
 * Takes an address, checks whether a picture can be loaded from it, and reports the result. Typing
 * starts a delayed check that reports only failure, through onInvalid; the button or the
 * keyboard's done key starts fetchPicture, which reports a picture or shows an error. Both compare
 * their text with the latest one after waiting, so a late answer about older text is dropped.
 */
import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import { FormTextInput } from '@/containers/TextInput';
import { isImageURL } from '@/helpers/isImageURL';
import i18n from '@/i18n';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { announce } from '@/platform/accessibility';

interface AddressFieldProps {
	disabled: boolean;
	/** The user takes the picture at this address, which can be loaded. */
	onFetch: (url: string) => void;
	/** What has been typed leads to no picture. */
	onInvalid: () => void;
}

/** For a picture that stands somewhere on the web. */
export function AddressField({ disabled, onFetch, onInvalid }: AddressFieldProps) {
	const [text, setText] = useState('');
	const [error, setError] = useState<string>();
	// A ref, because after an await the functions still see the text of the render they came from.
	const latest = useRef('');

	const check = useDebounce(async (typed: string) => {
		// Empty text counts as invalid without a request. If "a" is still being checked when "ab"
		// is typed, the answer for "a" no longer matches and is ignored.
		if (!(typed && (await isImageURL(typed))) && typed === latest.current) onInvalid();
	}, textInputDebounceTime);

	function change(typed: string): void {
		latest.current = typed;
		setText(typed);
		check(typed);
	}

	async function fetchPicture(): Promise<void> {
		const isPicture = await isImageURL(text);
		if (text !== latest.current) return;
		// Typing doesn't clear the message; it stays until a later fetch finds a picture.
		setError(isPicture ? undefined : i18n.t('Invalid_URL'));
		if (isPicture) onFetch(text);
		else announce(i18n.t('Invalid_URL'));
	}

	return (
		<>
			<FormTextInput
				label={i18n.t('Avatar_Url')}
				value={text}
				onChangeText={change}
				error={error}
				keyboardType='url'
				returnKeyType='done'
				onSubmitEditing={() => void fetchPicture()}
				containerStyle={styles.field}
				testID='change-avatar-view-avatar-url'
			/>
			<Button
				title={i18n.t('Fetch_image_from_URL')}
				type='secondary'
				disabled={disabled}
				onPress={() => void fetchPicture()}
				style={styles.button}
				testID='change-avatar-view-fetch-image'
			/>
		</>
	);
}

const styles = StyleSheet.create({ field: { marginBottom: 0 }, button: { marginTop: 36, marginBottom: 0 } });
