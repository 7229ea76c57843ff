/**
 * The records that apps send, as they are meant to be: what a guard refuses may still be drawn (see `../pieces.ts`). An
 * optional field may be missing, but not be null.
 */
import * as v from 'valibot';
import {
	BlockElementType as Element,
	ConditionalBlockFiltersEngine as Engine,
	LayoutBlockType as Layout,
	TextObjectType as TextType
} from '../kinds';

const text = v.string();
/**
 * Optional fields take a missing key or undefined. Null is refused, as no schema here is made
 * nullable.
 */
const optionalText = v.optional(text);
const optionalNumber = v.optional(v.number());
const optionalFlag = v.optional(v.boolean());

/** Where no field is required, a list would pass for a record. */
const isNoList = v.custom<object>(value => typeof value === 'object' && value !== null && !Array.isArray(value));
/**
 * Keys are free, but each value must fit the schema. The test for a list runs first and ends the
 * check, so ['Jun'] is refused although its only value is a string.
 */
export const freeRecord = <Schema extends v.GenericSchema>(value: Schema) =>
	v.pipe(isNoList, v.record(v.string(), value));

/**
 * Values are strings or numbers: { minutes: 3, name: 'Jun' } passes, { isLate: true } doesn't.
 */
const i18n = v.optional(v.object({ key: text, args: v.optional(freeRecord(v.union([v.string(), v.number()]))) }));

const plainText = v.object({ type: v.literal(TextType.PLAIN_TEXT), text, emoji: optionalFlag, i18n });
const markdown = v.object({ type: v.literal(TextType.MRKDWN), text, verbatim: optionalFlag, i18n });
/**
 * The type alone decides which of the two is tested, so a text with another type fails whatever
 * else it has.
 */
export const textObject = v.variant('type', [plainText, markdown]);
const optionalPlainText = v.optional(plainText);

const option = v.object({ text: textObject, value: text, description: optionalPlainText, url: optionalText });
const options = v.array(option);

/**
 * Fields to spread, not a schema. The ids are required because an action is reported by them. A
 * question before an act must name its style: "secondary", though fit for a button, is refused
 * here.
 */
const actionable = {
	appId: text,
	blockId: text,
	actionId: text,
	confirm: v.optional(
		v.object({
			title: plainText,
			text: textObject,
			confirm: plainText,
			deny: plainText,
			style: v.picklist(['primary', 'danger'])
		})
	),
	dispatchActionConfig: v.optional(v.array(v.picklist(['on_character_entered', 'on_item_selected'])))
};

/**
 * The literal type has to stay a field of its own, since the lists below choose among elements by
 * it. Fields that aren't named in a schema don't make it fail; this holds for all the plain object
 * schemas here.
 */
const interactive = <Type extends string, Fields extends v.ObjectEntries>(type: Type, fields: Fields) =>
	v.object({ type: v.literal(type), ...actionable, ...fields });

/**
 * Its text must be plain. The views also use this schema for their close and submit buttons.
 */
export const button = interactive(Element.BUTTON, {
	text: plainText,
	url: optionalText,
	value: optionalText,
	style: v.optional(v.picklist(['primary', 'danger', 'secondary', 'warning', 'success'])),
	secondary: optionalFlag
});
const overflow = interactive(Element.OVERFLOW, { options });
const plainTextInput = interactive(Element.PLAIN_TEXT_INPUT, {
	placeholder: optionalPlainText,
	initialValue: optionalText,
	multiline: optionalFlag,
	minLength: optionalNumber,
	maxLength: optionalNumber
});

/**
 * Both static selects must have a placeholder, unlike the other pickers. Groups come in addition
 * to the plain options, which stay required.
 */
const offer = {
	placeholder: textObject,
	options,
	optionGroups: v.optional(v.array(v.object({ label: plainText, options })))
};
/**
 * One first choice, not a list: [option] is refused, as a list has no text or value of its own.
 */
const staticSelect = interactive(Element.STATIC_SELECT, {
	...offer,
	initialOption: v.optional(option),
	initialValue: optionalText
});
/**
 * Here the first choices are lists, both as values and as options.
 */
const multiStaticSelect = interactive(Element.MULTI_STATIC_SELECT, {
	...offer,
	maxSelectItems: optionalNumber,
	initialValue: v.optional(v.array(text)),
	initialOption: v.optional(options)
});
/**
 * Kept apart from the list below, as a section may have it as its accessory too.
 */
const datePicker = interactive(Element.DATEPICKER, {
	placeholder: v.optional(textObject),
	initialDate: optionalText
});

/** What both forms and rows of actions may hold. */
const common = [
	interactive(Element.CHANNELS_SELECT, { placeholder: optionalPlainText }),
	interactive(Element.CONVERSATIONS_SELECT, {}),
	datePicker,
	interactive(Element.LINEAR_SCALE, {
		minValue: optionalNumber,
		maxValue: optionalNumber,
		initialValue: optionalNumber,
		preLabel: optionalPlainText,
		postLabel: optionalPlainText
	}),
	multiStaticSelect,
	interactive(Element.MULTI_CHANNELS_SELECT, { placeholder: optionalPlainText }),
	interactive(Element.MULTI_CONVERSATIONS_SELECT, {}),
	interactive(Element.MULTI_USERS_SELECT, { placeholder: optionalPlainText }),
	staticSelect,
	interactive(Element.USERS_SELECT, { placeholder: optionalPlainText }),
	interactive(Element.CHECKBOX, { options, initialOptions: v.optional(options) }),
	interactive(Element.TOGGLE_SWITCH, { options, initialOptions: v.optional(options) }),
	interactive(Element.RADIO_BUTTON, { options, initialOption: v.optional(option) }),
	interactive(Element.TIME_PICKER, { placeholder: v.optional(textObject), initialTime: optionalText })
] as const;

/**
 * It carries no ids, since nobody acts on it; so it is not built like the interactive elements.
 */
const imageElement = v.object({ type: v.literal(Element.IMAGE), imageUrl: text, altText: text });
/**
 * Left as bare fields, because an info card adds "framed" to them while an icon button takes them
 * as they are.
 */
const iconFields = {
	type: v.literal(Element.ICON),
	icon: v.picklist(['phone-off', 'phone-issue', 'clock', 'arrow-forward', 'info', 'phone-question-mark']),
	variant: v.picklist(['danger', 'secondary', 'warning', 'default'])
};
const iconButton = interactive(Element.ICON_BUTTON, {
	icon: v.object(iconFields),
	label: optionalText,
	url: optionalText,
	value: optionalText
});
const tab = interactive(Element.TAB, { title: textObject, disabled: optionalFlag, selected: optionalFlag });

/**
 * Blocks may lack their ids, while interactive elements may not: a lone { type: 'divider' } is
 * complete.
 */
const layout = <Type extends string, Fields extends v.ObjectEntries>(type: Type, fields: Fields) =>
	v.object({ type: v.literal(type), appId: optionalText, blockId: optionalText, ...fields });

/**
 * Text and fields are both optional, so a section with neither passes.
 */
const section = layout(Layout.SECTION, {
	text: v.optional(textObject),
	fields: v.optional(v.array(textObject)),
	accessory: v.optional(
		v.variant('type', [button, datePicker, imageElement, multiStaticSelect, overflow, staticSelect])
	)
});
const divider = layout(Layout.DIVIDER, {});
const image = layout(Layout.IMAGE, { imageUrl: text, altText: text, title: optionalPlainText });
/**
 * A field to type in is not among the choices, and the list may be empty.
 */
const actions = layout(Layout.ACTIONS, { elements: v.array(v.variant('type', [button, overflow, ...common])) });
const context = layout(Layout.CONTEXT, { elements: v.array(v.variant('type', [plainText, markdown, imageElement])) });
/**
 * Holds a single element. Buttons and overflow menus are left out, so a button in a form is
 * refused.
 */
const input = layout(Layout.INPUT, {
	label: plainText,
	element: v.variant('type', [plainTextInput, ...common]),
	hint: optionalPlainText,
	optional: optionalFlag
});
const callout = layout(Layout.CALLOUT, {
	title: v.optional(textObject),
	text: textObject,
	variant: v.optional(v.picklist(['danger', 'warning', 'success', 'info'])),
	accessory: v.optional(v.variant('type', [button, overflow]))
});
const tabNavigation = layout(Layout.TAB_NAVIGATION, { tabs: v.array(tab) });
/**
 * The background is required in each row. "framed" is known only here, so 'yes' for it is refused
 * within a card.
 */
const infoCard = layout(Layout.INFO_CARD, {
	rows: v.array(
		v.object({
			background: v.picklist(['secondary', 'default']),
			elements: v.array(v.variant('type', [plainText, markdown, v.object({ ...iconFields, framed: optionalFlag })])),
			action: v.optional(iconButton)
		})
	)
});
const videoConf = layout(Layout.VIDEO_CONF, { callId: text });

/**
 * Also used to tell previews apart: a bare 'a.png' is no such picture, while { url: 'a.png' } is
 * one.
 */
const previewImage = v.object({
	url: text,
	dimensions: v.optional(v.object({ width: v.number(), height: v.number() }))
});
const previewFields = {
	title: v.array(textObject),
	description: v.array(textObject),
	footer: v.optional(context)
};
const plainPreview = layout(Layout.PREVIEW, previewFields);
/**
 * It doesn't name "preview", so a record with both pictures passes by its small one and the large
 * one goes untested.
 */
const previewWithThumb = layout(Layout.PREVIEW, { ...previewFields, thumb: previewImage });
/**
 * No small picture may stand beside the large one here. Even null counts as one, so { thumb: null,
 * preview: picture } is refused.
 */
const previewWithPreview = layout(Layout.PREVIEW, {
	...previewFields,
	preview: previewImage,
	externalUrl: optionalText,
	oembedUrl: optionalText,
	thumb: v.optional(v.never())
});

/** These are told by their kind alone, whatever else they carry. */
const told = new Map<unknown, v.GenericSchema>(
	[actions, callout, context, divider, tabNavigation, image, infoCard, input].map(block => [
		block.entries.type.literal,
		block
	])
);

/** A list that may hold previews picks one shape for each block, in this order, and tests only that. */
function shapeOf(block: unknown, others: ReadonlyMap<unknown, v.GenericSchema>): v.GenericSchema {
	// Null and values that are no objects become an empty record. That has no type, ends at the
	// plain preview below and is refused there.
	const { type, thumb, ...rest } = (typeof block === 'object' && block ? block : {}) as Record<string, unknown>;
	// This comes before the pictures, so an input with a stray "preview" is still tested as an
	// input.
	const known = told.get(type);
	if (known) return known;
	// The kind isn't looked at yet: a section with a proper thumb gets this shape and fails by its
	// type. With 'a.png' it goes on and is tested as a section.
	if (v.is(previewImage, thumb)) return previewWithThumb;
	// With any value, null included.
	if ('preview' in rest) return previewWithPreview;
	// An unknown kind also gets the plain preview, whose literal type refuses it.
	return others.get(type) ?? plainPreview;
}

/**
 * What a condition may bring besides the kinds told above and previews. Conditions are missing, so
 * one within another falls through to the plain preview and fails.
 */
const nested = new Map<unknown, v.GenericSchema>([
	[Layout.SECTION, section],
	[Layout.VIDEO_CONF, videoConf]
]);
/**
 * Engines are optional, hence the test for a list: without it "when: []" would pass. The shape is
 * picked when a block is tested, once for each block.
 */
const conditional = layout(Layout.CONDITIONAL, {
	when: v.optional(
		v.pipe(isNoList, v.object({ engine: v.optional(v.array(v.picklist([Engine.CORVANECHAT, Engine.LIVECHAT]))) }))
	),
	render: v.array(v.lazy(block => shapeOf(block, nested)))
});
/**
 * A copy, because adding the condition to the first map would let conditions hold conditions.
 */
const outermost = new Map(nested).set(Layout.CONDITIONAL, conditional);

/** All kinds. */
export const layoutBlocks = v.array(v.lazy(block => shapeOf(block, outermost)));

/**
 * Previews, conferences, conditions and callouts are not among these. Here the type alone picks
 * the schema, without the order of tests that the wider lists need.
 */
const ofContextualBars = [context, actions, divider, image, input, section] as const;
/**
 * The only difference from the list for modals is the callout.
 */
export const blocksOfContextualBars = v.array(v.variant('type', [...ofContextualBars]));
/** Also those of banners. */
export const blocksOfModals = v.array(v.variant('type', [callout, ...ofContextualBars]));
