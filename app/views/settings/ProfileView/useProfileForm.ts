import { useState } from 'react';
import { type CustomFieldValues, useParsedCustomFields } from '@/containers/CustomFields';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import { isValidEmail } from '@/lib/text';
import { codeOf } from '@/store/callFailure';
import { getUserSelector } from '@/store/selectors';
import type { LoginUser } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { wordsOf } from '../saveProfile';

export interface ProfileFields {
	readonly name: string;
	readonly username: string;
	readonly email: string;
	readonly nickname: string;
	readonly bio: string;
}

type Messages = Partial<Record<keyof ProfileFields, string>>;

/**
 * What the user has changed lies over the record that the workspace has, which may change meanwhile, on another device or
 * by a login that comes late. So nothing is saved that the user hasn't touched. The edits are still there when they come
 * back from another part of the app.
 */
export function useProfileForm() {
	const user = useAppSelector(getUserSelector);
	const { parsedCustomFields } = useParsedCustomFields(useSetting('Accounts_CustomFields'));
	const [edits, setEdits] = useState<Partial<ProfileFields>>({});
	const [customEdits, setCustomEdits] = useState<CustomFieldValues>({});
	const [refused, setRefused] = useState<Messages>({});
	const [isChecked, setChecked] = useState(false);

	const stored = fieldsOf(user);
	const values: ProfileFields = { ...stored, ...edits };
	const storedCustom = textsOf(user.customFields);
	const customFields: CustomFieldValues = { ...storedCustom, ...customEdits };
	const faults = faultsOf(values);
	const definitions = Object.entries(parsedCustomFields ?? {});
	const isComplete = definitions.every(([name, { required }]) => !required || !!customFields[name]?.trim());

	const isShown = (name: string) => isChecked || name in edits;
	const errors: Messages = {
		...Object.fromEntries(Object.entries(faults).filter(([name]) => isShown(name))),
		...refused
	};
	useA11yErrorAnnouncement({ errors: announced(errors), inputValues: { ...values } });

	const changes: Partial<ProfileFields> = differences(stored, values);
	useLeaveGuard(Object.keys(changes).length > 0 || Object.keys(customEdits).length > 0, {
		words: () => changes.bio ?? ''
	});

	return {
		values,
		customFields,
		errors,
		/** Only what differs from the stored record. */
		changes,
		/** All of them, as the workspace takes them only together; nothing when none has changed. */
		customChanges: Object.keys(customEdits).length ? { ...user.customFields, ...customEdits } : undefined,
		isValid: !Object.keys(faults).length && isComplete,
		change(name: keyof ProfileFields, value: string) {
			setEdits(before => ({ ...before, [name]: value }));
			setRefused(({ [name]: _, ...others }) => others);
		},
		changeCustom: (all: CustomFieldValues) => setCustomEdits(differences(storedCustom, all)),
		/** From now on also the faults of untouched fields are shown. */
		showFaults: () => setChecked(true),
		showRefusal: (failure: unknown) => setRefused(refusalsOf(failure, values.email)),
		/** These changes stand in the record now. What the user has written while they were sent stays an edit. */
		settle(saved: Partial<ProfileFields>, savedCustom: LoginUser['customFields'] = {}) {
			setEdits(now => without(now, saved));
			setCustomEdits(now => without(now, savedCustom));
			setRefused({});
			setChecked(false);
		}
	};
}

const fieldsOf = ({ name, username, emails, email, nickname, bio }: Partial<LoginUser>): ProfileFields => ({
	name: name ?? '',
	username: username ?? '',
	email: emails?.[0]?.address ?? email ?? '',
	nickname: nickname ?? '',
	bio: bio ?? ''
});

const textsOf = (fields: LoginUser['customFields'] = {}): CustomFieldValues =>
	Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value ?? '')]));

const without = <Edits extends object>(edits: Edits, saved: object): Edits => {
	const known = new Map(Object.entries(saved));
	return Object.fromEntries(Object.entries(edits).filter(([name, value]) => known.get(name) !== value)) as Edits;
};

/** A text that isn't stored yet counts as empty. */
const differences = (stored: object, values: object): Record<string, string> => {
	const known = new Map(Object.entries(stored));
	return Object.fromEntries(Object.entries(values).filter(([name, value]) => value !== (known.get(name) ?? '')));
};

function faultsOf({ name, username, email }: ProfileFields): Messages {
	return {
		...(!name && { name: i18n.t('Name_required') }),
		...(!username && { username: i18n.t('Username_required') }),
		...(!isValidEmail(email) && { email: i18n.t(email ? 'Email_must_be_a_valid_email' : 'Email_required') })
	};
}

function refusalsOf(failure: unknown, email: string): Messages {
	const code = codeOf(failure);
	if (code === 'error-could-not-save-identity') return { username: i18n.t('Username_not_available') };
	const isTaken = code === 'error-field-unavailable' && !!email && wordsOf(failure).startsWith(email);
	return isTaken ? { email: i18n.t('Email_associated_with_another_user') } : {};
}

const announced = (errors: Messages) =>
	Object.fromEntries(Object.entries(errors).map(([name, message]) => [name, { message }]));
