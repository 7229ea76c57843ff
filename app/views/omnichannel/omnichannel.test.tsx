/*
 * Runs the screens for customers' chats against a workspace started for each test, and checks what
 * they show and which requests reach it. Before each test nora signs in, a customer opens a chat
 * and nora takes it, so the screens have a real room to work on. The tests then allow permissions
 * where they need them, hold or refuse single requests to force an order or a failure, and read
 * the recorded traffic.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { alert } from '@/platform/window/alert';
import { endSession, signIn, startSession } from '@/server/testSession';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { ROOM } from '@/store/actionTypes';
import { store } from '@/store/holder';
import { openChat, take } from '../../../workspace/records/customerChats';
import type { Customer } from '../../../workspace/records/customers';
import { Refusal } from '../../../workspace/server/refusal';
import type { Workspace } from '../../../workspace/startWorkspace';
import { showScreen } from '../testScreen';
import { CannedResponseDetail } from './CannedResponseDetail';
import { CannedResponsesListView } from './CannedResponsesListView';
import { ForwardLivechatView } from './ForwardLivechatView';
import { LivechatEditView } from './LivechatEditView';
import { PickerView } from './PickerView';

// Replaced by an automatic mock, so that a test can read with which texts it was called.
jest.mock('@/platform/window/alert');

/**
 * All are global, so narrowing to a department finds none. There are 30, more than the 25 that the
 * screen asks for at once.
 */
const cannedResponses = Array.from({ length: 30 }, (_, index) => ({
	_id: `r${index}`,
	shortcut: `greet${index}`,
	text: index < 26 ? 'Hello' : 'Good evening',
	scope: 'global' as const,
	tags: []
}));

let workspace: Workspace;
let customer: Customer;

beforeEach(async () => {
	// Two fields share the id `email` but differ in scope, which shows whether the form keeps the
	// customer's apart from the chat's. The hidden `rating` must not appear.
	workspace = await startSession({
		people: [
			{ username: 'nora', password: 'nora-demo', roles: ['user', 'livechat-agent'], statusLivechat: 'available' },
			{ username: 'tomas', roles: ['user', 'livechat-agent'], statusLivechat: 'available' }
		],
		helpdesk: {
			departments: [
				{ _id: 'help', name: 'Help', agents: [] },
				{ _id: 'legal', name: 'Legal', agents: [] }
			],
			customFields: [
				{ _id: 'email', label: 'Second address', scope: 'visitor', visibility: 'visible', type: 'input' },
				{ _id: 'email', label: 'Who else to tell', scope: 'room', visibility: 'visible', type: 'input' },
				{ _id: 'rating', label: 'Rating', scope: 'room', visibility: 'hidden', type: 'input' }
			],
			cannedResponses
		}
	});
	// Comes before the role is put in the store below, since it is the signed-in user whose roles
	// are set there.
	await signIn('nora');
	const { records } = workspace;
	customer = openChat(records, { name: 'Ida', email: 'ida@example.com', text: 'Hello?' });
	const nora = records.people.named('nora');
	// The chat has to be nora's own: the forwarding test expects her to be left out of the choice
	// of agents.
	if (nora) take(records, nora, records.customers.inquiryOf(customer.rid)?._id ?? '');
	store.dispatch(setUser({ roles: ['livechat-agent'] }));
	// The mock lives as long as the module, so calls from an earlier test would otherwise satisfy
	// the check for an alert.
	jest.mocked(alert).mockClear();
});
afterEach(() => endSession(workspace));

/**
 * Sets the whole text at once, as one change. An empty text therefore clears the field.
 */
const type = (testID: string, text: string) =>
	fireEvent.change(screen.getByTestId(testID), { target: { value: text } });
const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));

/**
 * Gives each named permission to the role that nora has in the store: `allow('a')` dispatches `{
 * a: ['livechat-agent'] }`.
 */
const allow = (...permissions: string[]) =>
	store.dispatch(setPermissions(Object.fromEntries(permissions.map(name => [name, ['livechat-agent']]))));

test('only what was typed is sent, each field under its own name, and a refusal keeps the form', async () => {
	allow('edit-omnichannel-contact', 'edit-livechat-room-customfields');
	const { person, visitor, rid } = customer;
	const roomUser = { ...visitor, visitorEmails: [{ address: 'ida@example.com' }] };
	// An empty `sms` object is still truthy, so the form takes this for an SMS chat and leaves the
	// typed phone number out of what it sends.
	await showScreen('LivechatEditView', LivechatEditView, { room: { rid, tags: ['lamp'], sms: {} }, roomUser });
	// The workspace's own fields arrive after the screen is drawn. Once this one is there, the
	// absence of `rating` below means that it was filtered out, not that it is late.
	await screen.findByTestId('livechat-edit-view-visitorFields-email');
	expect(screen.queryByTestId('livechat-edit-view-roomFields-rating')).toBeNull();
	// Clearing a field counts as typing: the empty address must be sent, and not be mistaken for
	// an untouched field.
	type('livechat-edit-view-contact-email', '');
	type('livechat-edit-view-contact-phone', '123');
	type('livechat-edit-view-visitorFields-email', 'one');
	type('livechat-edit-view-roomFields-email', 'two');
	// Has to be set before the press, as it applies to the next request of that name.
	workspace.traffic.refuseNext('livechat/room.saveInfo', new Refusal('', 'Not on Sundays'));
	press('livechat-edit-view-submit');
	await waitFor(() => expect(alert).toHaveBeenCalled());
	expect(jest.mocked(alert).mock.lastCall?.[1]).toBe('Not on Sundays');
	// Name, topic and tags were not touched and so are missing here, although the form knows the
	// tag `lamp`. The phone number is missing because of the SMS.
	expect(workspace.traffic.named('livechat/room.saveInfo').at(-1)?.given).toEqual({
		guestData: { _id: person._id, email: '', livechatData: { email: 'one' } },
		roomData: { _id: rid, livechatData: { email: 'two' } }
	});
	expect(screen.getByTestId('livechat-edit-view-visitorFields-email')).toHaveProperty('value', 'one');
});

test('who may not edit sees what is known', async () => {
	// Without the permission for the chat's fields, the customer's name can be edited while the
	// topic is shown read-only.
	allow('edit-omnichannel-contact');
	const { visitor, rid } = customer;
	await showScreen('LivechatEditView', LivechatEditView, { room: { rid, topic: 'Lamps' }, roomUser: { ...visitor } });
	expect(screen.getByTestId('livechat-edit-view-contact-name')).toHaveProperty('readOnly', false);
	expect(screen.getByTestId('livechat-edit-view-chat-topic')).toMatchObject({ readOnly: true, value: 'Lamps' });
});

test('a chat goes to what was picked last, and the same can be picked again', async () => {
	const dispatch = jest.spyOn(store, 'dispatch');
	// Held before the screen opens, so that its question about the room stays unanswered until
	// `tellOfChat` runs.
	const tellOfChat = workspace.traffic.holdNext('rooms.info');
	await showScreen('ForwardLivechatView', ForwardLivechatView, { rid: customer.rid }, { PickerView });
	// Collects what the forwarding actions carried, in the order of their dispatch, and passes
	// over all other actions.
	const forwarded = () =>
		dispatch.mock.calls.flatMap(([action]) =>
			action.type === ROOM.FORWARD && 'transferData' in action ? [action.transferData] : []
		);
	const pick = async (box: string, label: string) => {
		press(`forward-livechat-view-${box}`);
		fireEvent.click(await screen.findByTestId(`picker-view-${label}`));
		// The picker must be gone before the next press, which is meant for the form beneath it.
		await waitFor(() => expect(screen.queryByTestId('picker-view')).toBeNull());
	};
	// Legal is picked twice in a row: a form that reacted just to a changed value would forward
	// once here and fail the count below.
	await pick('department', 'Legal');
	await pick('department', 'Legal');
	await pick('department', 'Help');
	const roomId = customer.rid;
	expect(forwarded()).toEqual(['legal', 'legal', 'help'].map(departmentId => ({ roomId, departmentId })));

	// Whoever has the chat is no choice, however late the workspace tells who that is.
	press('forward-livechat-view-agent');
	// The picker is open before the room's answer is let through, which is the late case under
	// test.
	await screen.findByTestId('picker-view');
	tellOfChat();
	// One search for agents is expected in all, and it has to carry nora's id, known only from the
	// answer just released.
	await waitFor(() => expect(workspace.traffic.named('users.autocomplete')).toHaveLength(1));
	const nora = workspace.records.people.named('nora');
	expect(JSON.stringify(workspace.traffic.named('users.autocomplete'))).toContain(nora?._id);
});

test('canned responses come in pages, are narrowed, and a page that failed can be had again', async () => {
	const asked = () => workspace.traffic.named('canned-responses').map(({ given }) => given);
	// Refuses the first page, so the list begins with the failure and its button to try again.
	workspace.traffic.refuseNext('canned-responses', new Refusal('', 'Busy', 500));
	await showScreen('CannedResponsesListView', CannedResponsesListView, { rid: customer.rid }, { CannedResponseDetail });
	fireEvent.click(await screen.findByText('Try again'));
	await screen.findByTestId('canned-response-greet0');
	press('canned-responses-view-filter');
	fireEvent.click(await screen.findByTestId('department-filter-legal'));
	await screen.findByText('No canned responses');
	// A new filter starts from offset 0 again. The numbers are expected as strings.
	expect(asked().at(-1)).toEqual({ offset: '0', count: '25', scope: 'department', departmentId: 'legal' });
	press('canned-responses-view-filter');
	fireEvent.click(await screen.findByTestId('department-filter-global'));
	fireEvent.click(await screen.findByTestId('canned-response-greet0'));
	expect(await screen.findByText('Sharing')).toBeTruthy();
	// Just the scope matters here, so the offset and count are left unchecked.
	expect(asked().at(-1)).toMatchObject({ scope: 'global' });
});
