/**
 * Carries what the user does on an app's surface to that app, and its answer back. An app answers in the reply itself or
 * over the user's stream, and may only answer what the user has begun: each act has an id of its own, which is good for
 * one answer.
 */
import * as v from 'valibot';
import log from '@/lib/log';
import { NavigationService } from '@/lib/navigation/navigationService';
import { random } from '@/lib/random';
import { type Checked, check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { NoAnswerError } from '@/platform/lostNetwork';
import { interactWithApp } from '@/server/calls/apps';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { AFTERTHOUGHT, type Form, isSameForm, tellForm } from './openForms';
import { placeInFront, whenBackAt } from './place';

export const ActionTypes = { ACTION: 'blockAction', SUBMIT: 'viewSubmit', CLOSED: 'viewClosed' } as const;
export const ContainerTypes = { VIEW: 'view', MESSAGE: 'message' } as const;
export const ModalActions = {
	MODAL: 'modal',
	OPEN: 'modal.open',
	CLOSE: 'modal.close',
	UPDATE: 'modal.update',
	ERRORS: 'errors'
} as const;

/** What an app can answer. */
export type ModalAction = Exclude<(typeof ModalActions)[keyof typeof ModalActions], 'modal'>;

export interface InteractionFields {
	readonly actionId?: string;
	readonly blockId?: string;
	readonly appId?: string;
	readonly value?: unknown;
	readonly payload?: unknown;
	readonly container?: { readonly type: string; readonly id: string };
	readonly mid?: string;
	readonly rid?: string;
	readonly viewId?: string;
	readonly view?: object;
	readonly isCleared?: boolean;
	/** It counts beside others that follow, while a choice is replaced by the next one. */
	readonly isPress?: boolean;
}

interface Interaction extends InteractionFields {
	readonly type: (typeof ActionTypes)[keyof typeof ActionTypes];
}

/** A form, as far as every one has it. Its blocks are read where they are drawn. */
const view = v.looseObject({ id: v.optional(v.string()), blocks: v.array(v.unknown()) });
const title = v.optional(v.unknown());
export const modalView = v.looseObject({ ...view.entries, title, close: title, submit: title });

export const serverInteraction = v.looseObject({
	type: v.optional(v.string()),
	triggerId: v.optional(v.string()),
	appId: v.optional(v.string()),
	viewId: v.optional(v.string()),
	view: v.optional(modalView),
	errors: v.optional(v.unknown())
});
type ServerInteraction = Checked<typeof serverInteraction>;

export interface ModalData {
	readonly appId: string;
	readonly viewId: string;
	readonly triggerId: string;
	readonly view: Checked<typeof modalView>;
	readonly mid?: unknown;
}

interface Trigger {
	readonly appId?: string;
	/** Where the user has acted, and when. */
	readonly place: string;
	readonly time: number;
	/** If that was in a form. */
	form?: Form;
	/** They have sent it. */
	isSubmission?: boolean;
	/** They have closed a form, and whatever its app would like to show next, it doesn't come back. */
	isEnd?: boolean;
	/** What the app has answered over the stream, perhaps before the reply came. */
	answer?: ModalAction;
	onAnswer?: () => void;
}

const pending = new Map<string, Trigger>();

const TRIGGER_ID_LENGTH = 17;

/** An empty reply may overtake what the app says over the stream. A form that has been sent stays open for so long. */
const STREAM_LAG = 400;

/** For an act that the app may answer later. */
export function generateTriggerId(appId?: string): string {
	const triggerId = random(TRIGGER_ID_LENGTH);
	pending.set(triggerId, { appId, place: placeInFront(), time: Date.now() });
	return triggerId;
}

/** Resolves to what the app has answered, or to nothing when its answer made no sense. */
export async function triggerAction(
	interaction: Interaction,
	workspace: ConnectedWorkspace
): Promise<ModalAction | undefined> {
	const { appId = '', type, container, blockId, actionId } = interaction;
	const viewId = container?.type === ContainerTypes.VIEW ? container.id : interaction.viewId;
	// The same press again, before the app has heard of it, is meant once.
	const pressed = interaction.isPress && JSON.stringify(interaction.value);
	const element = type === ActionTypes.ACTION ? [container?.id, blockId, actionId, pressed].join(' ') : undefined;
	const triggerId = generateTriggerId(appId);
	const trigger = pending.get(triggerId);
	if (trigger) {
		trigger.isEnd = type === ActionTypes.CLOSED;
		trigger.isSubmission = type === ActionTypes.SUBMIT;
		if (viewId) trigger.form = { appId, viewId };
	}
	// Who discards a form while it waits to be sent doesn't want it sent.
	const isWanted = () => type !== ActionTypes.SUBMIT || !trigger?.isEnd;
	let isOver = true;
	try {
		const told = toUserInteraction(interaction, triggerId);
		const text = await interactWithApp(appId, told, workspace, element, isWanted);
		if (!workspace.isCurrent()) return undefined;
		if (isContent(text)) {
			if (trigger && type === ActionTypes.SUBMIT) {
				await answerOverStream(trigger);
				// It may have refused the form where nobody could hear it.
				if (!trigger.answer && !isLoginReady()) throw new NoAnswerError();
			}
			isOver = false;
			workspace.later(AFTERTHOUGHT, () => pending.delete(triggerId));
			return trigger?.answer ?? ModalActions.CLOSE;
		}
		const answer = readAnswer(text);
		if (answer.type === ModalActions.CLOSE) {
			if (trigger?.form) tellForm(trigger.form, { isDone: true });
			return ModalActions.CLOSE;
		}
		return handlePayloadUserInteraction(answer.type, answer) ?? trigger?.answer;
	} finally {
		if (isOver) pending.delete(triggerId);
	}
}

const answerOverStream = (trigger: Trigger): Promise<void> =>
	new Promise(resolve => {
		trigger.onAnswer = resolve;
		setTimeout(resolve, trigger.answer ? 0 : STREAM_LAG);
	});

const success = v.strictObject({ success: v.literal(true) });

/** An app that wants nothing further says nothing, or only that. */
const isContent = (text: string): boolean => !text.trim() || v.is(success, parseJson(text));

/** The app has heard of the act, whatever it means to say. */
class SenselessAnswer extends Error {}

function readAnswer(text: string): ServerInteraction & { readonly type: ModalAction } {
	let sent: unknown;
	try {
		sent = JSON.parse(text);
	} catch {
		throw new SenselessAnswer('Invalid JSON response from server');
	}
	const answer = check(serverInteraction, sent, "An app's answer");
	const type = toServerModalInteractionType(answer?.type);
	if (!answer || !type) throw new SenselessAnswer(`Unknown modal interaction type: ${answer?.type}`);
	return { ...answer, type };
}

const ANSWERS: readonly unknown[] = [ModalActions.OPEN, ModalActions.UPDATE, ModalActions.CLOSE, ModalActions.ERRORS];

export const toServerModalInteractionType = (type: unknown): ModalAction | null =>
	ANSWERS.includes(type) ? (type as ModalAction) : null;

/** What the app gets. The id comes last. */
export function toUserInteraction(interaction: Interaction, triggerId: string): object {
	const { type, actionId, blockId, container, mid, rid, viewId, view: shown, isCleared } = interaction;
	const value = interaction.payload ?? interaction.value;
	if (type === ActionTypes.SUBMIT) return { type, viewId: assertViewId(viewId), payload: value, triggerId };
	if (type === ActionTypes.CLOSED) {
		return { type, payload: { viewId: assertViewId(viewId), view: shown, isCleared }, triggerId };
	}
	if (!actionId || !container) throw new Error('actionId and container are required for blockAction interaction');
	const payload = { blockId: blockId || 'default', value };
	const { id } = container;
	if (container.type !== ContainerTypes.MESSAGE) {
		return { type, actionId, payload, container: { type: ContainerTypes.VIEW, id }, triggerId };
	}
	if (!mid || !rid) throw new Error('mid and rid are required for message block actions');
	return { type, actionId, payload, container: { type: ContainerTypes.MESSAGE, id }, mid, rid, triggerId };
}

function assertViewId(viewId: string | undefined): string {
	if (!viewId) throw new Error('viewId is required for view interactions');
	return viewId;
}

/** Does what the app wants, once for each act of the user. Resolves to nothing when that can't be done. */
export function handlePayloadUserInteraction(
	type: string | undefined,
	{ triggerId = '', type: _, ...interaction }: ServerInteraction
): ModalAction | undefined {
	const trigger = pending.get(triggerId);
	if (!trigger) return undefined;
	pending.delete(triggerId);
	const appId = interaction.appId ?? trigger.appId;
	const viewId = interaction.view?.id || interaction.viewId;
	// Only this one needs no id: it is about the form that the user has acted in.
	if (type !== ModalActions.CLOSE && !(appId && viewId)) return undefined;
	trigger.answer = act(type, { ...interaction, appId: appId ?? '', viewId: viewId ?? '', triggerId }, trigger);
	trigger.onAnswer?.();
	return trigger.answer;
}

function act(
	type: string | undefined,
	answer: Omit<ModalData, 'view'> & ServerInteraction,
	{ form, isSubmission = false, isEnd, place, time }: Trigger
): ModalAction | undefined {
	const { view: shown } = answer;
	const data = shown && { ...answer, view: shown };
	switch (type) {
		case ModalActions.ERRORS:
			tellForm(answer, { errors: answer.errors });
			return type;
		case ModalActions.UPDATE: {
			if (!data) return undefined;
			const isOther = !isSameForm(data, form);
			const isThere = tellForm(data, { data, isNextStep: isSubmission && !isOther });
			// The user has chosen something for the form below.
			if (form && isThere && isSubmission && isOther) tellForm(form, { isDone: true, next: data });
			return type;
		}
		case ModalActions.OPEN:
			if (!data) return undefined;
			if (!isEnd) whenBackAt(place, time, () => openModal(data, isSubmission, form));
			return type;
		case ModalActions.CLOSE:
			if (form) tellForm(form, { isDone: true });
			return type;
		default:
			return ModalActions.CLOSE;
	}
}

/**
 * Above whatever is there, unless the same form is in front already. When the user has acted in that one, it goes on there:
 * some apps open each of their steps anew.
 */
function openModal(data: ModalData, isSubmission: boolean, form?: Form): void {
	const { name, params } = NavigationService.getCurrentRoute() ?? {};
	const shown = name === 'ModalBlockView' ? (params as { readonly data: ModalData }).data : undefined;
	if (!isSameForm(data, shown)) {
		NavigationService.push('ModalBlockView', { data, ...(isSubmission && { previous: form }) });
	} else if (isSameForm(data, form)) {
		tellForm(data, { data, isNextStep: isSubmission });
	}
}

/** Whoever has closed a form doesn't want what its app would like to show next. */
export function endActsIn(form: Form): void {
	for (const trigger of pending.values()) if (isSameForm(form, trigger.form)) trigger.isEnd = true;
}

/** Tells the app of a press or a choice. Rejects only when it hasn't heard of it. */
export const triggerBlockAction = (fields: InteractionFields, workspace: ConnectedWorkspace) =>
	triggerAction({ ...fields, type: ActionTypes.ACTION }, workspace).catch(error => {
		if (!(error instanceof SenselessAnswer)) throw error;
		log(error);
		return undefined;
	});

/** Sends a form. Whoever shows it closes it on "modal.close". */
export const triggerSubmitView = (fields: InteractionFields, workspace: ConnectedWorkspace) =>
	triggerAction({ ...fields, type: ActionTypes.SUBMIT }, workspace);

/** Tells the app that the user has closed its form. */
export const triggerCancel = (fields: InteractionFields, workspace: ConnectedWorkspace) =>
	triggerAction({ ...fields, type: ActionTypes.CLOSED }, workspace);
