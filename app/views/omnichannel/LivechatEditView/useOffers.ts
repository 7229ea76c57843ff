import { getAgentDepartments, getCustomFields, getTagsList } from '@/server/calls/livechat';
import type { ServerCalls } from '@/server/serverCalls';
import { useCaughtUp } from '@/server/useCaughtUp';
import { useWorkspace } from '@/server/useWorkspace';

/** The names of the tags that the agent may use, after those that the chat has. */
export function useTags(own: readonly string[]): readonly string[] {
	const { user } = useWorkspace();
	const isForAll = user.roles?.some(role => role === 'admin' || role === 'livechat-manager') ?? false;
	const { id = '' } = user;
	const offered = useCaughtUp(workspace => loadTags(id, isForAll, workspace), [id, isForAll]) ?? [];
	return [...new Set([...own, ...offered])];
}

async function loadTags(agentId: string, isForAll: boolean, workspace: ServerCalls): Promise<string[]> {
	const [tags, { departments: own = [] }] = await Promise.all([
		getTagsList(workspace),
		getAgentDepartments(agentId, workspace)
	]);
	const isTheirs = (id: string) => own.some(({ departmentId }) => departmentId === id);
	const usable = tags.filter(({ departments }) => isForAll || !departments?.length || departments.some(isTheirs));
	return usable.map(({ name }) => name);
}

/** The ids of the fields that the workspace has added, for the customer and for the chat. */
export function useCustomFields(): Record<'visitor' | 'room', readonly string[]> {
	const { customFields = [] } = useCaughtUp(getCustomFields, []) ?? {};
	// The workspace lists the latest one first.
	const shown = customFields.filter(({ visibility }) => visibility !== 'hidden').reverse();
	const idsFor = (wanted: string) => shown.filter(({ scope }) => scope === wanted).map(({ _id }) => _id);
	return { visitor: idsFor('visitor'), room: idsFor('room') };
}
