/** The customers who have written, those who wait, and what the agents have at hand to help them. */
import { randomId } from './ids';
import type { Message } from './messages';
import { createPerson, type Person } from './people';
import type { Room, Visitor } from './rooms';

export interface Department {
	_id: string;
	name: string;
	/** User names. */
	agents: readonly string[];
	requestTagBeforeClosingChat?: boolean;
}

export interface CannedResponse {
	_id: string;
	shortcut: string;
	text: string;
	scope: 'global' | 'user' | 'department';
	departmentId?: string;
	/** The user name of the only one who has it. */
	owner?: string;
	tags: readonly string[];
}

export interface Helpdesk {
	departments: readonly Department[];
	/** One without departments is for all of them. */
	tags: readonly { _id: string; name: string; departments: readonly string[] }[];
	/** Fields about customers, and about single chats. */
	customFields: readonly {
		_id: string;
		label: string;
		scope: 'visitor' | 'room';
		visibility: 'visible' | 'hidden';
		type: string;
	}[];
	cannedResponses: readonly CannedResponse[];
}

export interface Customer {
	/** No account: it only writes. */
	person: Person;
	/** Known to the customer's own page, and the only key to it. */
	secret: string;
	visitor: Visitor;
	email?: string;
	phone?: string;
	livechatData: Record<string, string>;
	rid: string;
}

/** A chat in the queue, or one that was there. */
export interface Inquiry {
	_id: string;
	rid: string;
	t: 'l';
	name: string;
	fname: string;
	/** The customer's first words. */
	message: string;
	lastMessage: Message;
	status: 'queued' | 'taken';
	department?: string;
	v: Visitor;
	source: { type: string };
	ts: Date;
	_updatedAt: Date;
}

export class Customers implements Helpdesk {
	/** Else the workspace gives each agent their chats by itself. */
	showsQueue = true;
	readonly departments: readonly Department[];
	readonly tags: Helpdesk['tags'];
	readonly customFields: Helpdesk['customFields'];
	readonly cannedResponses: readonly CannedResponse[];
	private readonly customers: Customer[] = [];
	private readonly byRoom = new Map<string, Inquiry>();

	constructor({ departments = [], tags = [], customFields = [], cannedResponses = [] }: Partial<Helpdesk>) {
		this.departments = departments;
		this.tags = tags;
		this.customFields = customFields;
		this.cannedResponses = cannedResponses;
	}

	add(name: string, email?: string): Customer {
		const username = `guest-${this.customers.length + 1}`;
		const person = createPerson({ username, name, email, roles: [] });
		const visitor = { _id: person._id, username, name, token: randomId(), status: 'online' };
		const customer = { person, secret: randomId(43), visitor, email, livechatData: {}, rid: '' };
		this.customers.push(customer);
		return customer;
	}

	withSecret(secret: string): Customer | undefined {
		return this.customers.find(one => one.secret === secret);
	}

	withId(id: string): Customer | undefined {
		return this.customers.find(({ person }) => person._id === id);
	}

	departmentsOf({ username = '' }: Person): Department[] {
		return this.departments.filter(({ agents }) => agents.includes(username));
	}

	/** By the names of their events. Chats for nobody in particular go to the managers and to agents without a department. */
	queuesOf(person: Person): string[] {
		if (!person.roles.includes('livechat-agent')) return [];
		const own = this.departmentsOf(person).map(({ _id }) => queueOf(_id));
		return own.length && !person.roles.includes('livechat-manager') ? own : ['public', ...own];
	}

	/** The longest waiting first. */
	queuedFor(person: Person): Inquiry[] {
		const queues = this.queuesOf(person);
		const waiting = [...this.byRoom.values()].filter(({ status, department }) => {
			return status === 'queued' && queues.includes(queueOf(department));
		});
		return waiting.sort((one, other) => one.ts.getTime() - other.ts.getTime());
	}

	/** Whether the person may look at the chat before they take it. */
	isOffered(person: Person, { _id }: Room): boolean {
		return this.queuedFor(person).some(({ rid }) => rid === _id);
	}

	inquiry(id: string): Inquiry | undefined {
		return [...this.byRoom.values()].find(({ _id }) => _id === id);
	}

	inquiryOf(rid: string): Inquiry | undefined {
		return this.byRoom.get(rid);
	}

	keep(inquiry: Inquiry): void {
		this.byRoom.set(inquiry.rid, inquiry);
	}
}

export const queueOf = (department?: string): string => (department ? `department/${department}` : 'public');
