/*
 * Compares submitted values with field definitions kept as JSON in one setting, and throws a
 * refusal at the first field that breaks its definition.
 */
import type { Records } from '../records/records';
import { isRecord } from '../server/given';
import { Refusal } from '../server/refusal';

/** Refuses what the workspace's definitions of its own fields don't allow. */
export function checkCustomFields({ settings }: Records, fields: Readonly<Record<string, unknown>>): void {
	const setting = settings.value('Accounts_CustomFields');
	const definitions: unknown = setting ? JSON.parse(String(setting)) : {};
	for (const [name, definition] of Object.entries(isRecord(definitions) ? definitions : {})) {
		const { required, minLength = 0, maxLength = Number.MAX_SAFE_INTEGER, type, options } = Object(definition);
		const value = String(fields[name] ?? '').trim();
		// An empty value skips the length and option checks, and fails only where the field is
		// required. With minLength 2, 'a' is refused, while '' passes if the field is optional.
		const isAllowed = value
			? value.length >= minLength && value.length <= maxLength && (type !== 'select' || options?.includes(value))
			: !required;
		if (!isAllowed) throw new Refusal('error-user-registration-custom-field', `The field ${name} can't hold this`);
	}
}
