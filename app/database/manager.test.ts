/*
 * Checks how an address becomes a file name, and that workspaces stay apart, keep their rows and
 * tell their observers of a reset. The tests share one manager, whose active database stays set
 * from one test to the next.
 */
import database, { activeDatabase, getDatabase } from './manager';

// On devices the library itself adds the ending.
const nameOf = ({ adapter }: typeof database.servers) => `${adapter.dbName?.replace(/\.db$/, '')}.db`;
const fileOf = (address?: string) => nameOf(getDatabase(address));

// Must run first: the later tests connect workspaces and none disconnects.
it('has no active database before the first connection', () => {
	expect(database.active).toBeUndefined();
	expect(activeDatabase).toThrow();
	expect(nameOf(database.servers)).toBe('default.db');
});

it.each([
	['https://chat.example/team', 'chat.example.team.db'],
	['//chat.example', 'chat.example.db'],
	['chat.example:3000', 'chat.example:3000.db'],
	['https://chat.example/?next=http://other', 'chat.example.?next=http:..other.db'],
	// The list of workspaces has the plain name.
	['http://default', 'default..db']
])('keeps the workspace %s in the file %s', (address, file) => {
	expect(fileOf(address)).toBe(file);
});

it('finds the rows of a workspace as they were left', async () => {
	database.setActiveDB('https://one.example');
	const first = activeDatabase();
	await first.write(() => first.get('roles').create(role => Object.assign(role, { description: 'Left here' })));

	database.setActiveDB('https://two.example');
	expect(await activeDatabase().get('roles').query().fetch()).toEqual([]);

	// Other scheme, same file: both addresses come down to `one.example.db`.
	database.setActiveDB('http://one.example');
	expect(await activeDatabase().get('roles').query().fetch()).toMatchObject([{ description: 'Left here' }]);
});

it('shows observers an empty workspace after a reset, and what is written next', async () => {
	database.setActiveDB('https://reset.example');
	const roles = activeDatabase().get('roles');
	const role = await activeDatabase().write(() => roles.create(() => {}));
	const lengths: number[] = [];
	const counts: number[] = [];
	const roleIsGone = jest.fn();
	// Passing `false` turns off the throttling of counts, so each change arrives as a value of its
	// own.
	const subscriptions = [
		roles
			.query()
			.observe()
			.subscribe(rows => lengths.push(rows.length)),
		roles
			.query()
			.observeCount(false)
			.subscribe(count => counts.push(count)),
		role.observe().subscribe({ complete: roleIsGone })
	];

	// The reset goes through a database fetched by address, while the observers hang on the
	// collection taken earlier. They must notice it all the same.
	const other = getDatabase('https://reset.example');
	await other.write(() => other.unsafeResetDatabase());
	expect(roleIsGone).toHaveBeenCalled();
	await activeDatabase().write(() => roles.create(() => {}));

	// One row at first, none after the reset, one again after the new write.
	expect(lengths).toEqual([1, 0, 1]);
	expect(counts).toEqual([1, 0, 1]);
	for (const subscription of subscriptions) subscription.unsubscribe();
});
