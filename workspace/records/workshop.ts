/** What the bicycle workshop, the workspace's own app, shows: a message with all that messages may hold, and its forms. */

export const WORKSHOP = 'bicycle-workshop';

const plain = (text: string) => ({ type: 'plain_text', text, emoji: true });
/**
 * For texts with marks in them, such as `*Two days to wait*` or `_Emil_`; those for `plain` have
 * none.
 */
const marked = (text: string) => ({ type: 'mrkdwn', text });
/**
 * Names an element within its block. The default block id is the one that `section` uses, so
 * elements of the message differ by `actionId` alone; inputs of a form pass a block id of their
 * own.
 */
const ids = (actionId: string, blockId = 'workshop') => ({ appId: WORKSHOP, blockId, actionId });
/**
 * The value is made from the label: 'Front lamp' becomes 'front-lamp'. Rewording a label therefore
 * changes the value that stands for it, and two labels that differ only in capitals would share
 * one.
 */
const options = (...texts: readonly string[]) =>
	texts.map(text => ({ text: plain(text), value: text.toLowerCase().replaceAll(' ', '-') }));
/**
 * By default the value repeats the action id, as 'book' does. `more` is spread last, so it can
 * replace that: the button 'add' carries a number instead.
 */
const button = (actionId: string, text: string, more: object = {}) => ({
	type: 'button',
	text: plain(text),
	value: actionId,
	...ids(actionId),
	...more
});
/**
 * Without an accessory the spread adds nothing, so the key is absent rather than `undefined`. The
 * result is a plain object, which the message extends with `fields`.
 */
const section = (text: string, accessory?: object) => ({
	type: 'section',
	appId: WORKSHOP,
	blockId: 'workshop',
	text: marked(text),
	...(accessory && { accessory })
});

/**
 * Shared by the question in the message and the field in the booking form, so both offer the same
 * values. It is built while the module loads and so has to stand below `options` and `plain`.
 */
const PARTS = options('Brakes', 'Chain', 'Front lamp', 'Rear lamp', 'Tyres');

/** Fields and buttons, without the pictures around them. */
export const workshopQuestions: readonly object[] = [
	section('Which bicycle is it?', {
		type: 'static_select',
		placeholder: plain('Choose a bicycle'),
		options: options('City bike', 'Road bike', 'Cargo bike'),
		...ids('bicycle')
	}),
	section('What is broken?', {
		type: 'multi_static_select',
		placeholder: plain('Choose the parts'),
		options: PARTS,
		...ids('parts')
	}),
	section('When do you need it?', { type: 'datepicker', placeholder: plain('Choose a day'), ...ids('day') }),
	{
		type: 'actions',
		appId: WORKSHOP,
		blockId: 'workshop',
		elements: [
			button('book', 'Book a repair', { style: 'primary' }),
			button('late', 'Book, but slowly'),
			button('twice', 'Book twice'),
			button('never', 'Wait for ever'),
			button('withdraw', 'Take this back', {
				style: 'danger',
				confirm: {
					title: plain('Take this back?'),
					text: plain('The message goes for everybody.'),
					confirm: plain('Take it back'),
					deny: plain('Leave it'),
					style: 'danger'
				}
			}),
			{ type: 'radio_button', placeholder: plain('How to pay'), options: options('Card', 'Cash'), ...ids('payment') },
			{ type: 'checkbox', placeholder: plain('Extras'), options: options('Wash', 'Oil'), ...ids('extras') },
			{ type: 'toggle_switch', options: options('Tell me when it is done'), ...ids('notice') },
			{ type: 'linear_scale', placeholder: plain('How urgent is it?'), minValue: 1, maxValue: 5, ...ids('urgency') },
			{ type: 'time_picker', placeholder: plain('Choose a time'), ...ids('time') },
			{ type: 'users_select', placeholder: plain('Who brings it?'), ...ids('person') },
			{ type: 'multi_channels_select', placeholder: plain('Where shall we tell it?'), ...ids('rooms') }
		]
	}
];

/** `site` is the workspace's own address, and `answer` what the user has done last. */
export function workshopMessage(site: string, answer = 'Nothing chosen yet'): readonly object[] {
	// Has no `type`, as each of its three uses adds it: beside the first section, as a block and
	// in the context line. The path brings its own slash, so a `site` that ends in one would give
	// two.
	const picture = { imageUrl: `${site}/pages/night-ride.jpg`, altText: 'A lamp in the dark' };
	return [
		{
			...section('*Bicycle workshop*: what shall we do for you?', { type: 'image', ...picture }),
			fields: [plain('Open from 9 to 5'), marked('Ask for _Emil_')]
		},
		section('More about us', { type: 'overflow', options: options('Prices', 'Way here'), ...ids('more') }),
		...workshopQuestions,
		{ type: 'divider' },
		{ type: 'image', ...picture },
		{
			type: 'info_card',
			rows: [
				{
					background: 'default',
					elements: [{ type: 'icon', icon: 'clock', variant: 'warning', framed: true }, marked('*Two days to wait*')]
				},
				{ background: 'secondary', elements: [plain('Less for lamps')] }
			]
		},
		{ type: 'conditional', when: { engine: ['livechat'] }, render: [section('For customers only')] },
		{ type: 'context', elements: [{ type: 'image', ...picture }, marked(answer)] }
	];
}

/**
 * Each field gets a block of its own, named after its action: 'name' sits in 'name-block', and the
 * second bicycle in 'bicycle-2-block'. Block and element must carry the same block id, and action
 * ids must differ within a form, or two fields would share a block. `element` describes the
 * control, while `more` goes on the block around it, as the hint for 'fault' does.
 */
const input = (label: string, actionId: string, element: object, more: object = {}) => ({
	type: 'input',
	appId: WORKSHOP,
	blockId: `${actionId}-block`,
	label: plain(label),
	element: { ...ids(actionId, `${actionId}-block`), ...element },
	...more
});
/**
 * Shared by several fields. `input` copies it into a new object, so what one field adds, such as
 * `multiline`, doesn't reach the others.
 */
const line = { type: 'plain_text_input' };

/**
 * The frame that the dialogs have in common. `submit` is only the label: the button's action id is
 * 'submit' in both booking steps, so the steps are told apart by `id` or by their blocks, not by
 * the button.
 */
const form = (id: string, title: string, submit: string, blocks: readonly object[]) => ({
	id,
	appId: WORKSHOP,
	type: 'modal',
	title: plain(title),
	close: button('close', 'Cancel'),
	submit: button('submit', submit),
	blocks
});

/** The first step. It grows by a field for each further bicycle. */
export const bookingForm = (id: string, further = 0) =>
	form(id, 'Book a repair', 'Next', [
		section('We call you back *within a day*.'),
		input('Your name', 'name', { ...line, placeholder: plain('As we may call you') }),
		input('What is wrong?', 'fault', { ...line, multiline: true }, { hint: plain('A noise tells a lot.') }),
		input('Day', 'date', { type: 'datepicker', initialDate: '2030-03-05' }),
		input('Time', 'hour', { type: 'time_picker', initialTime: '09:30' }),
		input('Bicycle', 'kind', {
			type: 'static_select',
			placeholder: plain('Choose a bicycle'),
			options: options('City bike', 'Road bike', 'Cargo bike')
		}),
		input('Parts', 'parts', { type: 'multi_static_select', placeholder: plain('Choose the parts'), options: PARTS }),
		input('Payment', 'payment', {
			type: 'radio_button',
			options: options('Card', 'Cash'),
			initialOption: options('Card')[0]
		}),
		input('Extras', 'extras', { type: 'checkbox', options: options('Wash', 'Oil') }),
		input('Who brings it?', 'person', { type: 'users_select' }),
		input('Where shall we tell it?', 'rooms', { type: 'multi_conversations_select' }),
		input('Notice', 'notice', { type: 'toggle_switch', options: options('Tell me when it is done') }),
		input('How urgent is it?', 'urgency', {
			type: 'linear_scale',
			minValue: 1,
			maxValue: 5,
			preLabel: plain('whenever'),
			postLabel: plain('at once')
		}),
		...Array.from({ length: further }, (_, index) => input(`Bicycle ${index + 2}`, `bicycle-${index + 2}`, line)),
		{
			type: 'actions',
			appId: WORKSHOP,
			blockId: 'form',
			elements: [button('add', 'Add a bicycle', { value: `${further + 1}` }), button('prices', 'Show the prices')]
		}
	]);

/** The second one. */
export const contactForm = (id: string) =>
	form(id, 'How to reach you', 'Book', [
		input('Telephone', 'telephone', line),
		input('Language', 'language', { ...line, initialValue: 'English' })
	]);

/**
 * Only for reading, so it has no button to send it. `form` always makes one, here from an empty
 * label, and the `undefined` after the spread takes it out again; put before the spread, it would
 * be overwritten. The key itself stays on the object, but JSON leaves it out.
 */
export const priceList = (id: string) => ({
	...form(id, 'Prices', '', [section('A new chain: *25*\nA lamp: *40*'), input('Voucher', 'voucher', line)]),
	submit: undefined
});
