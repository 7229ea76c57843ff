/** What a form holds, as its elements read it and as the app gets it. */

import { modalParser } from '@/containers/UIKit';
import { entryId, type KitEntry } from '@/containers/UIKit/KitContext';
import { elementsOf, initialValueOf, type KitElement } from '@/ui-kit/pieces';

type Values = Readonly<Record<string, KitEntry>>;

export interface Filled {
	/** What the app proposes, in this step or in one before. */
	readonly given: Values;
	/** What the user has filled in, which counts more. */
	readonly own: Values;
}

type Blocks = readonly unknown[];

const elementsIn = (blocks: Blocks): KitElement[] => elementsOf(modalParser.choose(blocks));

/** Of the elements that have one. */
export const initialValuesOf = (blocks: Blocks): Values =>
	Object.fromEntries(
		elementsIn(blocks).flatMap(element => {
			const { blockId, actionId } = element;
			const value = initialValueOf(element);
			return value ? [[entryId(element), { blockId, actionId, value }] as const] : [];
		})
	);

/** By block, and in there by action. */
export function stateOf(values: Values): object {
	const blocks = new Map<string, [string, unknown][]>();
	for (const { blockId = 'default', actionId = '', value } of Object.values(values)) {
		blocks.set(blockId, [...(blocks.get(blockId) ?? []), [actionId, value]]);
	}
	return Object.fromEntries([...blocks].map(([blockId, entries]) => [blockId, Object.fromEntries(entries)]));
}

/**
 * What the user has filled in, once the app has changed the form. Choices that it offers no more are gone. What stood in a
 * block that is gone belongs to the steps before, or to the same question where the app has only named its blocks anew.
 */
export function keptThrough(own: Values, before: Blocks, after: Blocks, isNextStep: boolean): Values {
	const now = new Map(elementsIn(after).map(element => [entryId(element), element]));
	const known = new Set(elementsIn(before).map(entryId));
	const added = [...now.values()].filter(element => !known.has(entryId(element)));
	const gone = Object.entries(own).filter(([id]) => known.has(id) && !now.has(id));

	/** Nothing when that can't be told. */
	function renamed(id: string, { actionId }: KitEntry): KitElement | undefined {
		const isSame = (one: { readonly actionId?: string }) => one.actionId === actionId;
		const [only, ...others] = added.filter(isSame);
		const isOnly = !others.length && gone.filter(([, entry]) => isSame(entry)).length === 1;
		return !isNextStep && isOnly && known.has(id) && !now.has(id) ? only : undefined;
	}
	return Object.fromEntries(
		Object.entries(own).flatMap(([id, entry]) => {
			const element = now.get(id) ?? renamed(id, entry);
			if (!element) return [[id, entry]];
			const value = stillOffered(entry.value, element);
			return value === undefined ? [] : [[entryId(element), { ...entry, blockId: element.blockId, value }]];
		})
	);
}

function stillOffered(value: unknown, { options }: KitElement): unknown {
	if (!options) return value;
	const isOffered = (one: unknown) => one === null || options.some(option => option.value === one);
	if (!Array.isArray(value)) return isOffered(value) ? value : undefined;
	const left = value.filter(isOffered);
	return left.length || !value.length ? left : undefined;
}

/** Apps send one record, or a list of them. */
export function errorsOf(sent: unknown): Readonly<Record<string, string>> {
	const records = (Array.isArray(sent) ? sent : [sent]).filter(record => typeof record === 'object' && record);
	return Object.fromEntries(records.flatMap(Object.entries).filter(([, text]) => typeof text === 'string'));
}

const fieldsIn = (blocks: Blocks) => modalParser.choose(blocks).flatMap(({ element }) => element ?? []);

/** What is wrong with no field of this view, such as a time at which the app is closed. */
export function errorsBesideFields(errors: Readonly<Record<string, string>>, blocks: Blocks): string[] {
	const fields = new Set(fieldsIn(blocks).map(({ actionId }) => actionId));
	const others = Object.entries(errors).filter(([actionId]) => !fields.has(actionId));
	return [...new Set(others.map(([, text]) => text))];
}

/** The first field with an error. */
export function firstWrongField(errors: Readonly<Record<string, string>>, blocks: Blocks): string | undefined {
	const field = fieldsIn(blocks).find(({ actionId }) => actionId && Object.hasOwn(errors, actionId));
	return field && entryId(field);
}
