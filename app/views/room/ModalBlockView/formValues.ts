/** What a form holds, as its elements read it and as the app gets it. */

import { modalParser } from '@/containers/UIKit';
import type { KitEntry } from '@/containers/UIKit/KitContext';
import { initialValueOf, type KitElement } from '@/ui-kit/pieces';

type Values = Readonly<Record<string, KitEntry>>;

export interface Filled {
	/** What the app proposes, in this step or in one before. */
	readonly given: Values;
	/** What the user has filled in, which counts more. */
	readonly own: Values;
}

/** Of the elements that have one, by their action ids. */
export function initialValuesOf(blocks: readonly unknown[]): Values {
	const entries = modalParser.choose(blocks).flatMap(({ blockId = 'default', element, elements = [] }) =>
		[...elements, ...(element ? [element] : [])].flatMap(item => {
			const value = initialValueOf(item as KitElement);
			return value ? [[(item as KitElement).actionId ?? '', { blockId, value }] as const] : [];
		})
	);
	return Object.fromEntries(entries);
}

/** By block, and in there by action. */
export function stateOf(values: Values): object {
	const blocks = new Map<string, [string, unknown][]>();
	for (const [actionId, { blockId = 'default', value }] of Object.entries(values)) {
		blocks.set(blockId, [...(blocks.get(blockId) ?? []), [actionId, value]]);
	}
	return Object.fromEntries([...blocks].map(([blockId, entries]) => [blockId, Object.fromEntries(entries)]));
}

/** Apps send one record, or a list of them. */
export function errorsOf(sent: unknown): Readonly<Record<string, string>> {
	const records = (Array.isArray(sent) ? sent : [sent]).filter(record => typeof record === 'object' && record);
	return Object.fromEntries(records.flatMap(Object.entries).filter(([, text]) => typeof text === 'string'));
}

/** What is wrong with no field of this view, such as a time at which the app is closed. */
export function errorsBesideFields(errors: Readonly<Record<string, string>>, blocks: readonly unknown[]): string[] {
	const fields = new Set(modalParser.choose(blocks).map(({ element }) => element?.actionId));
	const others = Object.entries(errors).filter(([actionId]) => !fields.has(actionId));
	return [...new Set(others.map(([, text]) => text))];
}
