/** Calls about customers' chats. */
import * as v from 'valibot';
import { type CustomFields, customFields, visitor } from '@/database/models/values';
import { type Checked, checkOrThrow, texts } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerCalls } from '@/server/serverCalls';
import { type Inquiry, inquiry, type LivechatTransfer } from '@/store/types';
import { replyWith } from './reply';

/** What an agent has filled in about the customer. */
export interface GuestData {
	readonly _id: string;
	readonly name?: string;
	readonly email?: string;
	/** Never for a chat that came by SMS: there it is the customer's address. */
	readonly phone?: string;
	readonly livechatData?: CustomFields;
}

/**
 * The room's half of what `editLivechat` saves. Its `_id` is the room's, while the one in
 * `GuestData` is the customer's.
 */
export interface LivechatRoomData {
	readonly _id: string;
	readonly topic?: string;
	readonly tags?: readonly string[];
	readonly livechatData?: CustomFields;
}

/**
 * Loose objects let through fields that aren't named here, so a workspace that sends more still
 * passes the check. A named field of the wrong type doesn't.
 */
const routingConfig = v.looseObject({ showQueue: v.optional(v.boolean()), returnQueue: v.optional(v.boolean()) });
const tags = v.array(v.looseObject({ name: v.string(), departments: v.optional(texts) }));
const department = v.looseObject({
	_id: v.string(),
	name: v.optional(v.string()),
	requestTagBeforeClosingChat: v.optional(v.boolean())
});

const agentDepartment = v.looseObject({ departmentId: v.string(), departmentName: v.optional(v.string()) });

const customField = v.looseObject({
	_id: v.string(),
	label: v.optional(v.string()),
	/** "visitor" or "room". */
	scope: v.optional(v.string()),
	visibility: v.optional(v.string()),
	type: v.optional(v.string()),
	options: v.optional(v.string()),
	required: v.optional(v.boolean()),
	defaultValue: v.optional(v.string()),
	regexp: v.optional(v.string())
});

/**
 * The visitor's own entries come first, so a field below replaces one of the same name. Moving the
 * spread to the end would turn that round.
 */
const visitorInfo = v.looseObject({
	...visitor.entries,
	visitorEmails: v.nullish(v.array(v.looseObject({ address: v.string() }))),
	phone: v.nullish(v.array(v.looseObject({ phoneNumber: v.string() }))),
	ip: v.nullish(v.string()),
	/** What the customer's browser says about itself. */
	userAgent: v.nullish(v.string()),
	/** The offset of the customer's time zone, in hours. */
	utc: v.nullish(v.union([v.number(), v.string()])),
	livechatData: v.nullish(customFields)
});

const cannedResponse = v.looseObject({
	_id: v.string(),
	/** What the agent types after "!". */
	shortcut: v.string(),
	text: v.string(),
	/** "global", "user" or "department". */
	scope: v.optional(v.string()),
	departmentId: v.nullish(v.string()),
	tags: v.nullish(texts)
});

export type CannedResponse = Checked<typeof cannedResponse>;

const cannedResponsesReply = replyWith({
	cannedResponses: v.optional(v.array(cannedResponse)),
	total: v.optional(v.number())
});

interface CannedResponsesQuery {
	readonly text?: string;
	readonly scope?: string;
	readonly departmentId?: string;
	readonly offset?: number;
	readonly count?: number;
}

/** Switches the agent's availability over. */
export const changeLivechatStatus = (workspace: ServerCalls): Promise<unknown> =>
	workspace.isAtLeast('8.0.0')
		? workspace.post('livechat/agent.status')
		: workspace.methodCallWrapper('livechat:changeLivechatStatus');

/**
 * Both fields may be missing: `getInquiriesQueued` then counts an empty page and a total of 0.
 */
const queuePage = replyWith({ inquiries: v.optional(v.array(inquiry)), total: v.optional(v.number()) });

/** All chats that the agent may take, or nothing when the workspace refuses. */
export async function getInquiriesQueued(workspace: ConnectedWorkspace): Promise<Inquiry[] | null> {
	const endpoint = workspace.isAtLeast('7.0.0') ? 'livechat/inquiries.queuedForUser' : 'livechat/inquiries.queued';
	// Kept by id, because the queue may move between two requests and bring a chat again on the
	// next page. Such a chat stays in its first place, with its latest data.
	const queued = new Map<string, Inquiry>();
	// The loop has no condition of its own and ends only through the returns inside. With 55 chats
	// in pages of 50, the first page moves the offset to 50, which is below 55, and the second
	// brings the last 5 and ends it.
	for (let offset = 0; ; ) {
		const { success, inquiries = [], total = 0 } = await workspace.get(endpoint, offset ? { offset } : {}, queuePage);
		// A refusal on a later page also drops what the earlier ones brought, so callers never
		// take part of a queue for the whole.
		if (!success) return null;
		const known = queued.size;
		for (const one of inquiries) queued.set(one._id, one);
		// Counts what the page held, repeated chats included, since the offset is a position in
		// the workspace's list and not the size of the map.
		offset += inquiries.length;
		// Whatever total the workspace promises, a page that brings nothing new is the last one.
		if (offset >= total || queued.size === known) return [...queued.values()];
	}
}

/**
 * Wants the id of the inquiry, as `getInquiriesQueued` gives it, and not that of the room, which
 * most other calls here take.
 */
export const takeInquiry = (inquiryId: string, workspace: ServerCalls): Promise<unknown> =>
	workspace.isAtLeast('7.11.0')
		? workspace.post('livechat/inquiries.take', { inquiryId })
		: workspace.methodCallWrapper('livechat:takeInquiry', inquiryId);

/** Goes on with a chat that was on hold. */
export const takeResume = (roomId: string, workspace: ServerCalls): Promise<unknown> =>
	workspace.isAtLeast('8.0.0')
		? workspace.post('livechat/room.resumeOnHold', { roomId })
		: workspace.methodCallWrapper('livechat:resumeOnHold', roomId);

export function closeLivechat(
	rid: string,
	comment: string | undefined,
	tagNames: readonly string[] | undefined,
	workspace: ServerCalls
): Promise<unknown> {
	// An empty list is left out just like a missing one, so closing without tags sends no `tags`
	// field at all.
	const tagged = tagNames?.length ? { tags: tagNames } : {};
	return workspace.isAtLeast('8.0.0')
		? workspace.post('livechat/room.closeByUser', { rid, comment, ...tagged })
		: workspace.methodCallWrapper('livechat:closeRoom', rid, comment, { clientAction: true, ...tagged });
}

/**
 * The check runs the other way round than in the calls above: the method comes first, for versions
 * below 5.3.0. So 5.2.0 calls the method, and 5.3.0 already posts.
 */
export const editLivechat = (
	guestData: GuestData,
	roomData: LivechatRoomData,
	workspace: ServerCalls
): Promise<unknown> =>
	workspace.isBelow('5.3.0')
		? workspace.methodCallWrapper('livechat:saveInfo', guestData, roomData)
		: workspace.post('livechat/room.saveInfo', { guestData, roomData });

/** Back into the queue, for another agent to take. */
export const returnLivechat = (
	roomId: string,
	departmentId: string | undefined,
	workspace: ServerCalls
): Promise<unknown> =>
	workspace.isAtLeast('7.12.0')
		? workspace.post('livechat/inquiries.returnAsInquiry', { roomId, departmentId })
		: workspace.methodCallWrapper('livechat:returnAsInquiry', roomId);

/**
 * The one change to a chat here that has no older method to fall back on: the endpoint is called
 * whatever the version.
 */
export const onHoldLivechat = (roomId: string, workspace: ServerCalls) =>
	workspace.post('livechat/room.onHold', { roomId });

/** Resolves with true only when somebody else has taken over the chat. */
export async function forwardLivechat(transfer: LivechatTransfer, workspace: ServerCalls): Promise<boolean> {
	// The method answers with a bare value, the endpoint below with a reply that has `success`.
	// Comparing with `true` turns any other answer into false, so callers needn't know which way
	// was taken.
	if (!workspace.isAtLeast('8.0.0')) {
		return (await workspace.methodCallWrapper('livechat:transfer', transfer)) === true;
	}
	return (await workspace.post('livechat/room.forward', transfer)).success === true;
}

/** How the workspace gives chats to agents. */
export async function getRoutingConfig(workspace: ConnectedWorkspace) {
	// A refused request doesn't end here but goes on to the method below. A successful one without
	// a `config` does end here, with undefined.
	if (workspace.isAtLeast('7.11.0')) {
		const schema = replyWith({ config: v.optional(routingConfig) });
		const { success, config } = await workspace.get('livechat/config/routing', undefined, schema);
		if (success) return config;
	}
	const config = await workspace.methodCallWrapper('livechat:getRoutingConfig');
	// The endpoint's answer is checked by the schema passed along with the request. The method
	// call gets none, so its result is checked here, and one of the wrong shape throws.
	return checkOrThrow(routingConfig, config, 'livechat:getRoutingConfig');
}

/**
 * The two ways fail differently: below 8.0.0 an answer that isn't a list of tags throws, while
 * from 8.0.0 on a refusal or a missing list gives an empty one.
 */
export async function getTagsList(workspace: ServerCalls) {
	if (workspace.isBelow('8.0.0')) {
		return checkOrThrow(tags, await workspace.methodCallWrapper('livechat:getTagsList'), 'livechat:getTagsList');
	}
	const reply = await workspace.get('livechat/tags', undefined, replyWith({ tags: v.optional(tags) }));
	return (reply.success && reply.tags) || [];
}

/**
 * Empty filters are left out, so a `text` of "" searches for nothing in particular. Without a
 * `count` it asks for 25; `total` in the reply tells whether to ask again with a higher `offset`.
 */
export const getListCannedResponse = (
	{ text, scope, departmentId, offset = 0, count = 25 }: CannedResponsesQuery,
	workspace: ServerCalls
) =>
	workspace.get(
		'canned-responses',
		{ offset, count, ...(departmentId && { departmentId }), ...(text && { text }), ...(scope && { scope }) },
		cannedResponsesReply
	);

/**
 * The id becomes part of the path, so it is encoded: "a/b" goes out as "a%2Fb" and stays a single
 * segment.
 */
export const getDepartmentInfo = (departmentId: string, workspace: ServerCalls) =>
	workspace.get(
		`livechat/department/${encodeURIComponent(departmentId)}`,
		{ includeAgents: 'false' },
		replyWith({ department: v.optional(department) })
	);

export const getDepartments = (
	query: { readonly text?: string; readonly count?: number; readonly offset?: number } | undefined,
	workspace: ServerCalls
) =>
	workspace.get(
		'livechat/department',
		query,
		replyWith({ departments: v.optional(v.array(department)), total: v.optional(v.number()) })
	);

/** Only those that are in use. */
export const getAgentDepartments = (agentId: string, workspace: ServerCalls) =>
	workspace.get(
		`livechat/agents/${encodeURIComponent(agentId)}/departments`,
		{ enabledDepartmentsOnly: 'true' },
		replyWith({ departments: v.optional(v.array(agentDepartment)) })
	);

/** The further fields that the workspace keeps about customers and their chats. */
export const getCustomFields = (workspace: ServerCalls) =>
	workspace.get('livechat/custom-fields', undefined, replyWith({ customFields: v.optional(v.array(customField)) }));

/**
 * The id travels as a query parameter here, so unlike the department's it isn't encoded by hand.
 */
export const getVisitorInfo = (visitorId: string, workspace: ServerCalls) =>
	workspace.get('livechat/visitors.info', { visitorId }, replyWith({ visitor: v.optional(visitorInfo) }));
