import { useEffect, useRef } from 'react';
import { useDebounce } from '@/lib/waits/debounce';
import { accessibilityErrorAnnouncementDebounceTime } from '@/lib/waits/inputTimes';
import { announce } from '@/platform/accessibility';

interface Form {
	errors: Readonly<Record<string, { message?: string } | undefined>>;
	inputValues: Readonly<Record<string, unknown>>;
}

/**
 * Reads out the errors of a form, once the user has paused, for those fields that have changed since the
 * last time. Errors of untouched fields, as a first try to submit raises them, are left to the form.
 */
export function useA11yErrorAnnouncement({ errors, inputValues }: Form): void {
	const checkedValues = useRef({ ...inputValues });

	const check = useDebounce(() => {
		for (const [field, error] of Object.entries(errors)) {
			const message = error?.message?.trim();
			if (message && inputValues[field] !== checkedValues.current[field]) announce(message);
		}
		checkedValues.current = { ...inputValues };
	}, accessibilityErrorAnnouncementDebounceTime);

	// On every render, since a form library may write new errors and values into the records it has.
	useEffect(check);
}
