/** What somebody does on an app's surface, as it is told to the app. */
import * as v from 'valibot';
import { freeRecord } from './records';
import { view } from './views';

const text = v.string();
/** Not even null may stand here. */
const absent = v.optional(v.never());

/**
 * The fields that both kinds of block action share. The value may be anything, or missing, but the
 * ids must be strings.
 */
const blockAction = {
	type: v.literal('blockAction'),
	actionId: text,
	payload: v.object({ blockId: text, value: v.optional(v.unknown()) }),
	triggerId: text
};
/**
 * A reply in a thread has a tmid; elsewhere the key is left out, as null is refused.
 */
const messageBlockAction = v.object({
	...blockAction,
	container: v.object({ type: v.literal('message'), id: text }),
	mid: text,
	tmid: v.optional(text),
	rid: text
});
/**
 * Only the container tells it from an action in a message; no room or message is asked for.
 */
const viewBlockAction = v.object({ ...blockAction, container: v.object({ type: v.literal('view'), id: text }) });

/** With what is filled in, by block and action. */
const filledView = v.object({ ...view.entries, id: text, state: freeRecord(freeRecord(v.unknown())) });
/**
 * An actionId would make it another kind of record, so the key may only be missing or undefined.
 */
const viewSubmit = v.object({
	type: v.literal('viewSubmit'),
	actionId: absent,
	payload: v.object({ view: filledView }),
	triggerId: text,
	viewId: text
});
/**
 * Here the viewId belongs in the payload.
 */
const viewClosed = v.object({
	type: v.literal('viewClosed'),
	payload: v.object({ viewId: text, view: filledView, isCleared: v.optional(v.boolean()) }),
	triggerId: text
});

/**
 * The ids go at the top level, the message into the payload. Since unnamed fields are let through,
 * each caller must name as absent what its place can't have.
 */
const actionButton = <Context extends string>(context: Context, fields: v.ObjectEntries, message: v.GenericSchema) =>
	v.object({
		type: v.literal('actionButton'),
		actionId: text,
		triggerId: text,
		payload: v.object({ context: v.literal(context), message }),
		...fields
	});

/**
 * The schema is built once, when the module loads, and then used for each call.
 */
const guard =
	(schema: v.GenericSchema) =>
	(value: unknown): boolean =>
		v.is(schema, value);

export const isMessageBlockActionUserInteraction = guard(messageBlockAction);
export const isViewBlockActionUserInteraction = guard(viewBlockAction);
export const isViewSubmitUserInteraction = guard(viewSubmit);
export const isViewClosedUserInteraction = guard(viewClosed);
/**
 * The only button that must bring a message: the text in the box.
 */
export const isMessageBoxActionButtonUserInteraction = guard(
	actionButton('messageBoxAction', { mid: absent, tmid: v.optional(text), rid: text }, text)
);
/**
 * Belongs to no room, so a rid is refused.
 */
export const isUserDropdownActionButtonUserInteraction = guard(
	actionButton('userDropdownAction', { mid: absent, tmid: absent, rid: absent }, absent)
);
/** Under this name other packages know it. */
export const isMesssageActionButtonUserInteraction = guard(
	actionButton('messageAction', { mid: text, tmid: v.optional(text), rid: text }, absent)
);
/**
 * Needs a room but no message, so a mid is refused.
 */
export const isRoomActionButtonUserInteraction = guard(
	actionButton('roomAction', { mid: absent, tmid: absent, rid: text }, absent)
);
