/*
 * Acts as the user and as the app at once: each test begins an act, has a faked server call return
 * the app's reply, and may pass in a second answer as if it came over the stream. It then checks
 * what the act resolves to and what reached the forms. Listeners that stand in for open forms and
 * the faked navigation write to one shared list, so its order is the order of events. That list is
 * emptied before each test, while the session, the connection and the two followed forms last for
 * the whole run.
 */
import { NavigationService } from '@/lib/navigation/navigationService';
import { NoAnswerError } from '@/platform/lostNetwork';
import { interactWithApp } from '@/server/calls/apps';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession, startSession } from '@/server/testSession';
import { connectSuccess, disconnect } from '@/store/actions/connect';
import { loginSuccess } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { LoginUser } from '@/store/types';
import type { Workspace } from '../../workspace/startWorkspace';
import {
	generateTriggerId,
	handlePayloadUserInteraction,
	triggerAction,
	triggerCancel,
	triggerSubmitView
} from './interactions';
import { type FormEvent, followDoneForm, followForm } from './openForms';

// Jest hoists this above the imports, so interactions.ts gets the fake as well.
jest.mock('@/server/calls/apps', () => ({ interactWithApp: jest.fn() }));

let workspace: Workspace;
const happened: string[] = [];
/**
 * Notes only the first key of an event, so `{ isDone: true, next }` sent to "v" becomes "v
 * isDone".
 */
const hear = (form: string) => (event: FormEvent) => happened.push(`${form} ${Object.keys(event)[0]}`);

beforeAll(async () => {
	workspace = await startSession();
	store.dispatch(loginSuccess({ id: 'alice' } as LoginUser));
	store.dispatch(connectSuccess());
	// These two stay open throughout. Nobody follows "w", which is why an update for it reaches no
	// one.
	for (const viewId of ['v', 'below']) followForm({ appId: 'app', viewId }, hear(viewId));
	// One opened form adds two entries, its name and then its params as JSON.
	jest.spyOn(NavigationService, 'push').mockImplementation((name, params) => {
		happened.push(name, JSON.stringify(params));
	});
});
beforeEach(() => void happened.splice(0));
afterAll(() => endSession(workspace));

const view = { id: 'v', blocks: [] };
const errors = [{ name: 'Who?' }];

/** Sends a form to an app that answers by this text, perhaps after it has spoken over the stream. */
function send(text: string, stream?: object): Promise<string | undefined> {
	jest.mocked(interactWithApp).mockImplementation(async (_, body) => {
		const { triggerId } = body as { triggerId: string };
		const { type, ...rest } = (stream ?? {}) as { type?: string };
		// Runs before the reply is returned, so the stream's answer uses up the trigger id first.
		if (type) handlePayloadUserInteraction(type, { ...rest, triggerId });
		return text.replace('ID', triggerId);
	});
	return triggerAction({ type: 'viewSubmit', viewId: 'v', appId: 'app' }, connectedWorkspace());
}
/**
 * The answer is spread last, so a row can put another id in place of "ID", and `send` then finds
 * nothing to replace.
 */
const json = (answer: object) => JSON.stringify({ triggerId: 'ID', ...answer });

// The columns are the reply, the message over the stream, the resolved kind and the events. In
// "twice" the errors take the only answer; the update in the reply finds no pending trigger, so
// the result falls back to "errors". For "below", that form gets the data first, and then "v",
// which was sent, is told that it is done.
test.each<[string, string, object | undefined, string | undefined, string[]]>([
	['nothing', ' \n', undefined, 'modal.close', []],
	['only that it is content', '{"success":true}', undefined, 'modal.close', []],
	['errors', json({ type: 'errors', viewId: 'v', errors }), undefined, 'errors', ['v errors']],
	['another view', json({ type: 'modal.update', view }), undefined, 'modal.update', ['v data']],
	[
		'the view below it',
		json({ type: 'modal.update', view: { ...view, id: 'below' } }),
		undefined,
		'modal.update',
		['below data', 'v isDone']
	],
	[
		'a view that is not there',
		json({ type: 'modal.update', view: { ...view, id: 'w' } }),
		undefined,
		'modal.update',
		[]
	],
	['that it is done', json({ type: 'modal.close' }), undefined, 'modal.close', ['v isDone']],
	['that it is done, over the stream', '', { type: 'modal.close' }, 'modal.close', ['v isDone']],
	['a view without blocks', json({ type: 'modal.update', view: { id: 'v' } }), undefined, undefined, []],
	['an act of somebody else', json({ type: 'errors', triggerId: 'other', viewId: 'v' }), undefined, undefined, []],
	['errors over the stream', '', { type: 'errors', viewId: 'v', errors }, 'errors', ['v errors']],
	['twice', json({ type: 'modal.update', view }), { type: 'errors', viewId: 'v', errors }, 'errors', ['v errors']]
])('an app that answers %s', async (_, text, stream, kind, events) => {
	expect(await send(text, stream)).toBe(kind);
	expect(happened).toEqual(events);
});

test('a next step that the app opens under the same id comes in the same form', async () => {
	const front = { name: 'ModalBlockView', params: { data: { appId: 'app', viewId: 'v' } } };
	// The route in front shows the very form that was acted in, so it is told of the new view and
	// nothing is pushed.
	jest.spyOn(NavigationService, 'getCurrentRoute').mockReturnValueOnce(front as never);
	expect(await send(json({ type: 'modal.open', view }))).toBe('modal.open');
	expect(happened).toEqual(['v data']);
});

test('a form whose app may have refused it on a lost connection is not done', async () => {
	store.dispatch(disconnect());
	await expect(send('')).rejects.toThrow(NoAnswerError);
	// Put back for the tests that follow: while disconnected, a sent form with an empty reply and
	// no answer over the stream rejects.
	store.dispatch(connectSuccess());
	expect(happened).toEqual([]);
});

test('a form that the user has closed brings up no other one', async () => {
	jest.mocked(interactWithApp).mockImplementation(async (_, body) => {
		const { triggerId } = body as { triggerId: string };
		return json({ type: 'modal.open', view }).replace('ID', triggerId);
	});
	// Closing marks the trigger as ended, so "modal.open" is accepted but no screen is pushed.
	await triggerCancel({ viewId: 'v', appId: 'app' }, connectedWorkspace());
	expect(happened).toEqual([]);
});

test('an empty reply may overtake the answer over the stream', async () => {
	let triggerId = '';
	jest.mocked(interactWithApp).mockImplementation(async (_, body) => {
		({ triggerId } = body as { triggerId: string });
		// 20 ms lies within the 400 ms that a sent form waits after an empty reply, and the answer
		// ends that wait early.
		setTimeout(() => handlePayloadUserInteraction('errors', { triggerId, viewId: 'v', errors }), 20);
		return '';
	});
	expect(await triggerAction({ type: 'viewSubmit', viewId: 'v', appId: 'app' }, connectedWorkspace())).toBe('errors');

	// The answer to a press may be a form that takes the app a while.
	const press = { actionId: 'a', container: { type: 'view', id: 'v' } };
	jest.mocked(interactWithApp).mockImplementation(async (_, body) => {
		({ triggerId } = body as { triggerId: string });
		return '';
	});
	// A press doesn't wait for the stream: it resolves at once, but its id stays good for another
	// 10 seconds, so the form below can still open.
	expect(await triggerAction({ type: 'blockAction', appId: 'app', ...press }, connectedWorkspace())).toBe(
		'modal.close'
	);
	expect(handlePayloadUserInteraction('modal.open', { triggerId, view })).toBe('modal.open');
	// The third entry holds the params with a random id, so it is left out.
	expect(happened.slice(0, 2)).toEqual(['v errors', 'ModalBlockView']);
});

test.each([
	['a form that has closed as done opens it again, once', 'sent', ['again data']],
	['a form that is there still goes there', 'below', ['below data', 'below data']]
])('what an app says late of %s', async (_, id, events) => {
	jest.mocked(interactWithApp).mockResolvedValue('');
	const form = { viewId: 'sent', appId: 'app' };
	for (let answers = 0; answers < 2; answers++) {
		expect(await triggerSubmitView({ ...form, payload: {} }, connectedWorkspace())).toBe('modal.close');
		// Followed after the first round only, and its listener is dropped at the first event. An
		// update for "sent" is therefore heard once. In the other row that first event is
		// "isDone", which is swallowed, while "below" hears both updates.
		if (!answers) followDoneForm(form, connectedWorkspace(), hear('again'));
		const [, sent] = jest.mocked(interactWithApp).mock.lastCall ?? [];
		const { triggerId } = sent as { triggerId: string };
		handlePayloadUserInteraction('modal.update', { triggerId, view: { id, blocks: [] } });
	}
	expect(happened).toEqual(events);
});

// `{}` is valid JSON but not the exact `{"success":true}` that counts as content, so it is read as
// an answer without a type.
test.each([
	['Hello', 'Invalid JSON response from server'],
	['{}', 'Unknown modal interaction type: undefined'],
	[json({ type: 'banner.open' }), 'Unknown modal interaction type: banner.open']
])('%j is no answer', (text, message) => expect(send(text)).rejects.toThrow(message));

test('a command may be answered later, once, by the app that provides it', () => {
	const triggerId = generateTriggerId('app');
	for (let answers = 0; answers < 2; answers++) handlePayloadUserInteraction('modal.open', { triggerId, view });
	const data = { view, appId: 'app', viewId: 'v', triggerId };
	// The comparison is of JSON text, so the order of keys counts: the view first, then the app's
	// id from the trigger, the view's id and the trigger id.
	expect(happened).toEqual(['ModalBlockView', JSON.stringify({ data })]);
	const unknown = generateTriggerId();
	// Neither the trigger nor the answer names an app here, so there is no form to open.
	expect(handlePayloadUserInteraction('modal.open', { triggerId: unknown, view })).toBeUndefined();
});

test.each([
	[{ type: 'blockAction', container: { type: 'view', id: 'v' } }, 'actionId and container are required'],
	[
		{ type: 'blockAction', actionId: 'a', mid: 'm', container: { type: 'message', id: 'm' } },
		'mid and rid are required'
	],
	[{ type: 'viewClosed' }, 'viewId is required']
] as const)('%j is not sent', async (interaction, message) => {
	// Forgets the calls of earlier tests, which would otherwise fail the last check.
	jest.mocked(interactWithApp).mockClear();
	await expect(triggerAction(interaction, connectedWorkspace())).rejects.toThrow(message);
	expect(interactWithApp).not.toHaveBeenCalled();
});
