/*
 * Shows the room info screen in front of a test workspace and checks which buttons and texts it
 * offers for a direct conversation, a person without a room, a channel and a customer's chat. Only
 * the livechat calls and the two call hooks are mocked, so stored records and the workspace's
 * replies or refusals reach the screen through its own hooks. Every test gets a new workspace
 * first and ends the session afterwards. Where a request has to fail and be made again, the test
 * begins a catch-up by hand once the first request is out.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { getDepartmentInfo, getVisitorInfo } from '@/server/calls/livechat';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { endSession } from '@/server/testSession';
import { RID, startInRoom } from '@/services/messages/testRoom';
import { store } from '@/store/holder';
import { Nothing, showScreen } from '@/views/testScreen';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace } from '../../../../workspace/startWorkspace';
import { RoomInfoView } from '.';

// Jest lifts these calls above the imports, so the screen and this file get the same mock
// functions. A factory replaces its whole module: an export that it doesn't list is undefined.
jest.mock('@/server/calls/livechat', () => ({ getVisitorInfo: jest.fn(), getDepartmentInfo: jest.fn() }));
jest.mock('@/containers/calls/useNewMediaCall', () => ({ useNewMediaCall: jest.fn() }));
jest.mock('@/containers/calls/useVideoConf', () => ({ useVideoConf: jest.fn() }));

let workspace: Workspace;
beforeEach(async () => {
	// The permission keeps the voice button on the screen while the active call makes it wait. The
	// mock returns this one object at every call, so a test can get hold of the very
	// openNewMediaCall that the screen was given.
	jest.mocked(useNewMediaCall).mockReturnValue({
		hasMediaCallPermission: true,
		isInActiveCall: true,
		openNewMediaCall: jest.fn(),
		startCallImmediate: jest.fn()
	});
	jest.mocked(useVideoConf).mockReturnValue({
		callEnabled: true,
		disabledTooltip: false,
		showInitCallActionSheet: jest.fn()
	});
	workspace = await startInRoom();
});
afterEach(() => endSession(workspace));

/**
 * The record's id is taken from its rid, which is also what the tests pass to the screen as a
 * param.
 */
const storeRoom = (room: { rid: string; [field: string]: unknown }) =>
	storeRecords(activeDatabase().get('subscriptions'), { records: [room], idOf: ({ rid }) => rid });

test("a person's buttons are folded where they don't fit, and wait while there is a call", async () => {
	const { id = '' } = store.getState().login.user;
	await storeRoom({ _id: 'dm', rid: 'dm', t: 'd', name: 'bob', uids: [id, 'bob'] });
	// Having an _id, this member is shown as it is and useUser doesn't ask the workspace for the
	// person. Car is empty on purpose, to show that a field without content gets no label either.
	const member = { _id: 'bob', username: 'bob', name: 'Bob', utcOffset: -3, customFields: { Desk: '4b', Car: '' } };
	await showScreen(
		'RoomInfoView',
		RoomInfoView,
		{ rid: 'dm', t: 'd', fromRid: 'dm', member },
		{ ReportUserView: Nothing }
	);
	const names = () => screen.getAllByRole('button').map(button => button.getAttribute('aria-label'));
	// The whole list is compared in order, so Block and Report standing beside the others instead
	// of behind More would fail here.
	await waitFor(() => expect(names()).toEqual(['Message', 'Voice call', 'Video call', 'More']));
	fireEvent.click(screen.getByRole('button', { name: 'Voice call' }));
	// Calling the hook outside a component works only because it is a mock.
	expect(useNewMediaCall('dm').openNewMediaCall).not.toHaveBeenCalled();
	fireEvent.click(screen.getByRole('button', { name: 'More' }));
	expect(await screen.findByText('Block')).toBeTruthy();
	expect(screen.getByText('Report')).toBeTruthy();
	// Just the end of the text is matched, since the time before it depends on the clock.
	expect(screen.getByText(/\(UTC -3\)$/)).toBeTruthy();
	expect([screen.queryByText('Desk'), screen.queryByText('Car')].map(Boolean)).toEqual([true, false]);
});

test("there is nobody to block where the user doesn't belong to the room", async () => {
	const bob = workspace.records.people.named('bob')?._id ?? '';
	// With no stored room for either id, the subject has isStored false and no roomFromRid. The
	// person alone is left, who can be reported but not blocked.
	const params = { rid: bob, t: 'd', fromRid: 'elsewhere' };
	await showScreen('RoomInfoView', RoomInfoView, params, { ReportUserView: Nothing });
	expect(await screen.findByText('@bob')).toBeTruthy();
	expect(screen.getByRole('button', { name: 'Report' })).toBeTruthy();
	expect(screen.queryByRole('button', { name: 'Block' })).toBeNull();
});

test('nothing can be done to a person before their name is known, and that is asked again after a reconnection', async () => {
	const bob = workspace.records.people.named('bob')?._id ?? '';
	// Has to be set before the screen is shown, because the screen asks for the person as soon as
	// it is there. No member is passed, so the name can come only from this request.
	workspace.traffic.refuseNext('users.info', new Refusal('error-internal', 'Not now'));
	await showScreen('RoomInfoView', RoomInfoView, { rid: bob, t: 'd', fromRid: RID }, { ReportUserView: Nothing });
	const isOff = (name: string) => screen.getByRole('button', { name }).hasAttribute('disabled');
	// The buttons are off before the request as well, so waiting for it first makes sure that they
	// are still off after the screen has asked.
	await waitFor(() => expect(workspace.traffic.named('users.info')).toHaveLength(1));
	await waitFor(() => expect(['Message', 'Report'].map(isOff)).toEqual([true, true]));
	// The refusal was for one request only; the one that follows the catch-up is answered and
	// brings the name.
	act(() => connectedWorkspace().catchUps.begin());
	await waitFor(() => expect(['Message', 'Report'].map(isOff)).toEqual([false, false]));
});

test('a room of which little is told says so', async () => {
	await showScreen('RoomInfoView', RoomInfoView, { rid: RID, t: 'c' });
	expect(screen.getByTestId('room-info-view-name').textContent).toBe('garden');
	expect(screen.getByText('No topic provided.')).toBeTruthy();
	expect(screen.queryByTestId('room-info-view-broadcast')).toBeNull();
});

test("a customer's chat shows the customer, their device and the department, also when the network was away", async () => {
	const userAgent = 'Mozilla/5.0 (X11; Linux x86_64; rv:128.0) Gecko/20100101 Firefox/128.0';
	const visitorEmails = [{ address: 'ann@shop.example' }, { address: 'ann@home.example' }];
	const visitor = { _id: 'ann', username: 'guest-1', userAgent, visitorEmails, phone: [] };
	// A failed fetch rejects with a TypeError, so this stands for a lost network rather than a
	// refusal by the workspace. Both livechat calls reject with it once and answer from then on.
	const isLost = new TypeError('Failed to fetch');
	jest
		.mocked(getVisitorInfo)
		.mockRejectedValueOnce(isLost)
		.mockResolvedValue({ success: true, visitor } as never);
	jest
		.mocked(getDepartmentInfo)
		.mockRejectedValueOnce(isLost)
		.mockResolvedValue({ success: true, department: { _id: 'd', name: 'Repairs' } });
	// The type makes the screen look for a customer, visitor._id says which one, and departmentId
	// leads to the department's name.
	await storeRoom({
		_id: 'l',
		rid: 'l',
		t: 'l',
		fname: 'Ann',
		visitor: { _id: 'ann' },
		departmentId: 'd',
		tags: ['a', 'b']
	});
	await showScreen('RoomInfoView', RoomInfoView, { rid: 'l', t: 'l' });
	// The catch-up must come after the first round of requests. Begun earlier, it could pass
	// before anything had failed, and nothing would be left to ask again.
	await waitFor(() => expect(getDepartmentInfo).toHaveBeenCalled());
	act(() => connectedWorkspace().catchUps.begin());
	// Bowser reads the name Firefox and the version 128.0 out of the userAgent, and withVersion
	// joins them with a space.
	expect(await screen.findByText('Firefox 128.0')).toBeTruthy();
	const text = document.body.textContent;
	for (const part of ['guest-1', 'ann@shop.example', 'ann@home.example', 'Repairs', 'a, b'])
		expect(text).toContain(part);
	// The visitor's phone list is empty, so its label must be missing too.
	expect(screen.queryByText('Phone')).toBeNull();
});
