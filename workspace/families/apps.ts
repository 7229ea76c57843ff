/** The workspace's own app, a bicycle workshop: its commands, and what it answers when somebody uses its buttons and forms. */
import { setTimeout as wait } from 'node:timers/promises';
import { requireMembership, requireVoice, visibleRoom } from '../records/access';
import type { Person } from '../records/people';
import { change, post, remove } from '../records/posting';
import type { Records } from '../records/records';
import { bookingForm, contactForm, priceList, WORKSHOP, workshopMessage } from '../records/workshop';
import { type Family, RawReply, signedIn } from '../server/family';
import { type Given, record, text } from '../server/given';
import { invalidParameter, Refusal } from '../server/refusal';
import type { Command } from './commands';

/** How long the app takes when it is slow. */
const LATE = 3000;

/**
 * `commands.ts` spreads this record into its own while it loads, so the import from there has to
 * stay a type, which vanishes at run time; a value would close a circle of imports. The keys must
 * be in lower case, since a typed name is lowered before the lookup.
 */
export const appCommands: Readonly<Record<string, Command>> = {
	workshop: {
		params: '',
		description: 'Ask the bicycle workshop',
		appId: WORKSHOP,
		run: ({ records, person, room, tmid }) => {
			requireVoice(records, person, room);
			const blocks = workshopMessage(records.settings.value('Site_Url') as string);
			post(records, room, person, {
				msg: 'The bicycle workshop is listening',
				alias: 'Workshop',
				blocks,
				...(tmid && { tmid })
			});
		}
	},
	repair: {
		params: '',
		description: 'Book a repair of your bicycle',
		appId: WORKSHOP,
		run: ({ records, person, room, triggerId }) => {
			// `run` returns nothing, so the form travels over the person's own stream, together
			// with the trigger id that came with the command. In a room `talk` the form's id is
			// `booking talk`.
			const view = bookingForm(formIn(room._id));
			records.streams.publishToPerson(person._id, 'uiInteraction', answer('modal.open', triggerId, { view }));
		}
	}
};

interface Act {
	records: Records;
	person: Person;
	given: Given;
	triggerId: string;
}

type Answer = object | null;

export const apps: Family = {
	rest: {
		'POST /api/apps/ui.interaction/:appId/': signedIn(async ({ records, person, given, path }) => {
			if (path.appId !== WORKSHOP) throw new Refusal('error-app-not-found', 'There is no such app', 404);
			const act = { records, person, given, triggerId: text(given, 'triggerId') };
			const reply = await answerTo(act);
			// A `null` becomes an empty body, not the word `null` that `JSON.stringify` would make
			// of it.
			return new RawReply('application/json', reply ? JSON.stringify(reply) : '');
		})
	}
};

function answerTo(act: Act): Answer | Promise<Answer> {
	const { given } = act;
	switch (text(given, 'type')) {
		case 'blockAction':
			return record(given, 'container').type === 'message' ? pressedInMessage(act) : pressedInForm(act);
		case 'viewSubmit':
			return sent(act);
		case 'viewClosed':
			// The result is dropped: these reads matter only for what `record` does with a payload
			// of another shape.
			record(record(record(given, 'payload'), 'view'), 'state');
			return null;
		default:
			throw invalidParameter("'type' is no interaction");
	}
}

async function pressedInMessage({ records, person, given, triggerId }: Act): Promise<Answer> {
	const room = visibleRoom(records, person, text(given, 'rid'));
	requireMembership(records, person, room);
	const message = records.messages.find(text(given, 'mid'));
	// One refusal covers three cases: no such message, one of another room, and one without
	// blocks. For a missing message `message?.rid` is undefined, which differs from the room's id
	// too.
	if (message?.rid !== room._id || !message.blocks) throw new Refusal('error-invalid-message', 'No such message');
	const payload = record(given, 'payload');
	text(payload, 'blockId');
	const opened = answer('modal.open', triggerId, { view: bookingForm(formIn(room._id)) });
	const action = text(given, 'actionId');
	switch (action) {
		case 'book':
			return opened;
		case 'late':
			await wait(LATE);
			return opened;
		case 'twice':
			// The same form goes out twice under one trigger id, first over the stream and then as
			// the reply.
			records.streams.publishToPerson(person._id, 'uiInteraction', opened);
			return opened;
		case 'never':
			// This promise never settles, so the `await` in the route never goes on and the
			// request gets no answer from it.
			return new Promise(() => {});
		case 'withdraw':
			remove(records, room, message);
			return null;
		default: {
			// Any other action lands here. An action `size` with the value `L` gives `size: "L"`,
			// and new blocks made with that line replace the message's old ones.
			const chosen = `${action}: ${JSON.stringify(payload.value)}`;
			change(records, message, { blocks: workshopMessage(records.settings.value('Site_Url') as string, chosen) });
			return null;
		}
	}
}

/** The form grows, or another one opens above it. */
function pressedInForm({ given, triggerId }: Act): Answer {
	const viewId = text(record(given, 'container'), 'id');
	switch (text(given, 'actionId')) {
		case 'add':
			// The view keeps its id, and with it the room that `sent` reads from it later.
			return answer('modal.update', triggerId, { view: bookingForm(viewId, Number(record(given, 'payload').value)) });
		case 'prices':
			return answer('modal.open', triggerId, { view: priceList('prices') });
		default:
			return null;
	}
}

/** Asks again for what is missing, goes on to the next step, and books in the end. */
function sent({ records, person, given, triggerId }: Act): Answer {
	const viewId = text(given, 'viewId');
	// Undoes `formIn`: `booking talk` gives `talk`. An id without a space gives an empty room id
	// instead of undefined.
	const room = visibleRoom(records, person, viewId.split(' ')[1] ?? '');
	const state = record(record(record(given, 'payload'), 'view'), 'state');
	// The state holds the fields block by block: `{ a: { name: 'Ann' }, b: { fault: 'chain' } }`
	// becomes `{ name: 'Ann', fault: 'chain' }`. If two blocks share a field name, the later one
	// wins.
	const filled = Object.assign({}, ...Object.values(state)) as Readonly<Record<string, unknown>>;

	// The presence of a key tells the steps apart, not its value: an empty `telephone` still
	// belongs to the second step and is asked for again there.
	const isSecond = 'telephone' in filled || 'language' in filled;
	const missing = isSecond
		? { telephone: 'How can we call you?' }
		: { name: 'Who are you?', fault: 'What shall we mend?' };
	const errors = Object.entries(missing).filter(([name]) => !filled[name]);
	if (errors.length) {
		return answer('errors', triggerId, { viewId, errors: errors.map(([name, words]) => ({ [name]: words })) });
	}
	if (!isSecond) return answer('modal.update', triggerId, { view: contactForm(viewId) });
	const lines = Object.entries(filled).map(([name, value]) => `${name}: ${JSON.stringify(value)}`);
	post(records, room, person, { msg: ['Booked a repair', ...lines].join('\n'), alias: 'Workshop' });
	return answer('modal.close', triggerId);
}

const answer = (type: string, triggerId: string | undefined, more: object = {}) => ({
	type,
	triggerId,
	appId: WORKSHOP,
	...more
});

/** A form knows by its id to which room it belongs. */
const formIn = (rid: string) => `booking ${rid}`;
