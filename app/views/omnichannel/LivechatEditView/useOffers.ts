import { useEffect, useState } from 'react';
import log from '@/lib/log';
import { getAgentDepartments, getCustomFields, getTagsList } from '@/server/calls/livechat';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';

/** The names of the tags that the agent may use, after those that the chat has. */
export function useTags(own: readonly string[]): readonly string[] {
	const { user } = useWorkspace();
	const [offered, setOffered] = useState<readonly string[]>([]);
	const isForAll = user.roles?.some(role => role === 'admin' || role === 'livechat-manager') ?? false;
	const { id = '' } = user;
	useEffect(() => {
		let isGone = false;
		loadTags(id, isForAll)
			.then(names => isGone || setOffered(names))
			.catch(log);
		return () => {
			isGone = true;
		};
	}, [id, isForAll]);
	return [...new Set([...own, ...offered])];
}

async function loadTags(agentId: string, isForAll: boolean): Promise<string[]> {
	const [tags, { departments: own = [] }] = await Promise.all([getTagsList(Sdk), getAgentDepartments(agentId, Sdk)]);
	const isTheirs = (id: string) => own.some(({ departmentId }) => departmentId === id);
	const usable = tags.filter(({ departments }) => isForAll || !departments?.length || departments.some(isTheirs));
	return usable.map(({ name }) => name);
}

/** The ids of the fields that the workspace has added, for the customer and for the chat. */
export function useCustomFields() {
	const [fields, setFields] = useState<Record<'visitor' | 'room', readonly string[]>>({ visitor: [], room: [] });
	useEffect(() => {
		let isGone = false;
		getCustomFields(Sdk)
			.then(({ customFields = [] }) => {
				// The workspace lists the latest one first.
				const shown = customFields.filter(({ visibility }) => visibility !== 'hidden').reverse();
				const idsFor = (wanted: string) => shown.filter(({ scope }) => scope === wanted).map(({ _id }) => _id);
				if (!isGone) setFields({ visitor: idsFor('visitor'), room: idsFor('room') });
			})
			.catch(log);
		return () => {
			isGone = true;
		};
	}, []);
	return fields;
}
