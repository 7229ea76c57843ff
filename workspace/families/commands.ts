/** The slash commands that the workspace knows, and what they do. */
import { requireMembership, requireRight, requireVoice, visibleRoom } from '../records/access';
import { add, checkMayAdd, enter, expel, leave } from '../records/belonging';
import { randomId } from '../records/ids';
import type { Person } from '../records/people';
import { post, postSystem } from '../records/posting';
import type { Records } from '../records/records';
import type { Room } from '../records/rooms';
import { type Family, type RestCall, type SignedIn, signedIn } from '../server/family';
import { optionalText, recordOf, text } from '../server/given';
import { Refusal } from '../server/refusal';
import { appCommands } from './apps';
import { personNamed } from './knownPeople';
import { directWith } from './roomCreation';

export interface Run {
	records: Records;
	person: Person;
	room: Room;
	/** What stands behind the command. */
	params: string;
	/**
	 * The thread's message, if the command was given in a thread. `write` passes it on, so that
	 * the result lands in the same thread.
	 */
	tmid?: string;
	/** By which an app may answer later. */
	triggerId?: string;
}

export interface Command {
	params: string;
	description: string;
	/** The app that provides it. */
	appId?: string;
	/**
	 * Gives back nothing: what a command does shows in the room or on the person's streams, and a
	 * failure is thrown.
	 */
	run(call: Run): void;
	/** What the person may choose from before the command runs. */
	previews?(call: Run): PreviewItem[];
	/**
	 * Takes the place of `run` when the person has picked a preview. Without it the choice has no
	 * effect, though the request succeeds.
	 */
	runChosen?(call: Run, chosen: PreviewItem): void;
}

interface PreviewItem {
	id: string;
	type: 'image' | 'text';
	value: string;
}

/**
 * The app's commands come first, so one of the same name below would replace it. Keys have to be
 * in lower case, because `calledFor` lowers the name before it looks here.
 */
const COMMANDS: Readonly<Record<string, Command>> = {
	...appCommands,
	help: {
		params: '',
		description: 'Show the keyboard shortcuts',
		run: call => whisper(call, 'Enter begins a new line. The button beside the text sends the message.')
	},
	invite: {
		params: '@username',
		description: 'Invite one user to join this channel',
		run: ({ records, person, room, params }) => {
			// The right to add is checked before the name is looked up, so somebody without it is
			// refused whatever name they give.
			checkMayAdd(records, room, person);
			add(records, room, personNamed(records, nameIn(params)), person);
		}
	},
	join: {
		params: '#channel',
		description: 'Join the given channel',
		run: ({ records, person, params }) => {
			const room = records.rooms.named(nameIn(params));
			// A missing room, a room of another type and a channel with a join code all give
			// false, and so the same refusal. As a constant it also tells the compiler that `room`
			// exists further down.
			const isOpen = room?.t === 'c' && !room.joinCodeRequired;
			if (!isOpen) throw new Refusal('error-room-not-found', `There is no channel "${nameIn(params)}" to join`);
			enter(records, visibleRoom(records, person, room._id), person);
		}
	},
	kick: {
		params: '@username',
		description: 'Remove someone from the room',
		run: ({ records, person, room, params }) => {
			requireRight(records, person, room, 'remove-user');
			const other = personNamed(records, nameIn(params));
			// The same check that guards the person's own membership here makes sure that the
			// other one is in the room before they are expelled.
			requireMembership(records, other, room);
			expel(records, room, other, person);
		}
	},
	leave: {
		params: '',
		description: 'Leave the current channel',
		run: ({ records, person, room }) => leave(records, room, person)
	},
	me: { params: 'your_message', description: 'Displays action text', run: call => write(call, `_${call.params}_`) },
	msg: {
		params: '@username message',
		description: 'Direct message someone',
		run: ({ records, person, params }) => {
			const [, name = '', msg = ''] = /^(\S+)\s+([\s\S]+)$/.exec(params) ?? [];
			const other = personNamed(records, nameIn(name));
			// The message goes to the conversation of the two, not to the room where the command
			// was typed. That is why the voice is checked there and the thread is left out.
			const room = directWith(records, [person, other]);
			requireVoice(records, person, room);
			post(records, room, person, { msg });
		}
	},
	shrug: {
		params: 'your_message',
		description: 'Displays ¯\\_(ツ)_/¯ after your message',
		// Without a text the gap before the shrug would lead the message, so it is trimmed away.
		run: call => write(call, `${call.params} ¯\\_(ツ)_/¯`.trim())
	},
	status: {
		params: 'your_message',
		description: 'Set your status message',
		// The chosen status is handed back as it is, so that the command sets just the text.
		run: ({ records, person, params }) => records.presence.choose(person, person.chosenStatus, params)
	},
	sticker: {
		params: 'name',
		description: "Send one of the workspace's own emoji",
		run: call => write(call, `:${call.params}:`),
		previews: ({ records, params }) =>
			records.emoji
				.changedSince()
				.update.filter(({ name }) => name.includes(params))
				.map(({ name, extension }) => {
					// The id is the bare name, which `runChosen` puts between colons: `wave` is
					// sent as `:wave:`. Since each name includes the empty text, a command without
					// a name lists them all.
					const address = records.settings.value('Site_Url');
					return { id: name, type: 'image', value: `${address}/emoji-custom/${name}.${extension}` };
				}),
		runChosen: (call, { id }) => write(call, `:${id}:`)
	},
	topic: {
		params: 'your_message',
		description: 'Set the topic',
		run: ({ records, person, room, params }) => {
			requireRight(records, person, room, 'edit-room');
			records.rooms.update(room, { topic: params });
			postSystem(records, room, person, 'room_changed_topic', params);
		}
	}
};

export const commands: Family = {
	rest: {
		'GET commands.list': signedIn(() => {
			const known = Object.entries(COMMANDS).map(([command, { params, description, previews, appId }]) => {
				// A function can't go into JSON, so clients learn just whether there are previews.
				return { command, params, description, clientOnly: false, providesPreview: !!previews, appId };
			});
			return { commands: known, offset: 0, count: known.length, total: known.length };
		}),
		'POST commands.run': signedIn(request => {
			const { command, call } = calledFor(request);
			// Asked after `calledFor`, so a request refused there leaves no trigger id behind. A
			// repeated one gets the same answer as the first but does nothing.
			if (isRepeated(call)) return { result: null };
			command.run(call);
			return { result: null };
		}),
		'GET commands.preview': signedIn(request => {
			const { command, call } = calledFor(request);
			if (!command.previews) throw new Refusal('error-invalid-command', 'The command provides no previews.');
			return { preview: { i18nTitle: 'Preview', items: command.previews(call) } };
		}),
		'POST commands.preview': signedIn(request => {
			const { command, call } = calledFor(request);
			const id = text(recordOf(request.given.previewItem), 'id');
			// The previews are made anew from the same params, and of the client's item only the
			// id counts; type and value come from here. A command without previews ends in the
			// same refusal as an unknown id.
			const chosen = command.previews?.(call).find(item => item.id === id);
			if (!chosen) throw new Refusal('error-invalid-preview-item', 'The preview item is unknown.');
			command.runChosen?.(call, chosen);
			return {};
		})
	}
};

function calledFor({ records, person, given }: SignedIn<RestCall>): { command: Command; call: Run } {
	const name = text(given, 'command').toLowerCase();
	// A plain lookup would also find what objects inherit: `constructor` would give a function
	// instead of a command.
	const command = Object.hasOwn(COMMANDS, name) ? COMMANDS[name] : undefined;
	if (!command) throw new Refusal('error-invalid-command', 'The command provided does not exist (or is disabled).');
	const room = visibleRoom(records, person, text(given, 'roomId'));
	// Holds for running and for previews alike, so no command has to check again that the person
	// is in this room. Further rights are up to each command.
	requireMembership(records, person, room);
	const params = (optionalText(given, 'params') ?? '').trim();
	const [tmid, triggerId] = [optionalText(given, 'tmid'), optionalText(given, 'triggerId')];
	return { command, call: { records, person, room, params, tmid, triggerId } };
}

/** By the ids that clients give them: what each workspace has run. */
const ran = new WeakMap<Records, Set<string>>();

/** When a connection breaks before the answer, browsers and devices ask again by themselves. */
function isRepeated({ records, triggerId }: Run): boolean {
	const known = ran.get(records) ?? new Set();
	ran.set(records, known);
	// The first call with `t1` stores it and gives false, the second gives true. A call without an
	// id gives false each time and is never stored, so it runs whenever it is asked.
	if (!triggerId || known.has(triggerId)) return !!triggerId;
	known.add(triggerId);
	return false;
}

/** "@bob" and "#general" without their mark. */
const nameIn = (params: string) => params.replace(/^[@#]/, '').trim();

function write({ records, person, room, tmid }: Run, msg: string): void {
	requireVoice(records, person, room);
	post(records, room, person, { msg, ...(tmid && { tmid }) });
}

/** A message that only this person sees, and that the workspace doesn't keep. */
function whisper({ records, person, room }: Run, msg: string): void {
	// One moment serves as both times, so the message doesn't look edited. It goes straight to the
	// person's stream and past `post`.
	const now = new Date();
	const message = { _id: randomId(), rid: room._id, msg, ts: now, _updatedAt: now, private: true };
	records.streams.publishToPerson(person._id, 'message', message);
}
