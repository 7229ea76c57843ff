/** What a fresh workspace holds: a small company that makes bicycle lights, in the middle of its week. */
import { BRACKET_DRAFTS, CARD_SAMPLES } from './cardSamples';
import type { Helpdesk } from './customers';
import { longHistory } from './large';
import type { PersonSeed } from './people';
import type { RoomSeed } from './seeding';
import { EVERY_FORMAT, WRITING_HINTS } from './writingGuide';

/**
 * The unit of `minutesAgo` is the minute, so an hour counts 60. A larger number lies further back:
 * `3 * HOUR` is 180 minutes ago, and the answer at `3 * HOUR - 1` came one minute later, 179
 * minutes ago. To place a message after another, subtract from its value; adding puts it before.
 */
const HOUR = 60;
/**
 * 24 * 60 = 1440 minutes. Sums with it read as a distance from now, not as a time of day: the
 * question about the key, at `DAY + 2 * HOUR`, is 1560 minutes old. Its replies at `DAY + 110` and
 * `DAY + 95` are 1550 and 1535 minutes old, so they follow after 10 and 25 minutes. A bare number
 * beside DAY is therefore in minutes too, and a reply needs a smaller sum than the message it
 * answers.
 */
const DAY = 24 * HOUR;

/** They get other ids in every workspace, as in the world: clients tell people of all workspaces apart by them. */
export const DEMO_PEOPLE: readonly PersonSeed[] = [
	{
		username: 'alice',
		name: 'Alice Moreau',
		password: 'alice-demo',
		roles: ['user', 'admin'],
		picturesElsewhere: { 'bicycle-club': 'night-ride.jpg' }
	},
	{ username: 'bob', name: 'Bob Lindqvist', password: 'bob-demo' },
	{
		username: 'carol',
		name: 'Carol Adeyemi',
		password: 'carol-demo',
		totpSecret: 'JBSWY3DPEHPK3PXPJBSWY3DPEHPK3PXP'
	},
	{ username: 'emil', name: 'Emil Takács', bio: 'Circuits and soldering' },
	{ username: 'farah', name: 'Farah Rahimi', bio: 'Talks to the shops' },
	{ username: 'jun', name: 'Jun Watanabe' },
	{
		username: 'nora',
		name: 'Nora Haddad',
		password: 'nora-demo',
		roles: ['user', 'livechat-agent', 'livechat-manager']
	},
	{ username: 'tomas', name: 'Tomás Silva', password: 'tomas-demo', roles: ['user', 'livechat-agent'] }
];

/** Nora looks after everything that customers ask, Tomás after repairs alone. */
export const DEMO_HELPDESK: Helpdesk = {
	departments: [
		{ _id: 'orders00000000000', name: 'Orders', agents: ['nora'] },
		{ _id: 'repairs0000000000', name: 'Repairs', agents: ['nora', 'tomas'], requestTagBeforeClosingChat: true }
	],
	tags: [
		{ _id: 'praise00000000000', name: 'Praise', departments: [] },
		{ _id: 'question000000000', name: 'Question', departments: [] },
		{ _id: 'delivery000000000', name: 'Delivery', departments: ['orders00000000000'] },
		{ _id: 'warranty000000000', name: 'Warranty', departments: ['repairs0000000000'] }
	],
	customFields: [
		{ _id: 'city', label: 'City', scope: 'visitor', visibility: 'visible', type: 'input' },
		{ _id: 'rating', label: 'Rating', scope: 'visitor', visibility: 'hidden', type: 'input' },
		{ _id: 'serial-number', label: 'Serial number', scope: 'room', visibility: 'visible', type: 'input' }
	],
	cannedResponses: [
		{
			_id: 'hello000000000000',
			shortcut: 'hello',
			text: 'Good day! What can I do for you?',
			scope: 'global',
			tags: ['Question']
		},
		{
			_id: 'bye00000000000000',
			shortcut: 'bye',
			text: 'Thank you for writing to us, and *a good ride*!',
			scope: 'global',
			tags: []
		},
		{
			_id: 'flicker0000000000',
			shortcut: 'flicker',
			text: 'A light that flickers mostly has a loose contact. Please take the lamp off its bracket, wipe the two contacts with a dry cloth, and press it back until it clicks. Does it still flicker?',
			scope: 'department',
			departmentId: 'repairs0000000000',
			tags: ['Warranty', 'Question']
		},
		{
			_id: 'coffee00000000000',
			shortcut: 'coffee',
			text: "I'll be back in five minutes.",
			scope: 'user',
			owner: 'tomas',
			tags: []
		}
	]
};

/**
 * User names, as in DEMO_PEOPLE, because ids differ in every workspace. Nora and Tomás, the agents
 * of the helpdesk, are left out, so neither belongs to any room whose members are written out
 * below. The list isn't derived from DEMO_PEOPLE: somebody added there joins `general` and `news`
 * only when named here as well. Both rooms hold this same array, so a change to it reaches both.
 */
const EVERYBODY = ['alice', 'bob', 'carol', 'emil', 'farah', 'jun'];

/**
 * Each list written out here runs from the oldest message to the newest, the order in which
 * `Messages` keeps a room: it appends, and takes the last entry for the newest. Ids tie entries
 * together and must change together: the message in `design` with `drid` 'springColour00000' opens
 * the room of that `_id`, whose `prid` points back to `design`, and `workshop` and `test-bench`
 * share one `teamId`. People appear by user name, also as keys of `unread` and `translatedFor`. In
 * `test-bench`, `longHistory` spreads 400 messages from 400 minutes ago to one minute ago, with
 * the author changing after every three.
 */
export const DEMO_ROOMS: readonly RoomSeed[] = [
	{
		_id: 'GENERAL',
		name: 'general',
		topic: 'Everything that concerns all of us',
		announcement: 'The office closes at noon on Friday.',
		members: EVERYBODY,
		favouriteOf: ['alice'],
		unread: { bob: 2 },
		messages: [
			{ from: 'alice', text: 'Welcome to the new place for our talk! :wave:', minutesAgo: 6 * DAY },
			{
				from: 'farah',
				text: 'The shop in Ghent ordered *forty* more rear lights.',
				minutesAgo: 3 * DAY,
				reactions: { ':tada:': ['alice', 'bob', 'jun'], ':bike:': ['emil'] }
			},
			{ from: 'emil', text: 'Then I had better order more housings.', minutesAgo: 3 * DAY - 4 },
			{
				from: 'bob',
				text: '',
				file: 'night-ride.jpg',
				description: 'First ride with the new beam',
				minutesAgo: 2 * DAY,
				reactions: { ':star_struck:': ['alice', 'farah'] }
			},
			{
				from: 'jun',
				text: 'Who has the key to the test track?',
				minutesAgo: DAY + 2 * HOUR,
				replies: [
					{ from: 'bob', text: 'I had it on Monday and put it back on the hook.', minutesAgo: DAY + 110 },
					{ from: 'jun', text: 'Found it, it was behind the hook :sweat_smile:', minutesAgo: DAY + 95 }
				]
			},
			{ from: 'carol', text: 'Good morning, everybody!', minutesAgo: 42 },
			{
				from: 'alice',
				text: '@bob could you show the new beam at eleven? #design would like to see it too.',
				minutesAgo: 38
			},
			{ from: 'emil', text: ':coffee:', minutesAgo: 35 }
		]
	},
	{
		_id: 'launchTeam0000000',
		name: 'launch-team',
		type: 'p',
		topic: 'What is left before the launch',
		members: ['alice', 'carol', 'farah'],
		messages: [
			{ from: 'farah', text: 'The poster is back from the printer.', file: 'poster.jpg', minutesAgo: 2 * DAY },
			{ from: 'alice', text: 'And here is the manual:', file: 'manual.pdf', minutesAgo: 2 * DAY - 30 },
			{ from: 'carol', text: 'Price list: checked. Packaging: waiting for the printer.', minutesAgo: 5 * HOUR },
			{
				_id: 'launchChecklist00',
				from: 'alice',
				text: 'The checklist is down to three items.\n\n- [x] Price list\n- [ ] Packaging\n- [ ] Manual in Dutch\n- [ ] Party',
				minutesAgo: 25,
				pinned: true,
				starredBy: ['carol']
			}
		]
	},
	{
		_id: 'design00000000000',
		name: 'design',
		description: 'Shapes, colours and drawings',
		members: ['jun', 'alice', 'bob', 'carol'],
		unread: { alice: 1 },
		messages: [
			{
				_id: BRACKET_DRAFTS,
				from: 'jun',
				text: 'Three drafts for the bracket. I like the second, because it needs one screw less and can be taken off with cold hands.',
				file: 'bracket-drafts.png',
				minutesAgo: 4 * DAY,
				edited: true,
				reactions: { ':two:': ['alice', 'carol'] }
			},
			{
				from: 'jun',
				text: 'Colour of the spring edition',
				t: 'discussion-created',
				drid: 'springColour00000',
				minutesAgo: DAY
			},
			{ from: 'bob', text: 'The second one also survived the dishwasher.', minutesAgo: 3 * HOUR },
			{ from: 'carol', text: 'Why was it in the dishwasher?', minutesAgo: 3 * HOUR - 1 }
		]
	},
	{
		_id: 'springColour00000',
		name: 'Wq3mZk8Tn5Rb7Lc2D',
		fname: 'Colour of the spring edition',
		prid: 'design00000000000',
		members: ['jun', 'alice', 'carol'],
		messages: [
			{ from: 'jun', text: 'Moss or rust?', minutesAgo: DAY - 5 },
			{ from: 'carol', text: 'Moss.', minutesAgo: DAY - 12 },
			{ from: 'alice', text: 'Rust sounds as if we had a warranty problem :grimacing:', minutesAgo: DAY - 20 }
		]
	},
	{
		_id: 'writingGuide00000',
		name: 'writing-guide',
		topic: 'How a message gets its looks',
		members: ['carol', 'alice', 'bob'],
		messages: [
			{ from: 'carol', text: WRITING_HINTS, minutesAgo: 5 * DAY },
			{ _id: 'everyFormat000000', from: 'carol', text: EVERY_FORMAT, minutesAgo: 5 * DAY - 2 },
			{ from: 'bob', text: ':star_struck::bike::bulb:', minutesAgo: 5 * DAY - 9 },
			...CARD_SAMPLES
		]
	},
	{
		_id: 'news0000000000000',
		name: 'news',
		ro: true,
		broadcast: true,
		reactWhenReadOnly: true,
		topic: 'From the management; reactions welcome, answers go to the author',
		members: EVERYBODY,
		messages: [
			{
				from: 'alice',
				text: '## We are moving\n\nFrom the first of next month we work in the old *printing house* by the canal. Bring a plant.',
				minutesAgo: 2 * DAY,
				reactions: { ':potted_plant:': ['bob', 'jun', 'farah'], ':heart:': ['carol'] }
			}
		]
	},
	{
		_id: 'workshop000000000',
		name: 'workshop',
		teamMain: true,
		teamId: 'workshopTeam00000',
		topic: 'Everybody who builds',
		members: ['emil', 'bob', 'alice'],
		messages: [
			{ from: 'bob', text: '', file: 'beam-test.mp4', description: 'How far it reaches', minutesAgo: 9 * HOUR },
			{ from: 'bob', text: '', file: 'wheel.gif', minutesAgo: 8 * HOUR },
			{
				from: 'emil',
				text: '@workshop the new soldering station is set up. Please *read the note* before using it.',
				minutesAgo: 7 * HOUR
			}
		]
	},
	{
		_id: 'testBench00000000',
		name: 'test-bench',
		teamId: 'workshopTeam00000',
		topic: 'A line for each run of the bench',
		members: ['emil', 'bob', 'alice'],
		messages: longHistory(400, ['emil', 'bob'])
	},
	{
		_id: 'ghentShop00000000',
		name: 'shop-in-ghent',
		topic: 'Farah passes on what they write. Hold a message to have it translated.',
		members: ['farah', 'alice', 'bob'],
		translatedFor: { alice: 'en', bob: 'en' },
		messages: [
			{ from: 'farah', text: 'Goedemorgen! De achterlichten zijn uitverkocht.', minutesAgo: 6 * DAY },
			{ from: 'farah', text: 'Kunnen jullie er voor vrijdag nog veertig sturen?', minutesAgo: 6 * DAY - 1 },
			{ from: 'bob', text: 'Forty are on their way.', minutesAgo: 6 * DAY - 30 },
			{ from: 'farah', text: 'De klanten zijn dol op de nieuwe beugel.', minutesAgo: 6 * DAY - 45 }
		]
	},
	{
		_id: 'books000000000000',
		name: 'books',
		topic: 'What we read',
		members: ['farah', 'jun'],
		messages: [{ from: 'farah', text: 'This month: something short, please.', minutesAgo: 9 * DAY }]
	},
	{
		_id: 'surprise000000000',
		name: 'surprise-party',
		topic: "Ask Farah for the code. It isn't for Emil.",
		joinCode: 'confetti',
		members: ['farah', 'carol'],
		messages: [{ from: 'farah', text: 'Cake: yes. Balloons: no.', minutesAgo: 8 * HOUR }]
	},
	{
		_id: 'aliceAndBob000000',
		type: 'd',
		members: ['alice', 'bob'],
		unread: { alice: 1 },
		messages: [
			{ from: 'alice', text: 'Did the battery last the night?', minutesAgo: DAY + 3 * HOUR },
			{
				from: 'bob',
				text: 'Eleven hours and twenty minutes. `0.42 A` at the start, see https://example.com/battery',
				minutesAgo: DAY + 170
			},
			{ from: 'alice', text: 'That is an hour more than last time!', minutesAgo: DAY + 168 },
			{ from: 'bob', text: 'Lunch at half past twelve?', minutesAgo: 8 }
		]
	},
	{
		_id: 'aliceAndCarol0000',
		type: 'd',
		members: ['alice', 'carol'],
		messages: [
			{ from: 'carol', text: '', file: 'voice.mp3', minutesAgo: 5 * HOUR },
			{ from: 'carol', text: 'The contract is signed.', minutesAgo: 4 * HOUR }
		]
	},
	{
		_id: 'bobAndEmil0000000',
		type: 'd',
		members: ['bob', 'emil'],
		unread: { bob: 1 },
		messages: [{ from: 'emil', text: "There's a parcel for you at my desk.", minutesAgo: 90 }]
	},
	{
		_id: 'lunchGroup0000000',
		type: 'd',
		members: ['alice', 'bob', 'farah'],
		messages: [
			{ from: 'farah', text: 'Soup or noodles?', minutesAgo: 26 * HOUR },
			{ from: 'bob', text: 'Noodles', minutesAgo: 26 * HOUR - 1 }
		]
	}
];
