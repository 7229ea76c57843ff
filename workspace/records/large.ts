/** Data in bulk, for measurements and for lists that have to stay quick. */
import type { PersonSeed } from './people';
import type { MessageSeed, RoomSeed } from './seeding';

const SENTENCES = [
	'The samples came in this morning and look good.',
	'Can somebody take the second half of this?',
	'Moved to next week.',
	'I have written down what we know so far, and what we would still have to find out before we order.',
	'Yes.',
	'*Done*, with one question left: who tells the supplier?',
	'See https://example.com/notes/42 for the numbers :chart_with_upwards_trend:',
	'Thanks!'
];

/** The id of a message in a long history, by its number from 1 on. */
export const historyId = (number: number) => `history${String(number).padStart(10, '0')}`;

/** One message a minute, the newest a minute ago; every text has its number, so that a gap shows. */
export function longHistory(count: number, authors: readonly string[]): MessageSeed[] {
	return Array.from({ length: count }, (_, index) => ({
		_id: historyId(index + 1),
		from: authors[Math.floor(index / 3) % authors.length] ?? '',
		text: `${index + 1}: ${SENTENCES[index % SENTENCES.length]}`,
		minutesAgo: count - index
	}));
}

/** Rooms of every kind but direct messages, each with its last message, the first one the newest. */
export function manyRooms(count: number, members: readonly string[]): RoomSeed[] {
	return Array.from({ length: count }, (_, index) => {
		const number = String(index + 1).padStart(4, '0');
		return {
			_id: `room${number.padStart(13, '0')}`,
			name: `project-${number}`,
			type: index % 3 ? 'c' : 'p',
			members,
			messages: [
				{ from: members[index % members.length] ?? '', text: `Notes on project ${index + 1}`, minutesAgo: index + 1 }
			]
		} as const;
	});
}

const FIRST_NAMES = [
	'Ada',
	'Bruno',
	'Chiara',
	'Dmitri',
	'Elif',
	'Joana',
	'Jonas',
	'Kenji',
	'Lucía',
	'Noor',
	'Otto',
	'Priya'
];
const LAST_NAMES = [
	'Abe',
	'Berg',
	'Costa',
	'Diallo',
	'Engel',
	'Farkas',
	'Gupta',
	'Horvat',
	'Ivanova',
	'Jansen',
	'Kaya'
];

/** People who never sign in, each with a user name of their own: joana.costa17. */
export function manyPeople(count: number): PersonSeed[] {
	return Array.from({ length: count }, (_, index) => {
		const first = FIRST_NAMES[index % FIRST_NAMES.length] ?? '';
		const last = LAST_NAMES[index % LAST_NAMES.length] ?? '';
		const username = `${first}.${last}${index + 1}`.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');
		return { username, name: `${first} ${last}` };
	});
}
