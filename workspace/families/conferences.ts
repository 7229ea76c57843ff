/** Conferences: beginning and joining them, what has become of them, and the signals by which one person rings another. */
import { requireMembership, requireRight, requireVoice, visibleRoom } from '../records/access';
import type { Conference, Visit } from '../records/conferences';
import { providerOf } from '../records/identityProvider';
import { CONFERENCE } from '../records/messages';
import type { Person } from '../records/people';
import { post, postSystem } from '../records/posting';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, type MethodCall, type RestCall, type SignedIn, signedIn } from '../server/family';
import { flag, optionalFlag, record, recordOf, text } from '../server/given';
import { invalidParameter, notAllowed, Refusal } from '../server/refusal';
import { withRoom } from './roomCalls';

/** For conferences that the workspace doesn't manage: people in them say every ten seconds that they go on. */
const OLD_LIMIT = 30_000;

export const conferences: Family = {
	rest: {
		'GET video-conference.capabilities': signedIn(({ records }) => ({
			providerName: requireProvider(records),
			capabilities: { mic: true, cam: true, title: true }
		})),
		'POST video-conference.start': withRoom(({ records, person, room, given }) => {
			requireProvider(records);
			requireVoice(records, person, room);
			requireRight(records, person, room, 'call-management');
			if (!records.settings.isOn(settingFor(room))) throw notAllowed();
			const callee = optionalFlag(given, 'allowRinging') ? otherOf(records, room, person) : undefined;
			const conference = records.conferences.start(room, person, callee);
			const { _id: callId, type, providerName } = conference;
			const block = { type: 'video_conf', blockId: callId, callId, appId: 'videoconf-core' };
			post(records, room, person, { msg: '', t: CONFERENCE, groupable: false, blocks: [block] });
			return { data: { type, callId, providerName, ...(callee && { calleeId: callee._id }) } };
		}),
		'POST video-conference.join': withConference(({ records, person, conference, given }) => {
			const state = record(given, 'state');
			const [cam, mic] = [flag(state, 'cam'), flag(state, 'mic')];
			const url = addressFor(records, records.conferences.join(conference, person), { cam, mic });
			return { url, providerName: conference.providerName };
		}),
		'POST video-conference.cancel': withConference(({ records, person, conference }) => {
			records.conferences.cancel(conference, person);
			return {};
		}),
		'GET video-conference.info': withConference(({ conference }) => ({ ...conference })),
		'POST video-conference.guestLink': withConference(({ records, conference, given }) => {
			if (conference.endedAt) throw new Refusal('error-conference-ended', 'This call has ended');
			const cam = !flag(given, 'audioOnly');
			return { url: addressFor(records, records.conferences.admit(conference, 'Guest'), { cam, mic: true }) };
		}),
		'POST video-conference/jitsi.update-timeout': withRoom(({ records, person, room }) => {
			requireMembership(records, person, room);
			const isNew = !room.jitsiTimeout || room.jitsiTimeout.getTime() < Date.now();
			if (isNew) postSystem(records, room, person, 'jitsi_call_started');
			records.rooms.update(room, { jitsiTimeout: new Date(Date.now() + OLD_LIMIT) });
			return {};
		})
	},
	methods: {
		'jitsi:generateAccessToken': signedIn(({ records, person, parameters: [rid] }) => {
			requireMembership(records, person, visibleRoom(records, person, text({ rid }, 'rid')));
			return `access-of-${person._id}`;
		})
	}
};

/** Who may tell the other side what: only the caller rings, and only the callee answers. */
const RINGS = {
	call: 'caller',
	canceled: 'caller',
	confirmed: 'caller',
	accepted: 'callee',
	rejected: 'callee'
} as const;

/** What is said to who rings or is rung: the sender's id, or for an end that of whom it is for. */
export function passOnRing({ records, person, parameters: [, message] }: SignedIn<MethodCall>, to: string): void {
	const { action, params } = recordOf(message);
	const { uid, rid, callId } = recordOf(params);
	const conference = findConference(records, person, callId);
	const { createdBy } = conference;
	const room = visibleRoom(records, person, conference.rid);
	const sender = Object.hasOwn(RINGS, String(action)) && RINGS[action as keyof typeof RINGS];
	if (!sender) throw invalidParameter("'action' is none of a ring");
	const isTheirs = sender === (person._id === createdBy._id ? 'caller' : 'callee');
	const named = action === 'canceled' || action === 'rejected' ? to : person._id;
	if (!isTheirs || rid !== room._id || uid !== named || otherOf(records, room, person)?._id !== to) throw notAllowed();
	if (action === 'call' && conference.endedAt) throw new Refusal('error-conference-ended', 'This call has ended');
	records.streams.publishToPerson(to, 'video-conference', message);
}

type ConferenceCall = SignedIn<RestCall> & { conference: Conference };

function withConference(handler: (call: ConferenceCall) => Record<string, unknown>) {
	return signedIn((call: SignedIn<RestCall>) => {
		const conference = findConference(call.records, call.person, text(call.given, 'callId'));
		return handler({ ...call, conference });
	});
}

/** One of a room that the person isn't in is refused like one that there isn't. */
function findConference(records: Records, person: Person, callId: unknown): Conference {
	const conference = records.conferences.find(text({ callId }, 'callId'));
	requireMembership(records, person, visibleRoom(records, person, conference.rid));
	return conference;
}

function requireProvider({ conferences: { noProvider, providerName } }: Records): string {
	// Clients know these by the text alone.
	if (noProvider) throw new Refusal('', noProvider);
	return providerName;
}

function settingFor({ t, teamMain }: Room): string {
	if (t === 'd') return 'VideoConf_Enable_DMs';
	if (teamMain) return 'VideoConf_Enable_Teams';
	return t === 'p' ? 'VideoConf_Enable_Groups' : 'VideoConf_Enable_Channels';
}

/** Who else is in a conversation of two. */
function otherOf({ rooms }: Records, room: Room, person: Person): Person | undefined {
	const others = room.t === 'd' ? rooms.membersOf(room).filter(({ _id }) => _id !== person._id) : [];
	return others.length === 1 ? others[0] : undefined;
}

/** The provider's page lies on a site of its own. It begins with the devices that the address names. */
function addressFor(records: Records, { ticket, conference }: Visit, { cam, mic }: Record<'cam' | 'mic', boolean>) {
	const devices = `config.startWithVideoMuted=${!cam}&config.startWithAudioMuted=${!mic}`;
	return `${providerOf(records)}/meeting-${conference._id}?jwt=${ticket}#${devices}`;
}
