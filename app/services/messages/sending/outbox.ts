/**
 * What the user has done to messages, and the workspace may not have yet: those that they have written, what they have made
 * of others, and what they have put on them. Each is noted in the very moment of the press, so that even a page that closes
 * right after loses none; the next login takes up what nobody has brought to the workspace.
 */
import * as v from 'valibot';
import { dropNoteWhenStored, findNotes, readNote, removeNote, writeNote } from '@/database/notes';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { type Checked, check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

const common = {
	_id: v.string(),
	/** In milliseconds. */
	ts: v.number(),
	/** Who has done it. */
	u: v.object({ _id: v.string(), username: v.optional(v.string()), name: v.optional(v.string()) })
};

const writtenMessage = v.object({
	...common,
	rid: v.string(),
	msg: v.string(),
	/** The thread that it replies to, and whether it also shows in the room. */
	tmid: v.optional(v.string()),
	tshow: v.optional(v.boolean()),
	/** The user has been told, so it isn't sent again by itself. */
	hasFailed: v.optional(v.boolean()),
	/** Typed on a notification. Its author has been told that it goes out once they open the app, however late that is. */
	isAnswer: v.optional(v.boolean())
});

const changedMessage = v.object({
	...common,
	rid: v.string(),
	/** The new text; null when the message is to be deleted. */
	msg: v.nullable(v.string())
});

const mark = v.object({
	...common,
	messageId: v.string(),
	/** The name of the reaction. Without one it is the star. */
	emoji: v.optional(v.string()),
	/** False when it is to go. */
	isWanted: v.boolean()
});

export type WrittenMessage = Checked<typeof writtenMessage>;
export type ChangedMessage = Checked<typeof changedMessage>;
export type Mark = Checked<typeof mark>;

type Entry = WrittenMessage | ChangedMessage | Mark;

class Outbox<Kept extends Entry> {
	/** Those whose answer somebody is waiting for. */
	private readonly underway = new Map<string, ConnectedWorkspace>();

	constructor(
		private readonly kind: string,
		private readonly read: (noted: unknown) => Kept | undefined
	) {}

	/** Of one message the last entry counts. */
	note(database: WorkspaceDatabase, entry: Kept): void {
		writeNote(database, this.nameOf(entry), JSON.stringify(entry));
	}

	/** Notes it until this work has brought it to the workspace. Rejects when the workspace has refused. */
	async carryOut(workspace: ConnectedWorkspace, entry: Kept, work: () => Promise<boolean>): Promise<boolean> {
		const { database } = workspace;
		this.note(database, entry);
		try {
			const isDone = await work();
			this.forget(database, entry);
			return isDone;
		} catch (error) {
			// The next login there takes it up, and tells whoever is back then.
			if (!workspace.isCurrent()) return true;
			this.forget(database, entry);
			throw error;
		}
	}

	/** To be called when the database holds what has become of it. */
	forgetWhenStored(database: WorkspaceDatabase, entry: Pick<Kept, '_id'>): Promise<void> {
		return dropNoteWhenStored(database, this.nameOf(entry));
	}

	/** Unless a later one has taken its place. */
	forget(database: WorkspaceDatabase, entry: Kept): void {
		const name = this.nameOf(entry);
		if (readNote(database, name) === JSON.stringify(entry)) removeNote(database, name);
	}

	/** What the workspace hasn't answered yet. */
	find(database: WorkspaceDatabase, id: string): Kept | undefined {
		return this.readNoted(database, this.nameOf({ _id: id }));
	}

	/** What an earlier session of this user has left. */
	leftTo(workspace: ConnectedWorkspace): Kept[] {
		const { database, user } = workspace;
		return this.all(database).filter(({ _id, u }) => u._id === user.id && !this.isUnderway(workspace, _id));
	}

	/** In the order in which it was done. */
	all(database: WorkspaceDatabase): Kept[] {
		return findNotes(database, `${this.kind}:`)
			.flatMap(name => this.readNoted(database, name) ?? [])
			.sort((one, other) => one.ts - other.ts);
	}

	isUnderway(workspace: ConnectedWorkspace, id: string): boolean {
		return this.underway.get(id) === workspace;
	}

	async whileUnderway<Result>(workspace: ConnectedWorkspace, id: string, work: () => Promise<Result>): Promise<Result> {
		this.underway.set(id, workspace);
		try {
			return await work();
		} finally {
			if (this.isUnderway(workspace, id)) this.underway.delete(id);
		}
	}

	private readNoted(database: WorkspaceDatabase, name: string): Kept | undefined {
		const noted = readNote(database, name);
		return noted === null ? undefined : this.read(parseJson(noted));
	}

	private nameOf({ _id }: Pick<Kept, '_id'>): string {
		return `${this.kind}:${_id}`;
	}
}

export const writtenMessages = new Outbox('message', noted => check(writtenMessage, noted, 'noted message'));
export const changedMessages = new Outbox('change', noted => check(changedMessage, noted, 'noted change'));
export const marks = new Outbox('mark', noted => check(mark, noted, 'noted mark'));
