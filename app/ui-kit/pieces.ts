/**
 * What is drawn of an app's blocks. Apps send blocks that lack an id or a field, and most can be drawn all the same: a
 * wrong part is left out, and the rest stays.
 */

import * as v from 'valibot';
import { joinTexts } from '@/i18n/joinTexts';
import { type Checked, check } from '@/lib/schema';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { LayoutBlockType, TextObjectType } from './kinds';

const text = v.optional(v.string());
const number = v.optional(v.number());

const textObject = v.looseObject({
	type: v.string(),
	text: v.string(),
	i18n: v.optional(
		v.looseObject({
			key: v.string(),
			args: v.optional(v.record(v.string(), v.union([v.string(), v.number()])))
		})
	)
});
export interface TextObject extends Checked<typeof textObject> {}

/** Some apps send a bare text in place of its record. */
const words = v.optional(
	v.lazy(
		(value): v.GenericSchema<string | v.InferOutput<typeof textObject>> =>
			typeof value === 'string' ? v.string() : textObject
	)
);
export type Words = string | TextObject | undefined;

const value = v.custom<string | number>(sent => typeof sent === 'string' || typeof sent === 'number');
const options = v.optional(v.array(v.looseObject({ text: words, value })));

const icon = v.looseObject({ icon: text, variant: text, framed: v.optional(v.boolean()) });
export interface IconFields extends Checked<typeof icon> {}

/** A picture may stand by itself or among elements; all other kinds have a place of their own. */
const NO_ELEMENTS: readonly unknown[] = [
	...Object.values(LayoutBlockType).filter(type => type !== LayoutBlockType.IMAGE),
	...Object.values(TextObjectType)
];

const element = v.looseObject({
	type: v.custom<string>(type => typeof type === 'string' && !NO_ELEMENTS.includes(type)),
	appId: text,
	blockId: text,
	actionId: text,
	text: words,
	label: words,
	placeholder: words,
	value: v.optional(v.unknown()),
	url: text,
	style: text,
	confirm: v.optional(v.looseObject({ title: words, text: words, confirm: words, deny: words })),
	options,
	initialValue: v.optional(v.unknown()),
	initialOption: v.optional(v.unknown()),
	initialOptions: options,
	initialDate: text,
	initialTime: text,
	multiline: v.optional(v.boolean()),
	minValue: number,
	maxValue: number,
	preLabel: words,
	postLabel: words,
	imageUrl: text,
	altText: text,
	variant: text,
	framed: v.optional(v.boolean()),
	/** The name of one, or another element. */
	icon: v.optional(v.unknown())
});
export interface KitElement extends Checked<typeof element> {}

/** A text or an element. */
const item = v.lazy(
	(sent): v.GenericSchema<v.InferOutput<typeof textObject> | v.InferOutput<typeof element>> =>
		isTextObject(sent) ? textObject : element
);
export type Item = TextObject | KitElement;

const block = v.looseObject({
	type: v.string(),
	appId: text,
	blockId: text,
	text: words,
	fields: v.optional(v.array(textObject)),
	accessory: v.optional(element),
	elements: v.optional(v.array(item)),
	element: v.optional(element),
	label: words,
	description: words,
	hint: words,
	imageUrl: text,
	altText: text,
	callId: text,
	rows: v.optional(v.array(v.looseObject({ background: text, elements: v.optional(v.array(item)) })))
});
export interface Block extends Checked<typeof block> {}

export type Piece = Block | Item;

const TEXT_KINDS: readonly unknown[] = Object.values(TextObjectType);

export const isTextObject = (sent: unknown): sent is TextObject =>
	typeof sent === 'object' && sent !== null && 'type' in sent && TEXT_KINDS.includes(sent.type);

const known = new WeakMap<object, Block | undefined>();

/** A message is drawn many times, and its blocks may be long. */
export function readBlock(sent: object): Block | undefined {
	if (!known.has(sent)) {
		const read = check(block, sent, "An app's block");
		known.set(sent, read && withIds(read));
	}
	return known.get(sent);
}

/** Apps give the ids to a block, to its elements, or to both. */
function withIds({ element, elements, accessory, ...read }: Block): Block {
	const { blockId, appId } = read;
	return {
		...read,
		...(element && { element: { ...element, blockId: blockId ?? element.blockId, appId: appId ?? element.appId } }),
		...(elements && { elements: elements.map(one => (isTextObject(one) ? one : { blockId, appId, ...one })) }),
		...(accessory && { accessory: { blockId, appId, ...accessory } })
	};
}

/** All that somebody can act on. */
export const elementsOf = (blocks: readonly Block[]): KitElement[] =>
	blocks.flatMap(({ element, elements = [], accessory }) =>
		[element, ...elements, accessory].filter(one => one !== undefined).filter(one => !isTextObject(one))
	);

/** A message belongs to one app, whatever its elements say. Dividers and texts needn't name it. */
export function appIdOf(blocks: readonly object[]): string {
	const read = blocks.flatMap(sent => readBlock(sent) ?? []);
	return [...read, ...elementsOf(read)].find(({ appId }) => appId)?.appId ?? '';
}

export const readIcon = (sent: unknown): IconFields | undefined => check(icon, sent, "An app's icon");

/** The plain text of the list's first item. */
export function textParser([first]: readonly [Words]): string {
	return (typeof first === 'string' ? first : first?.text) ?? '';
}

/** The texts of blocks, for whoever hears them in one go. */
export function spokenTextOf(blocks: readonly object[]): string {
	const texts = blocks.flatMap(sent => {
		const { text, fields = [], elements = [], rows = [] } = readBlock(sent) ?? {};
		const items = [...elements, ...rows.flatMap(row => row.elements ?? [])];
		return [text, ...fields, ...items.filter(isTextObject)].map(one => textParser([one]));
	});
	return beginningOf(joinTexts('sentences', ...texts), LONGEST_TITLE);
}

/** What an element has before anybody has touched it, as the app would get it. */
export function initialValueOf({ type, ...element }: KitElement): unknown {
	const { initialValue, initialDate, initialTime, initialOption, initialOptions } = element;
	if (type === 'datepicker' && initialDate) return toDay(initialDate);
	const chosen = initialOptions ?? initialOption;
	const valueIn = (option: unknown) => (option as { readonly value?: unknown } | null)?.value;
	return initialValue ?? initialTime ?? (Array.isArray(chosen) ? chosen.map(valueIn) : valueIn(chosen));
}

/** "2030-03-05", whatever stands behind that: a day has no time, and must not move with the time zone. */
const toDay = (date: string): string | undefined => /^\d{4}-\d\d-\d\d/.exec(date)?.[0];
