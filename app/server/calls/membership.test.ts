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
afterEach(() => pretendVersion(workspace, workspace.records.version));
afterAll(() => endSession(workspace));

const everybody = { rid: 'GENERAL', roomType: 'c', type: 'all', allUsers: true } as const;
const member = { roomId: 'r', t: 'p', userId: 'u' };
const given = { roomId: 'r', userId: 'u' };

test.each<[string, string, () => Promise<unknown>, unknown]>([
	['8.0.0', 'channels.members', () => getRoomMembers(everybody, Sdk), { roomId: 'GENERAL', offset: '0', count: '10' }],
	[
		'8.0.0',
		'channels.members',
		() => getRoomMembers({ ...everybody, type: 'online', filter: 'bo', skip: 25, limit: 25 }, Sdk),
		{ roomId: 'GENERAL', offset: '25', count: '25', status: ['online'], filter: 'bo' }
	],
	['3.15.0', 'getUsersOfRoom', () => getRoomMembers(everybody, Sdk), ['GENERAL', true, { skip: 0, limit: 10 }]],
	['8.0.0', 'groups.kick', () => removeUserFromRoom(member), given],
	['8.0.0', 'groups.addOwner', () => toggleRoomOwner({ ...member, isOwner: true }), given],
	['8.0.0', 'groups.removeLeader', () => toggleRoomLeader({ ...member, isLeader: false }), given],
	['8.0.0', 'groups.addModerator', () => toggleRoomModerator({ ...member, isModerator: true }), given],
	['6.8.0', 'rooms.muteUser', () => toggleMuteUserInRoom('r', 'bob', 'u', true), given],
	['6.7.9', 'unmuteUserInRoom', () => toggleMuteUserInRoom('r', 'bob', 'u', false), [{ rid: 'r', username: 'bob' }]],
	['8.0.0', 'addUsersToRoom', () => addUsersToRoom('r'), [{ rid: 'r', users: [] }]],
	['8.0.0', 'unblockUser', () => toggleBlockUser('r', 'u', false), [{ rid: 'r', blocked: 'u' }]],
	[
		'8.0.0',
		'chat.ignoreUser',
		() => ignoreUser({ rid: 'r', userId: 'u', ignore: false }),
		{ rid: 'r', userId: 'u', ignore: 'false' }
	],
	[
		'8.0.0',
		'chat.getDiscussions',
		() => getDiscussions({ roomId: 'r', offset: 0, count: 50, text: '' }, Sdk),
		{ roomId: 'r', offset: '0', count: '50' }
	],
	['8.0.0', 'rooms.invite', () => sendInvitationReply('r', 'reject'), { roomId: 'r', action: 'reject' }],
	[
		'4.7.0',
		'channels.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'c' }),
		{ channelId: 'r', channelName: 'n' }
	],
	[
		'4.8.0',
		'channels.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'c' }),
		{ channelId: 'r' }
	],
	[
		'4.8.0',
		'groups.convertToTeam',
		() => convertChannelToTeam({ rid: 'r', name: 'n', type: 'p' }),
		{ roomId: 'r', roomName: 'n' }
	],
	['8.0.0', 'teams.leave', () => leaveTeam({ teamId: 't', rooms: [] }), { teamId: 't' }],
	['8.0.0', 'teams.convertToChannel', () => convertTeamToChannel({ teamId: 't', selected: [] }), { teamId: 't' }],
	['8.0.0', 'livechat/room.closeByUser', () => closeLivechat('r', 'bye', []), { rid: 'r', comment: 'bye' }],
	['7.0.0', 'livechat:closeRoom', () => closeLivechat('r', 'bye', []), ['r', 'bye', { clientAction: true }]],
	[
		'5.3.0',
		'livechat/room.saveInfo',
		() => editLivechat({ _id: 'v' }, { _id: 'r' }),
		{ guestData: { _id: 'v' }, roomData: { _id: 'r' } }
	],
	['7.11.0', 'livechat:returnAsInquiry', () => returnLivechat('r', 'd'), ['r']],
	['8.0.0', 'livechat/department', () => getDepartments(undefined, Sdk), {}],
	['8.0.0', 'canned-responses', () => getListCannedResponse({}, Sdk), { offset: '0', count: '25' }]
])('asks version %s: %s', async (version, name, call, sent) => {
	pretendVersion(workspace, version);
	await call().catch(() => {});
	expect(workspace.traffic.named(name).at(-1)?.given).toEqual(sent);
});

test('people, roles, discussions and invitations of a room', async () => {
	const options = { readOnly: false, broadcast: false, encrypted: false };
	const { group } = await createChannel({ ...options, name: 'galley', type: true, users: ['bob'] });
	const rid = group?._id ?? '';
	await expect(getRoomMembers({ ...everybody, rid, roomType: 'p' }, Sdk)).resolves.toMatchObject({
		items: [{ username: 'alice' }, { username: 'bob' }],
		total: 2
	});
	await expect(getRoomRoles(rid, 'p', Sdk)).resolves.toMatchObject({
		roles: [{ u: { username: 'alice' }, roles: ['owner'] }]
	});
	pretendVersion(workspace, '3.15.0');
	const found = { items: [{ username: 'bob' }], total: 1 };
	await expect(getRoomMembers({ ...everybody, rid, filter: 'BO' }, Sdk)).resolves.toMatchObject(found);
	pretendVersion(workspace, workspace.records.version);
	const discussion = { prid: rid, t_name: 'Soup', reply: '', users: [] };
	await expect(createDiscussion(discussion, Sdk)).resolves.toMatchObject({ discussion: { fname: 'Soup', prid: rid } });
	await expect(getDiscussions({ roomId: rid, offset: 0, count: 50 }, Sdk)).resolves.toMatchObject({
		messages: [{ msg: 'Soup' }]
	});
	const { url } = await findOrCreateInvite({ rid, days: 1, maxUses: 0 });
	const token = url?.split('/').at(-1) ?? '';
	await expect(validateInviteToken(token)).resolves.toMatchObject({ valid: true });
	await expect(inviteToken(token, Sdk)).resolves.toMatchObject({ room: { rid, t: 'p' } });
});

test('a team, its rooms and its people', async () => {
	const options = { users: ['bob'], readOnly: false, broadcast: false, encrypted: false };
	const { channel } = await createChannel({ ...options, name: 'deck', type: false });
	const roomId = channel?._id ?? '';
	await createTeam({ ...options, name: 'crew', type: true });
	const team = workspace.records.rooms.named('crew');
	const teamId = team?.teamId ?? '';
	expect(team?.t).toBe('p');
	await addRoomsToTeam({ teamId, rooms: [roomId] });
	await updateTeamRoom({ roomId, isDefault: true });
	await expect(
		getTeamListRoom({ teamId, count: 25, offset: 0, type: 'all', filter: 'de' }, Sdk)
	).resolves.toMatchObject({
		rooms: [{ _id: roomId, teamDefault: true }]
	});
	const userId = workspace.records.people.all().find(({ username }) => username === 'bob')?._id ?? '';
	await expect(teamListRoomsOfUser({ teamId, userId })).resolves.toMatchObject({ rooms: [{ isLastOwner: false }] });
	await removeTeamMember({ teamId, userId, rooms: [] });
	await expect(removeTeamRoom({ roomId, teamId })).resolves.toMatchObject({ room: { _id: roomId } });
});
