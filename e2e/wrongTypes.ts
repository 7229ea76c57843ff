import type { Page } from '@playwright/test';

type Fields = Record<string, unknown>;

const WRONG = [5, 'text', true, { a: 1 }, ['x', 5, null]];

/** The record with a value of another type in each field that isn't kept. `turn` chooses among the other types. */
export function spoil(record: Fields, kept: readonly string[], turn = 0): Fields {
	return Object.fromEntries(
		Object.entries(record).map(([name, value], index) => [
			name,
			kept.includes(name) ? value : (WRONG.filter(wrong => kindOf(wrong) !== kindOf(value))[(index + turn) % 4] ?? 5)
		])
	);
}

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value);

/** Where the records are in the answer to each call, and what they can't do without. */
const ANSWERS: Readonly<Record<string, (answer: Fields) => void>> = {
	login: ({ data }) => {
		const login = data as Fields;
		login.me = spoil(login.me as Fields, ['username']);
	},
	'settings.oauth': inList('services', ['name']),
	'roles.list': inList('roles', ['_id']),
	'commands.list': inList('commands', ['command']),
	'users.presence': inList('users', ['_id']),
	'permissions.listAll': inList('update', ['_id']),
	'subscriptions.get': inList('update', ['_id', 'rid'], ({ name }) => name === 'broken'),
	'rooms.get': inList('update', ['_id'], ({ name }) => name === 'broken'),
	'channels.history': inList('messages', ['_id', 'rid', 'ts'], ({ msg }) => msg === 'broken')
};

function inList(list: string, kept: readonly string[], isMeant: (record: Fields) => boolean = () => true) {
	return (answer: Fields) => {
		const records = answer[list] as Fields[];
		answer[list] = [null, 5, {}, ...records.map((one, turn) => (isMeant(one) ? spoil(one, kept, turn) : one))];
	};
}

/** A workspace whose answers have a value of a wrong type in every field that the client can do without. */
export async function spoilAnswers(page: Page): Promise<void> {
	await page.route(/\/api\/v1\//, async route => {
		const response = await route.fetch();
		const change = ANSWERS[/\/api\/v1\/([^/?]+)/.exec(route.request().url())?.[1] ?? ''];
		if (!change || !response.ok()) return route.fulfill({ response });
		const answer = (await response.json()) as Fields;
		change(answer);
		return route.fulfill({ response, json: answer });
	});
}
