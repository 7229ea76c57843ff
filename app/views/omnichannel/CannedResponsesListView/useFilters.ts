/*
 * Builds the choices, three fixed ones and then the workspace's departments, and finds the name of
 * a response's scope among them. Until departments are known, the fixed ones stand alone.
 */
import i18n from '@/i18n';
import { type CannedResponse, getDepartments } from '@/server/calls/livechat';
import { useCaughtUp } from '@/server/useCaughtUp';

/** By what the list can be narrowed: with whom a response is shared. */
export interface Filter {
	readonly _id: string;
	readonly name: string;
}

export const ALL = 'all';

export function useFilters(): readonly Filter[] {
	const { departments = [] } = useCaughtUp(workspace => getDepartments(undefined, workspace), []) ?? {};
	return [
		{ _id: ALL, name: i18n.t('All') },
		{ _id: 'global', name: i18n.t('Public') },
		{ _id: 'user', name: i18n.t('Private') },
		...departments.map(({ _id, name = '' }) => ({ _id, name }))
	];
}

/**
 * A department id goes before the scope. If no filter has that id, the general word for a
 * department is used; an unknown scope without one gives undefined.
 */
export function scopeNameOf({ scope, departmentId }: CannedResponse, filters: readonly Filter[]): string | undefined {
	const name = filters.find(({ _id }) => _id === (departmentId || scope))?.name;
	return name ?? (departmentId ? i18n.t('Department') : undefined);
}
