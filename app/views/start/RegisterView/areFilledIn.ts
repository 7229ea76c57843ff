import type { CustomFieldDefinitions, CustomFieldValues } from '@/containers/CustomFields';

/** Whether the workspace would take these values for its own fields. One that isn't required may stay empty. */
export function areFilledIn(definitions: CustomFieldDefinitions | null, values: CustomFieldValues): boolean {
	return Object.entries(definitions ?? {}).every(([name, { required, minLength = 0 }]) => {
		const value = values[name] ?? '';
		return value ? value.length >= minLength && (!required || !!value.trim()) : !required;
	});
}
