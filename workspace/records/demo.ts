/** What a fresh workspace holds: three people and the rooms in which they have begun to talk. */
import type { PersonSeed } from './people';
import type { RoomSeed } from './rooms';

export const DEMO_PEOPLE: readonly PersonSeed[] = [
	{
		_id: 'alice000000000000',
		username: 'alice',
		name: 'Alice Moreau',
		password: 'alice-demo',
		roles: ['user', 'admin']
	},
	{ _id: 'bob00000000000000', username: 'bob', name: 'Bob Lindqvist', password: 'bob-demo' },
	{
		_id: 'carol000000000000',
		username: 'carol',
		name: 'Carol Adeyemi',
		password: 'carol-demo',
		totpSecret: 'JBSWY3DPEHPK3PXPJBSWY3DPEHPK3PXP'
	}
];

export const DEMO_ROOMS: readonly RoomSeed[] = [
	{
		_id: 'GENERAL',
		name: 'general',
		topic: 'Everything that concerns all of us',
		members: ['alice', 'bob', 'carol'],
		messages: [{ from: 'carol', text: 'Good morning, everybody!', minutesAgo: 42 }]
	},
	{
		_id: 'launchTeam0000000',
		name: 'launch-team',
		type: 'p',
		topic: 'What is left before the launch',
		members: ['alice', 'carol'],
		messages: [{ from: 'alice', text: 'The checklist is down to three items.', minutesAgo: 25 }]
	},
	{
		_id: 'aliceAndBob000000',
		type: 'd',
		members: ['alice', 'bob'],
		messages: [{ from: 'bob', text: 'Lunch at half past twelve?', minutesAgo: 8 }]
	}
];
