/*
 * Checks that the queue in the store follows the one the workspace keeps for an agent. Customers'
 * chats are opened and taken directly in the workspace's records, so the app learns of them
 * through its own requests and subscriptions. The recorded traffic tells when a request has gone
 * out, and can hold or refuse an answer to force a certain order of events.
 */
import { changeLivechatStatus, getInquiriesQueued, takeInquiry } from '@/server/calls/livechat';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { inquiryRequest } from '@/store/actions/inquiry';
import { selectServerRequest } from '@/store/actions/server';
import { store } from '@/store/holder';
import { openChat, take } from '../../workspace/records/customerChats';
import { DEMO_PEOPLE } from '../../workspace/records/demo';
import { Refusal } from '../../workspace/server/refusal';
import type { Workspace } from '../../workspace/startWorkspace';
import { add, endFlows, isIn, openWorkspace, signInTo, startFlows, until } from './testFlows';

const REPAIRS = 'repairs';
const QUEUED = 'livechat/inquiries.queuedForUser';

/**
 * Agents who aren't named in `onDuty` start without a livechat status. Both nora and tomas belong
 * to Repairs.
 */
const open = (onDuty: readonly string[] = [], version = '8.4.0') =>
	openWorkspace({
		version,
		rooms: [],
		people: DEMO_PEOPLE.map(person => ({
			...person,
			statusLivechat: onDuty.includes(person.username ?? '') ? 'available' : undefined
		})),
		helpdesk: { departments: [{ _id: REPAIRS, name: 'Repairs', agents: ['nora', 'tomas'] }] }
	});

/**
 * Without a `departmentId` the chat belongs to no department: below, nora sees such a chat and
 * tomas doesn't.
 */
const ask = ({ records }: Workspace, name: string, departmentId?: string) =>
	openChat(records, { name, departmentId, text: 'Hello?' });

/**
 * Takes the chat behind the app's back, as a colleague on another device would. An unknown
 * username does nothing.
 */
function takeAs({ records }: Workspace, username: string, rid: string): void {
	const person = records.people.named(username);
	if (person) take(records, person, records.customers.inquiryOf(rid)?._id ?? '');
}

const names = () => store.getState().inquiry.queued.map(({ name }) => name);
/**
 * Order counts, since the joined names are compared: Ida and Max must give "Ida,Max". Called
 * without names, it waits for an empty queue.
 */
const waiting = (...wanted: string[]) => until(() => names().join() === wanted.join());
/** The list has been fetched again behind the subscriptions, and what comes now comes by these. */
const settled = ({ traffic }: Workspace) => until(() => traffic.named(QUEUED).length >= 2);

beforeEach(startFlows);
afterEach(endFlows);

test.each([
	['nora', ['Ida', 'Max']],
	['tomas', ['Max']]
])('%s sees who waits for them: as it happens, after a change of duty and after a reconnect', async (agent, all) => {
	const workspace = await open();
	await signInTo(workspace, agent);
	// Ida asks before the agent is on duty, so she has to come with the fetched list; Max asks
	// once the subscriptions stand.
	ask(workspace, 'Ida');
	await changeLivechatStatus(Sdk);
	await until(({ inquiry }) => inquiry.enabled);
	await settled(workspace);
	const { rid } = ask(workspace, 'Max', REPAIRS);
	await waiting(...all);

	// The same call switches duty both ways: off here, which empties the queue, and on again
	// below.
	await changeLivechatStatus(Sdk);
	await waiting();
	await changeLivechatStatus(Sdk);
	await waiting(...all);

	await workspace.pause();
	await until(({ meteor }) => !meteor.connected);
	const other = workspace.records.people.named(agent === 'nora' ? 'tomas' : 'nora');
	if (other) other.statusLivechat = 'available';
	// Max is taken and Eva asks during the outage, so no event can report either; the list must be
	// fetched anew after the reconnect.
	takeAs(workspace, other?.username ?? '', rid);
	ask(workspace, 'Eva', REPAIRS);
	await workspace.resume();
	// Everybody but Max, the last name, is still waiting: nora sees Ida and Eva, tomas just Eva.
	await waiting(...all.slice(0, -1), 'Eva');
	ask(workspace, 'Tom', REPAIRS);
	await waiting(...all.slice(0, -1), 'Eva', 'Tom');
});

test('what changes while the list is on its way is newer than the list', async () => {
	const workspace = await open(['nora', 'tomas']);
	const { rid } = ask(workspace, 'Ida', REPAIRS);
	await signInTo(workspace, 'nora');
	await settled(workspace);
	await waiting('Ida');
	const release = workspace.traffic.holdNextAnswer(QUEUED);
	// Counted before the dispatch, so that the wait below ends with this request and not with an
	// earlier one.
	const before = workspace.traffic.named(QUEUED).length;
	store.dispatch(inquiryRequest());
	await until(() => workspace.traffic.named(QUEUED).length > before);
	await new Promise(resolve => setTimeout(resolve, 50));
	takeAs(workspace, 'tomas', rid);
	ask(workspace, 'Max', REPAIRS);
	// The list's answer is still held back, so this change has come by the subscriptions.
	await waiting('Max');
	release();
	// The held request is the first beyond `before`, and another must follow it: with 2 before,
	// the wait ends at 4.
	await until(() => workspace.traffic.named(QUEUED).length > before + 1);
	expect(names()).toEqual(['Max']);
});

test('departments that could not be had are asked for again', async () => {
	const workspace = await open(['tomas']);
	const id = workspace.records.people.named('tomas')?._id;
	const call = `livechat/agents/${id}/departments`;
	// Refuses one request, so that asking again succeeds. The agent's id is part of the call's
	// name and has to be looked up first.
	workspace.traffic.refuseNext(call, new Refusal('', 'Busy', 500));
	await signInTo(workspace, 'tomas');
	await until(({ inquiry }) => inquiry.error.status === 500);
	// Max may ask only once the queue's stream has been requested, after the failure has shown in
	// the state.
	await until(() => workspace.traffic.named('stream-livechat-inquiry-queue-observer').length);
	ask(workspace, 'Max', REPAIRS);
	await waiting('Max');
});

test('one workspace hears nothing of the queue of another, and who is no agent is asked for none', async () => {
	const [first, second] = await Promise.all([open(['nora']), open()]);
	ask(first, 'Ida');
	await signInTo(first, 'nora');
	await waiting('Ida');
	await signInTo(second, 'bob');
	expect(names()).toEqual([]);
	ask(first, 'Max');
	// Matches every call with "livechat" in its name, whether it fetches a list or subscribes to a
	// stream.
	expect(second.traffic.calls.filter(({ name }) => name.includes('livechat'))).toEqual([]);
	store.dispatch(selectServerRequest(first.url, '8.4.0'));
	await until(isIn(first));
	// Max asked while the app was in the other workspace, and appears on the return beside Ida.
	await waiting('Ida', 'Max');
});

test('of two who take the same chat at once one gets it', async () => {
	const workspace = await open(['nora', 'tomas']);
	const { rid } = ask(workspace, 'Ida', REPAIRS);
	await add(workspace);
	await signInTo(workspace, 'tomas');
	// Fetched while the chat is still free, so tomas holds a valid id when nora takes it first.
	const [inquiry] = (await getInquiriesQueued(connectedWorkspace())) ?? [];
	takeAs(workspace, 'nora', rid);
	await expect(takeInquiry(inquiry?._id ?? '', Sdk)).rejects.toMatchObject({
		data: { errorType: 'error-inquiry-taken' }
	});
	// The refused agent's queue empties too, as the chat no longer waits for anybody.
	await waiting();
});
