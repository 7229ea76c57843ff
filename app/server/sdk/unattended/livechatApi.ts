/*
 * Sends a visitor's chat requests over the REST interface. Registering comes first: it stores the
 * visitor's token, which most later requests then carry in their path, query, body or header.
 * Replies that wrap their content in a single named field are unwrapped by a shared helper, while
 * the others are returned as they come.
 */
import * as v from 'valibot';
import { checkOrThrow } from '@/lib/schema';
import { Api, type Params } from '../restClient';

/**
 * The token must be a text that isn't empty; other fields of the visitor are let through
 * unchecked.
 */
const visitorReply = v.looseObject({ visitor: v.looseObject({ token: v.pipe(v.string(), v.nonEmpty()) }) });

type Visitor = v.InferOutput<typeof visitorReply>['visitor'];

interface InRoom {
	readonly rid: string;
}

/** The requests of a visitor who chats with a workspace's agents. */
export class ApiLivechat extends Api {
	/** Empty until the visitor is registered. */
	credentials: { readonly token?: string } = {};

	/**
	 * Read anew for each request, so a later registration takes effect at once.
	 */
	get token(): string {
		return this.credentials.token ?? '';
	}

	/**
	 * Logging in means registering as a visitor here; the guest's details take the place of a user
	 * name and password.
	 */
	override login(guest: object): Promise<Visitor> {
		return this.grantVisitor(guest);
	}

	async grantVisitor(guest: object): Promise<Visitor> {
		const reply = await this.post('livechat/visitor', guest, false);
		const { visitor } = checkOrThrow(visitorReply, reply, 'livechat/visitor') as { visitor: Visitor };
		// Set only once the reply has passed its check, so a failed registration leaves the
		// earlier token in place.
		this.credentials = { token: visitor.token };
		return visitor;
	}

	config(params: Params = {}): Promise<unknown> {
		return fieldOf('config', this.get('livechat/config', params, false));
	}

	room(params: Params = {}): Promise<unknown> {
		// The params come last, so a token among them wins over the stored one.
		return fieldOf('room', this.get('livechat/room', { token: this.token, ...params }, false));
	}

	closeChat({ rid }: InRoom): Promise<unknown> {
		return this.post('livechat/room.close', { rid, token: this.token }, false);
	}

	transferChat({ rid, department }: InRoom & { readonly department: string }): Promise<unknown> {
		return this.post('livechat/room.transfer', { rid, token: this.token, department }, false);
	}

	chatSurvey({ rid, data }: InRoom & { readonly data: readonly object[] }): Promise<unknown> {
		// The answers go out as given, in one request for the whole survey.
		return this.post('livechat/room.survey', { rid, token: this.token, data }, false);
	}

	visitor(): Promise<unknown> {
		return this.get(`livechat/visitor/${this.token}`);
	}

	deleteVisitor(): Promise<unknown> {
		return fieldOf('visitor', this.del(`livechat/visitor/${this.token}`));
	}

	updateVisitorStatus(status: string): Promise<unknown> {
		return fieldOf('status', this.post('livechat/visitor.status', { token: this.token, status }));
	}

	nextAgent(department = ''): Promise<unknown> {
		return fieldOf('agent', this.get(`livechat/agent.next/${this.token}`, { department }));
	}

	agent({ rid }: InRoom): Promise<unknown> {
		// The order in the path matters: first the room, then the token.
		return fieldOf('agent', this.get(`livechat/agent.info/${rid}/${this.token}`));
	}

	message(id: string, params: Params = {}): Promise<unknown> {
		return fieldOf('message', this.get(`livechat/message/${id}`, { token: this.token, ...params }, false));
	}

	sendMessage(message: object): Promise<unknown> {
		// Here the token comes last, so a field of that name in the message can't replace the
		// visitor's own.
		return this.post('livechat/message', { ...message, token: this.token }, false);
	}

	editMessage(id: string, message: object): Promise<unknown> {
		return this.put(`livechat/message/${id}`, message, false);
	}

	deleteMessage(id: string, { rid }: InRoom): Promise<unknown> {
		return this.del(`livechat/message/${id}`, { rid, token: this.token }, false);
	}

	loadMessages(rid: string, params: Params = {}): Promise<unknown> {
		// As in sendMessage, the stored token wins over one in the params.
		const request = this.get(`livechat/messages.history/${rid}`, { ...params, token: this.token }, false);
		return fieldOf('messages', request);
	}

	sendOfflineMessage(message: object): Promise<unknown> {
		return fieldOf('message', this.post('livechat/offline.message', { ...message }, false));
	}

	sendVisitorNavigation(data: object): Promise<unknown> {
		return this.post('livechat/page.visited', { ...data }, false);
	}

	requestTranscript(email: string, { rid }: InRoom): Promise<unknown> {
		return this.post('livechat/transcript', { token: this.token, rid, email }, false);
	}

	videoCall({ rid }: InRoom): Promise<unknown> {
		return this.get(`livechat/video.call/${this.token}`, { rid }, false);
	}

	sendCustomField(field: object): Promise<unknown> {
		// Nothing is added to the field, not even the token, so the caller has to supply whatever
		// the request needs.
		return this.post('livechat/custom.field', field, false);
	}

	sendCustomFields(fields: object): Promise<unknown> {
		return this.post('livechat/custom.fields', fields, false);
	}

	uploadFile({ rid, file }: InRoom & { readonly file: Blob }): Promise<unknown> {
		const form = new FormData();
		form.append('file', file);
		// The form holds nothing but the file, so the token travels in a header.
		const customHeaders = { 'x-visitor-token': this.token };
		return this.post(`livechat/upload/${rid}`, form, false, undefined, { customHeaders });
	}
}

/**
 * Given "room" and a reply of { room: { _id: "A" }, success: true }, this returns { _id: "A" }. A
 * failed request rejects at the await, before any check, and reaches the caller unchanged.
 */
async function fieldOf(name: string, reply: Promise<unknown>): Promise<unknown> {
	return checkOrThrow(v.looseObject({ [name]: v.unknown() }), await reply, name)[name];
}
