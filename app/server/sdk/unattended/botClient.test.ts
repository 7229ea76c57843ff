/*
 * Runs the bot client against a workspace started afresh for each test, so rooms, memberships and
 * remembered look-ups never carry over. The tests act through the bot and then check both what it
 * returns and what the workspace has recorded.
 */
import { startWorkspace, type Workspace } from '../../../../workspace/startWorkspace';
import { BotClient } from './botClient';

const people = ['alice', 'bot'].map(username => ({ username, password: `${username}-demo` }));

let workspace: Workspace;
let bot: BotClient;

beforeEach(async () => {
	workspace = await startWorkspace({
		report: () => {},
		people,
		rooms: [
			{ _id: 'HELP', name: 'help', members: ['alice'] },
			{ _id: 'TALK', type: 'd', members: ['alice', 'bot'] }
		]
	});
	bot = new BotClient({ host: workspace.url });
	await bot.login({ user: 'bot', password: 'bot-demo' });
});
afterEach(async () => {
	await bot.disconnect();
	await workspace.close();
	jest.restoreAllMocks();
});

/**
 * Counts the requests that reached the workspace; an answer the bot remembered leaves no trace
 * here.
 */
const lookUps = () => workspace.traffic.calls.filter(({ name }) => name === 'chat.getRoomIdByNameOrId').length;

// Four calls ask for a room id, but with only two different arguments, "help" and "HELP", so two
// requests go out.
test('a bot joins each room once, and leaves only where it has been', async () => {
	await expect(bot.joinRoom({ rid: 'help' })).resolves.toBe('HELP');
	await expect(bot.joinRoom({ rid: 'HELP' })).rejects.toThrow('[driver] Join room failed, already joined');
	await expect(bot.leaveRoom('help')).resolves.toBe('HELP');
	await expect(bot.leaveRoom('help')).rejects.toThrow('[driver] Leave room failed, bot has not joined help');
	// By its name and by its id.
	expect(lookUps()).toBe(2);
});

test('a look-up that has failed is asked again', async () => {
	await expect(bot.getRoomId('later')).rejects.toMatchObject({ status: 400 });
	workspace.records.rooms.add([], { _id: 'LATER', t: 'c', name: 'later' });
	await expect(bot.getRoomId('later')).resolves.toBe('LATER');
});

test('a bot hears what others write in its rooms, and answers there', async () => {
	const heard: unknown[] = [];
	// Neither direct nor edited messages are asked for, so "Psst" and "An old thought" must both
	// be missing at the end.
	await bot.respondToMessages((_, message) => heard.push(message?.msg), { rooms: ['help'] });
	await bot.sendToRoom('At your service', 'help');
	workspace.say('alice', 'TALK', 'Psst');
	const first = workspace.say('alice', 'HELP', 'What time is it?');
	const { rooms, messages } = workspace.records;
	expect(messages.of('HELP').some(({ msg }) => msg === 'At your service')).toBe(true);
	expect(rooms.subscription(workspace.records.people.named('bot') as never, 'HELP')).toBeDefined();
	workspace.say('alice', 'HELP', 'An old thought', { editedAt: new Date() });
	// The same time as the first message: only strictly earlier ones are dropped, so this one must
	// still arrive.
	workspace.say('alice', 'HELP', 'And now?', { ts: first.ts });
	await bot.sendDirectToUser('Half past', 'alice');
	// Delivery is asynchronous, so this polls every 10 ms, giving up after 200 tries, about two
	// seconds.
	for (let tries = 0; heard.length < 2 && tries < 200; tries++) await new Promise(resolve => setTimeout(resolve, 10));
	expect(heard).toEqual(['What time is it?', 'And now?']);
	expect(messages.of('TALK').at(-1)?.msg).toBe('Half past');
});
