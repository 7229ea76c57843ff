/*
 * Plays an agent's work with customers' chats against a started workspace, checking what the calls
 * return and what the workspace's records hold afterwards. The long test takes one chat through
 * four versions, which lie on different sides of the version checks in the calls. Its steps build
 * on each other: the chat has to be taken again after it has gone back into the queue or to a
 * department.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { endSession, signIn, startSession } from '@/server/testSession';
import { openChat } from '../../../workspace/records/customerChats';
import type { Workspace } from '../../../workspace/startWorkspace';
import {
	changeLivechatStatus,
	closeLivechat,
	editLivechat,
	forwardLivechat,
	getCustomFields,
	getInquiriesQueued,
	getListCannedResponse,
	getRoutingConfig,
	getTagsList,
	getVisitorInfo,
	onHoldLivechat,
	returnLivechat,
	takeInquiry,
	takeResume
} from './livechat';

let workspace: Workspace;
afterEach(() => endSession(workspace));

test('the queue holds everybody who waits, however many', async () => {
	workspace = await startSession();
	// If the workspace answers in pages of fewer than 55, the count below is right only when all
	// of them were fetched.
	for (let number = 0; number < 55; number++) openChat(workspace.records, { name: `Ida ${number}`, text: 'Hello?' });
	await signIn('nora');
	await changeLivechatStatus(Sdk);
	await expect(getInquiriesQueued(connectedWorkspace())).resolves.toHaveLength(55);
});

test.each(['5.2.0', '6.9.0', '7.11.0', '8.4.0'])('version %s: a chat from the queue to its end', async version => {
	workspace = await startSession({ version, settings: { Livechat_allow_manual_on_hold: true } });
	const { records } = workspace;
	const departmentId = 'repairs0000000000';
	const { rid, person } = openChat(records, { name: 'Ida', departmentId, text: 'It flickers' });
	await signIn('nora');
	await changeLivechatStatus(Sdk);
	expect(records.people.named('nora')?.statusLivechat).toBe('available');
	await expect(getRoutingConfig(connectedWorkspace())).resolves.toMatchObject({ showQueue: true });

	// Reads the queue anew each time instead of keeping the first inquiry's id. The test opens a
	// single chat, so the first entry is the one it follows.
	const take = async () => {
		const [inquiry] = (await getInquiriesQueued(connectedWorkspace())) ?? [];
		await takeInquiry(inquiry?._id ?? '', Sdk);
	};
	await take();
	await onHoldLivechat(rid, Sdk);
	expect(records.rooms.find(rid)?.onHold).toBe(true);
	await takeResume(rid, Sdk);
	await returnLivechat(rid, undefined, Sdk);
	await take();
	// This forward fails and leaves the chat where it was, so the next one can still pass it to
	// the department.
	await expect(forwardLivechat({ roomId: rid, userId: records.people.named('tomas')?._id }, Sdk)).resolves.toBe(false);
	await expect(forwardLivechat({ roomId: rid, departmentId }, Sdk)).resolves.toBe(true);
	await take();

	await editLivechat(
		{ _id: person._id, email: 'ida@example.com', livechatData: { city: 'Ghent' } },
		{ _id: rid, topic: 'Lamps', tags: ['Warranty'], livechatData: { 'serial-number': '7' } },
		Sdk
	);
	await expect(getVisitorInfo(person._id, Sdk)).resolves.toMatchObject({
		visitor: { visitorEmails: [{ address: 'ida@example.com' }], livechatData: { city: 'Ghent' } }
	});
	expect(records.rooms.find(rid)).toMatchObject({ topic: 'Lamps', livechatData: { 'serial-number': '7' } });
	expect((await getTagsList(Sdk)).map(({ name }) => name)).toContain('Praise');
	expect((await getCustomFields(Sdk)).customFields).toHaveLength(3);
	// "contact" isn't part of the shortcut "flicker", so the search has to look beyond shortcuts.
	const { cannedResponses } = await getListCannedResponse({ text: 'contact', scope: 'department', departmentId }, Sdk);
	expect(cannedResponses?.map(({ shortcut }) => shortcut)).toEqual(['flicker']);

	await closeLivechat(rid, 'Cleaned', ['Question'], Sdk);
	// "Warranty" comes from the edit above and "Question" from closing: the tags given at the end
	// are added to the earlier ones.
	expect(records.rooms.find(rid)).toMatchObject({ tags: ['Warranty', 'Question'], closedAt: expect.any(Date) });
});
