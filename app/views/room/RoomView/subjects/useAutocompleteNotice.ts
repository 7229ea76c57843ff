import { useEffect, useState } from 'react';
import i18n from '@/i18n';
import { useDebounce } from '@/lib/waits/debounce';
import { announce } from '@/platform/accessibility';

/** The announcement would be cut off by what the screen reader says about the typed letter. */
const ANNOUNCEMENT_DELAY = 800;

/** While the composer suggests names, these lie over the messages, and somebody who can't see them is told. */
export function useAutocompleteNotice() {
	const [isAutocompleteVisible, updateAutocompleteVisible] = useState(false);
	const tell = useDebounce(
		() => announce(i18n.t('The_autocomplete_options_are_available_above_the_input_composer')),
		ANNOUNCEMENT_DELAY
	);
	useEffect(() => {
		if (isAutocompleteVisible) tell();
	}, [isAutocompleteVisible, tell]);
	return { isAutocompleteVisible, updateAutocompleteVisible };
}
