/** What agents do with customers' chats. Many of these calls were server methods before they came to REST. */
import { may, requireMembership, visibleRoom } from '../records/access';
import { close, forward, hold, putBack, QUEUE_STREAM, resume, take } from '../records/customerChats';
import type { Person } from '../records/people';
import { changeProfile } from '../records/profile';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, RawReply, type RestCall, type RestHandler, type SignedIn, signedIn } from '../server/family';
import { type Given, isRecord, optionalRecord, optionalText, record, text, textList } from '../server/given';
import { pageOf } from '../server/page';
import { notAllowed, Refusal } from '../server/refusal';
import { isAtLeast } from '../server/version';

/**
 * The input that the actions in MOVED share. overRest hands its whole call over as one, while
 * asMethod builds one from the method's parameters, so an action can't tell which way it was
 * reached.
 */
interface AgentCall {
	records: Records;
	person: Person;
	given: Given;
}

/**
 * One action with two entrances, of which exactly one is open at any version. With `since`
 * '7.11.0', a workspace at 7.10.0 answers the method and refuses REST, and one at 7.11.0 does the
 * opposite.
 */
interface MovedCall {
	/** The version from which on it is called over REST alone. */
	since: string;
	/**
	 * Verb and path together form the key in the family's REST table.
	 */
	rest: string;
	method: string;
	/** The method's parameters under the names that the REST call has for them. */
	read?: (parameters: readonly unknown[]) => Record<string, unknown>;
	/**
	 * Must give its result at once and not a promise: overRest passes it on without awaiting, and
	 * the default `answer` would spread a promise into an empty object.
	 */
	act: (call: AgentCall) => unknown;
	/** What the REST call answers with; the method gives the result itself. */
	answer?: (result: unknown) => Record<string, unknown> | RawReply;
}

/**
 * Feeds both the REST table and the method table below, so one entry adds both entrances. Two
 * entries with the same `rest` or `method` would silently leave just the later one.
 */
const MOVED: readonly MovedCall[] = [
	{
		since: '7.11.0',
		rest: 'GET livechat/config/routing',
		method: 'livechat:getRoutingConfig',
		// Only showQueue follows the workspace; the other values are the same everywhere.
		act: ({ records }) => ({
			previewRoom: false,
			showConnecting: false,
			showQueue: records.customers.showsQueue,
			showQueueLink: true,
			returnQueue: true,
			enableTriggerAction: true,
			autoAssignAgent: false
		}),
		// REST wraps the settings as { config: {...} }, while the method returns them bare.
		answer: config => ({ config })
	},
	{
		since: '8.0.0',
		rest: 'POST livechat/agent.status',
		method: 'livechat:changeLivechatStatus',
		act: ({ records, person }) => {
			// The call names no status, so it flips the present one. Anything but 'available', an
			// unset value included, turns into 'available'.
			const statusLivechat = person.statusLivechat === 'available' ? 'not-available' : 'available';
			changeProfile(records, person, { statusLivechat });
			return { status: statusLivechat };
		}
	},
	{
		since: '7.11.0',
		rest: 'POST livechat/inquiries.take',
		method: 'livechat:takeInquiry',
		// Gives the parameter its REST name, so that `act` checks it the same way for both:
		// ['abc'] becomes { inquiryId: 'abc' }.
		read: ([inquiryId]) => ({ inquiryId }),
		act: ({ records, person, given }) => ({ inquiry: take(records, person, text(given, 'inquiryId')) })
	},
	{
		since: '7.12.0',
		rest: 'POST livechat/inquiries.returnAsInquiry',
		method: 'livechat:returnAsInquiry',
		read: ([roomId]) => ({ roomId }),
		act: call => {
			// ownChat runs first, as an argument, so a chat that it refuses is not touched by
			// putBack.
			putBack(call.records, ownChat(call, 'roomId'));
			return { result: true };
		}
	},
	{
		since: '8.0.0',
		rest: 'POST livechat/room.resumeOnHold',
		method: 'livechat:resumeOnHold',
		read: ([roomId]) => ({ roomId }),
		act: call => resume(call.records, ownChat(call, 'roomId'), call.person)
	},
	{
		since: '8.0.0',
		rest: 'POST livechat/room.forward',
		method: 'livechat:transfer',
		// Spreading `false` adds nothing, so a parameter that is no record becomes an empty one
		// and is judged by the same checks as an empty REST body.
		read: ([transfer]) => ({ ...(isRecord(transfer) && transfer) }),
		act: call => {
			const { records, person, given } = call;
			const room = ownChat(call, 'roomId');
			// Having taken the chat isn't enough to hand it on; that needs a permission of its
			// own.
			if (!may(records, person, room, 'transfer-livechat-guest')) throw notAllowed();
			const [userId, departmentId] = [optionalText(given, 'userId'), optionalText(given, 'departmentId')];
			// Both sides are equal when both targets are named or neither is, and an empty string
			// counts as not named. With only userId 'u1' it compares false with true and goes on.
			if (!userId === !departmentId) throw new Refusal('error-invalid-target', 'Name an agent or a department');
			return forward(records, room, person, { userId, departmentId });
		},
		// The default answer would lose a bare boolean, since spreading one gives {}. Here the
		// result becomes the value of `success`.
		answer: success => new RawReply('application/json', JSON.stringify({ success }))
	},
	{
		since: '8.0.0',
		rest: 'POST livechat/room.closeByUser',
		method: 'livechat:closeRoom',
		// The tags sit inside the third parameter. The room is called `rid` in this call, not
		// `roomId`, which is why ownChat takes the field's name.
		read: ([rid, comment, options]) => ({ rid, comment, tags: isRecord(options) ? options.tags : undefined }),
		act: call => {
			const { records, person, given } = call;
			// Nothing is returned, so the REST answer is {}: the default `answer` turns undefined
			// into an empty object.
			close(records, ownChat(call, 'rid'), person, optionalText(given, 'comment') ?? '', textList(given, 'tags'));
		}
	},
	{
		since: '8.0.0',
		rest: 'GET livechat/tags',
		method: 'livechat:getTagsList',
		act: ({ records }) => records.customers.tags,
		answer: tags => ({ tags })
	},
	{
		since: '5.3.0',
		rest: 'POST livechat/room.saveInfo',
		method: 'livechat:saveInfo',
		read: ([guestData, roomData]) => ({ guestData, roomData }),
		act: saveInfo
	}
];

/**
 * Joins the calls from MOVED, in both tables, with those that exist over REST alone. The spread
 * comes first, so a handler written out below it would win over a moved one with the same key.
 */
export const omnichannel: Family = {
	rest: {
		...Object.fromEntries(MOVED.map(call => [call.rest, overRest(call)])),
		'GET livechat/inquiries.queued': queued('0.0.0', '7.0.0'),
		'GET livechat/inquiries.queuedForUser': queued('7.0.0'),
		'POST livechat/room.onHold': forAgents(call => {
			// Asked before the chat is looked up, so with the setting off the refusal is the same
			// for whatever room is named.
			if (!call.records.settings.isOn('Livechat_allow_manual_on_hold')) throw notAllowed();
			hold(call.records, ownChat(call, 'roomId'), call.person);
			return {};
		}),
		'GET livechat/department': forAgents(({ records, given }) => {
			// Without a text this is '', which is part of every name, so all departments are
			// found.
			const wanted = (optionalText(given, 'text') ?? '').toLowerCase();
			const found = records.customers.departments.filter(({ name }) => name.toLowerCase().includes(wanted));
			// Paging comes after the filter, so pages are cut from the matches and not from the
			// full list.
			const { page, place } = pageOf(found, given);
			return { departments: page, ...place };
		}),
		'GET livechat/department/:id': forAgents(({ records, path: { id } }) => {
			const department = records.customers.departments.find(({ _id }) => _id === id);
			if (!department) throw new Refusal('error-department-not-found', 'Department not found');
			return { department };
		}),
		'GET livechat/agents/:id/departments': forAgents(({ records, path: { id = '' } }) => {
			// An unknown agent gets an empty list, not a refusal as an unknown department does
			// above.
			const agent = records.people.byIdOrNone(id);
			const own = agent ? records.customers.departmentsOf(agent) : [];
			return { departments: own.map(({ _id, name }) => ({ departmentId: _id, departmentName: name, agentId: id })) };
		}),
		'GET livechat/custom-fields': forAgents(({ records }) => ({ customFields: records.customers.customFields })),
		'GET livechat/visitors.info': forAgents(({ records, given }) => {
			const customer = records.customers.withId(text(given, 'visitorId'));
			if (!customer) throw new Refusal('visitor-not-found', 'Visitor not found');
			const { visitor, email, phone, livechatData } = customer;
			return {
				visitor: {
					...visitor,
					livechatData,
					...(email && { visitorEmails: [{ address: email }] }),
					...(phone && { phone: [{ phoneNumber: phone }] })
				}
			};
		}),
		'GET canned-responses': signedIn(cannedResponses, 'view-canned-responses')
	},
	methods: Object.fromEntries(MOVED.map(call => [call.method, asMethod(call)])),
	streams: {
		[QUEUE_STREAM]: {
			// The stream's key names a queue, and a person may listen to just the queues that
			// queuesOf gives for them. The null test must stay first, as queuesOf needs a person.
			allows: (key, person, { customers }) => person !== null && customers.queuesOf(person).includes(key)
		}
	}
};

/**
 * Holds the permission for the calls written out above. overRest and asMethod name the same one
 * themselves, so a change here has to be made there too.
 */
function forAgents(handler: (call: SignedIn<RestCall>) => Record<string, unknown>): RestHandler {
	return signedIn(handler, 'view-l-room');
}

/**
 * Opens the action from `since` on. The default `answer` copies an object's fields and makes {} of
 * true or undefined, so an action without a telling result still yields a record.
 */
function overRest({ since, act, answer = result => ({ ...Object(result) }) }: MovedCall): RestHandler {
	return signedIn(call => {
		// Tested on each call, because the version comes with the call's records and isn't known
		// when the table is built.
		if (!isAtLeast(call.records.version, since)) throw new Refusal('endpoint-not-found', 'Endpoint not found', 404);
		return answer(act(call));
	}, 'view-l-room');
}

/**
 * The mirror of overRest: it refuses from `since` on and returns the action's result unwrapped.
 * Without `read` the action gets an empty `given`, whatever parameters were sent.
 */
function asMethod({ since, method, read = () => ({}), act }: MovedCall): NonNullable<Family['methods']>[string] {
	return signedIn(({ records, person, parameters }) => {
		if (isAtLeast(records.version, since)) throw new Refusal('404', `Method '${method}' not found`, 404);
		return act({ records, person, given: read(parameters) });
	}, 'view-l-room');
}

/**
 * Serves one list under two paths, split by version. The range includes `since` and excludes
 * `until`: at 7.0.0 exactly, the path with until '7.0.0' refuses and the one with since '7.0.0'
 * answers. The default `until` serves as an open end.
 */
function queued(since: string, until = '99.0.0'): RestHandler {
	return forAgents(({ records, person, given }) => {
		const { version, customers } = records;
		if (!isAtLeast(version, since) || isAtLeast(version, until)) {
			throw new Refusal('endpoint-not-found', 'Endpoint not found', 404);
		}
		const { page, place } = pageOf(customers.queuedFor(person), given);
		return { inquiries: page, ...place };
	});
}

/** A chat that the agent has taken. */
function ownChat({ records, person, given }: AgentCall, field: string): Room {
	// The room must first be visible, then joined, and only then is its state judged, so the
	// message about a closed chat comes after both access checks.
	const room = visibleRoom(records, person, text(given, field));
	requireMembership(records, person, room);
	// Rooms of another type get the same refusal as chats that have ended, so callers can count on
	// an open customer chat.
	if (room.t !== 'l' || room.closedAt) throw new Refusal('error-room-closed', 'This chat is closed');
	return room;
}

const EMAIL = /^[^\s@]+@[^\s@]+$/;

/**
 * Reads and checks everything before the first write, so a refusal leaves customer and room as
 * they were. New checks belong above the first assignment.
 */
function saveInfo({ records, person, given }: AgentCall): true {
	const [guest, changes] = [record(given, 'guestData'), record(given, 'roomData')];
	// roomData carries the room's id as `_id`; it is wrapped anew under a name that ownChat can
	// report.
	const room = ownChat({ records, person, given: { rid: changes._id } }, 'rid');
	// The customer must belong to this very chat. Otherwise an agent could name a chat of their
	// own and change somebody else's customer.
	const customer = records.customers.withId(text(guest, '_id'));
	if (!customer || customer.rid !== room._id) throw new Refusal('error-invalid-visitor', 'This is another customer');

	const [name, email, phone] = ['name', 'email', 'phone'].map(field => optionalText(guest, field));
	const aboutCustomer = knownFields(records, 'visitor', guest);
	// A field counts as changed once it is sent, even with its old value, and then needs the
	// permission.
	const isContactChanged = [name, email, phone].some(one => one !== undefined) || Object.keys(aboutCustomer).length > 0;
	if (isContactChanged && !may(records, person, room, 'edit-omnichannel-contact')) throw notAllowed();

	const topic = optionalText(changes, 'topic');
	// Tags that aren't sent fall back to the present ones, so the update below can write them in
	// every case.
	const tags = changes.tags === undefined ? (room.tags ?? []) : textList(changes, 'tags');
	const aboutChat = knownFields(records, 'room', changes);
	// Unlike the topic, tags are compared with the present ones. Order matters: ['a', 'b'] against
	// ['b', 'a'] is a change.
	const isRoomChanged =
		topic !== undefined || Object.keys(aboutChat).length > 0 || tags.join('\n') !== (room.tags ?? []).join('\n');
	if (isRoomChanged && !may(records, person, room, 'edit-livechat-room-customfields')) throw notAllowed();
	// An empty email skips the pattern and, being defined, is stored below, which clears the
	// address.
	if (email && !EMAIL.test(email)) throw new Refusal('error-invalid-email', `Invalid email ${email}`);

	if (email !== undefined) customer.email = email;
	if (phone !== undefined) customer.phone = phone;
	// Nobody is without a name.
	if (name) customer.visitor.name = name;
	// Merges in place: custom fields that weren't sent keep their values. The room's fields are
	// merged the same way below, and its `fname` follows the customer's new name.
	Object.assign(customer.livechatData, aboutCustomer);
	records.rooms.update(room, {
		...(name && { fname: name }),
		...(topic !== undefined && { topic }),
		tags,
		livechatData: { ...room.livechatData, ...aboutChat }
	});
	return true;
}

/**
 * Collects the custom fields sent in `livechatData`, none if it is absent. A single unknown id
 * refuses the whole call.
 */
function knownFields({ customers }: Records, scope: 'visitor' | 'room', given: Given): Record<string, string> {
	const values = optionalRecord(given, 'livechatData') ?? {};
	return Object.fromEntries(
		Object.keys(values).map(id => {
			// The scope has to match too: a field defined for rooms is refused among the
			// visitor's.
			const isKnown = customers.customFields.some(field => field._id === id && field.scope === scope);
			if (!isKnown) throw new Refusal('error-invalid-custom-field', `There is no field "${id}"`);
			return [id, optionalText(values, id) ?? ''];
		})
	);
}

/**
 * Lists the responses that are open to this person, narrowed by the filters they send.
 */
function cannedResponses({ records, person, given }: SignedIn<RestCall>): Record<string, unknown> {
	const [wanted, scope, departmentId] = ['text', 'scope', 'departmentId'].map(field => optionalText(given, field));
	const own = records.customers.departmentsOf(person).map(({ _id }) => _id);
	const found = records.customers.cannedResponses.filter(response => {
		// Open are global responses, the person's own, and those of their departments. One of
		// these is enough.
		const isTheirs =
			response.scope === 'global' || response.owner === person.username || own.includes(response.departmentId ?? '');
		// A hit in either the shortcut or the text will do; without a wanted text everything
		// matches.
		const isWanted = [response.shortcut, response.text].some(one =>
			one.toLowerCase().includes((wanted ?? '').toLowerCase())
		);
		// Scope and department only narrow the result. Naming a department that the person isn't
		// in doesn't open its responses.
		const isInside = (!scope || response.scope === scope) && (!departmentId || response.departmentId === departmentId);
		return isTheirs && isWanted && isInside;
	});
	const { page, place } = pageOf(found, given, 25);
	// The owner served the filter above and is taken out of the answer.
	return { cannedResponses: page.map(({ owner: _, ...response }) => response), ...place };
}
