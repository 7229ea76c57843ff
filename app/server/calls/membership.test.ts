/*
 * Checks what the calls about members, discussions, invitations, livechat and teams send, and what
 * they bring back. The table pretends a version, runs one call and compares what the workspace
 * last received under a name, whatever it answered. The two longer tests chain calls that must
 * succeed, each building on ids that earlier ones brought. They all share one workspace and one
 * signed-in user, so the traffic keeps growing from row to row.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { endSession, pretendVersion, signIn, startSession } from '@/server/testSession';
import type { Workspace } from '../../../workspace/startWorkspace';
import { createDiscussion, getDiscussions } from './discussions';
import { findOrCreateInvite, inviteToken, sendInvitationReply, validateInviteToken } from './invites';
import { closeLivechat, editLivechat, getDepartments, getListCannedResponse, returnLivechat } from './livechat';
import {
	addUsersToRoom,
	getRoomMembers,
	getRoomRoles,
	ignoreUser,
	removeUserFromRoom,
	toggleBlockUser,
	toggleMuteUserInRoom,
	toggleRoomLeader,
	toggleRoomModerator,
	toggleRoomOwner
} from './members';
import { createChannel } from './rooms';
import {
	addRoomsToTeam,
	convertChannelToTeam,
	convertTeamToChannel,
	createTeam,
	getTeamListRoom,
	leaveTeam,
	removeTeamMember,
	removeTeamRoom,
	teamListRoomsOfUser,
	updateTeamRoom
} from './teams';

let workspace: Workspace;
beforeAll(async () => {
	workspace = await startSession();
	await signIn('alice');
});
// The session outlives each test, so an old version pretended in one row would otherwise still
// decide which call the next test makes.
afterEach(() => pretendVersion(workspace, workspace.records.version));
afterAll(() => endSession(workspace));

/**
 * With type 'all' no status is sent; allUsers matters only below 3.16.0, where it becomes the
 * second parameter of the method.
 */
const everybody = { rid: 'GENERAL', roomType: 'c', type: 'all', allUsers: true } as const;
/**
 * The type 'p' only chooses the path, as in groups.kick. It is not sent itself, so the expected
 * body holds just the two ids.
 */
const member = { roomId: 'r', t: 'p', userId: 'u' };
const given = { roomId: 'r', userId: 'u' };

// Each row holds a version, the name to look for in the traffic, the call and what should have
// arrived. The call is a function so that it runs only after the version is pretended. Numbers and
// booleans in a GET query arrive as strings, such as offset '25'; method calls arrive as an array
// of parameters. Pairs such as 6.8.0 and 6.7.9 stand on both sides of a version check.
test.each<[string, string, () => Promise<unknown>, unknown]>([
	[
		'8.0.0',
		'channels.members',
		() => getRoomMembers(everybody, connectedWorkspace()),
		{ roomId: 'GENERAL', offset: '0', count: '10' }
	],
	[
		'8.0.0',
		'channels.members',
		() => getRoomMembers({ ...everybody, type: 'online', filter: 'bo', skip: 25, limit: 25 }, connectedWorkspace()),
		{ roomId: 'GENERAL', offset: '25', count: '25', status: ['online'], filter: 'bo' }
	],
	[
		'3.15.0',
		'getUsersOfRoom',
		() => getRoomMembers(everybody, connectedWorkspace()),
		['GENERAL', true, { skip: 0, limit: 10 }]
	],
	['8.0.0', 'groups.kick', () => removeUserFromRoom(member, Sdk), given],
	['8.0.0', 'groups.addOwner', () => toggleRoomOwner({ ...member, isOwner: true }, Sdk), given],
	['8.0.0', 'groups.removeLeader', () => toggleRoomLeader({ ...member, isLeader: false }, Sdk), given],
	['8.0.0', 'groups.addModerator', () => toggleRoomModerator({ ...member, isModerator: true }, Sdk), given],
	['6.8.0', 'rooms.muteUser', () => toggleMuteUserInRoom('r', 'bob', 'u', true, Sdk), given],
	[
		'6.7.9',
		'unmuteUserInRoom',
		() => toggleMuteUserInRoom('r', 'bob', 'u', false, Sdk),
		[{ rid: 'r', username: 'bob' }]
	],
	['8.0.0', 'addUsersToRoom', () => addUsersToRoom('r', Sdk), [{ rid: 'r', users: [] }]],
	['8.0.0', 'unblockUser', () => toggleBlockUser('r', 'u', false, Sdk), [{ rid: 'r', blocked: 'u' }]],
	[
		'8.0.0',
		'chat.ignoreUser',
		() => ignoreUser({ rid: 'r', userId: 'u', ignore: false }, Sdk),
		{ rid: 'r', userId: 'u', ignore: 'false' }
	],
	[
		'8.0.0',
		'chat.getDiscussions',
		() => getDiscussions({ roomId: 'r', offset: 0, count: 50, text: '' }, Sdk),
		{ roomId: 'r', offset: '0', count: '50' }
	],
	['8.0.0', 'rooms.invite', () => sendInvitationReply('r', 'reject', Sdk), { roomId: 'r', action: 'reject' }],
	[
		'4.7.0',
		'channels.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'c' }, Sdk),
		{ channelId: 'r', channelName: 'n' }
	],
	[
		'4.8.0',
		'channels.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'c' }, Sdk),
		{ channelId: 'r' }
	],
	[
		'4.8.0',
		'groups.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'p' }, Sdk),
		{ roomId: 'r', roomName: 'n' }
	],
	['8.0.0', 'teams.leave', () => leaveTeam({ teamId: 't', rooms: [] }, Sdk), { teamId: 't' }],
	['8.0.0', 'teams.convertToChannel', () => convertTeamToChannel({ teamId: 't', selected: [] }, Sdk), { teamId: 't' }],
	['8.0.0', 'livechat/room.closeByUser', () => closeLivechat('r', 'bye', [], Sdk), { rid: 'r', comment: 'bye' }],
	['7.0.0', 'livechat:closeRoom', () => closeLivechat('r', 'bye', [], Sdk), ['r', 'bye', { clientAction: true }]],
	[
		'5.3.0',
		'livechat/room.saveInfo',
		() => editLivechat({ _id: 'v' }, { _id: 'r' }, Sdk),
		{ guestData: { _id: 'v' }, roomData: { _id: 'r' } }
	],
	['7.11.0', 'livechat:returnAsInquiry', () => returnLivechat('r', 'd', Sdk), ['r']],
	['8.0.0', 'livechat/department', () => getDepartments(undefined, Sdk), {}],
	['8.0.0', 'canned-responses', () => getListCannedResponse({}, Sdk), { offset: '0', count: '25' }]
])('asks version %s: %s', async (version, name, call, sent) => {
	pretendVersion(workspace, version);
	// Rows with made-up ids such as 'r' may be refused. Only the request matters here, so a
	// rejection is swallowed.
	await call().catch(() => {});
	// Names such as channels.members occur in several rows, so the last entry is the one to
	// compare.
	expect(workspace.traffic.named(name).at(-1)?.given).toEqual(sent);
});

test('people, roles, discussions and invitations of a room', async () => {
	const options = { readOnly: false, broadcast: false, encrypted: false };
	// With type true the reply carries the new room as group; the team test below passes false and
	// reads channel instead.
	const { group } = await createChannel({ ...options, name: 'galley', type: true, users: ['bob'] }, Sdk);
	const rid = group?._id ?? '';
	// Only bob was named, yet two are expected: alice belongs to the room because she created it.
	await expect(getRoomMembers({ ...everybody, rid, roomType: 'p' }, connectedWorkspace())).resolves.toMatchObject({
		items: [{ username: 'alice' }, { username: 'bob' }],
		total: 2
	});
	// The list must have exactly one entry: bob is a member but holds no role in the room.
	await expect(getRoomRoles(rid, 'p', Sdk)).resolves.toMatchObject({
		roles: [{ u: { username: 'alice' }, roles: ['owner'] }]
	});
	// Below 3.16.0 a filter makes getRoomMembers read pages of 100 and search them itself. Two
	// records are fewer than 100, so one page is enough; 'BO' finds 'bob' regardless of case, and
	// total counts the matches, 1 rather than 2.
	pretendVersion(workspace, '3.15.0');
	const found = { items: [{ username: 'bob' }], total: 1 };
	await expect(getRoomMembers({ ...everybody, rid, filter: 'BO' }, connectedWorkspace())).resolves.toMatchObject(found);
	// Put back here already, because afterEach comes too late for the calls below.
	pretendVersion(workspace, workspace.records.version);
	const discussion = { prid: rid, t_name: 'Soup', reply: '', users: [] };
	await expect(createDiscussion(discussion, Sdk)).resolves.toMatchObject({ discussion: { fname: 'Soup', prid: rid } });
	// The parent room is asked, and the discussion shows up there as a message with its name as
	// the text.
	await expect(getDiscussions({ roomId: rid, offset: 0, count: 50 }, Sdk)).resolves.toMatchObject({
		messages: [{ msg: 'Soup' }]
	});
	const { url } = await findOrCreateInvite({ rid, days: 1, maxUses: 0 }, Sdk);
	// The token is the last part of the link's path.
	const token = url?.split('/').at(-1) ?? '';
	await expect(validateInviteToken(token, Sdk)).resolves.toMatchObject({ valid: true });
	await expect(inviteToken(token, Sdk)).resolves.toMatchObject({ room: { rid, t: 'p' } });
});

test('a team, its rooms and its people', async () => {
	const options = { users: ['bob'], readOnly: false, broadcast: false, encrypted: false };
	const { channel } = await createChannel({ ...options, name: 'deck', type: false }, Sdk);
	const roomId = channel?._id ?? '';
	await createTeam({ ...options, name: 'crew', type: true }, Sdk);
	// The team's id is read from the workspace's own records, through the room that bears the
	// team's name.
	const team = workspace.records.rooms.named('crew');
	const teamId = team?.teamId ?? '';
	expect(team?.t).toBe('p');
	// Has to come before the update below, which marks a room of the team as default.
	await addRoomsToTeam({ teamId, rooms: [roomId] }, Sdk);
	await updateTeamRoom({ roomId, isDefault: true }, Sdk);
	// 'de' matches 'deck', and teamDefault shows that the update took effect.
	await expect(
		getTeamListRoom({ teamId, count: 25, offset: 0, type: 'all', filter: 'de' }, Sdk)
	).resolves.toMatchObject({
		rooms: [{ _id: roomId, teamDefault: true }]
	});
	const userId = workspace.records.people.all().find(({ username }) => username === 'bob')?._id ?? '';
	// Has to be asked while bob is still in the team. He was put into 'deck' when it was made, but
	// alice owns it.
	await expect(teamListRoomsOfUser({ teamId, userId }, Sdk)).resolves.toMatchObject({
		rooms: [{ isLastOwner: false }]
	});
	await removeTeamMember({ teamId, userId, rooms: [] }, Sdk);
	await expect(removeTeamRoom({ roomId, teamId }, Sdk)).resolves.toMatchObject({ room: { _id: roomId } });
});
