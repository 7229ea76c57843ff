/*
 * Shows what an app can put into a modal: texts, pictures, inputs, lists and buttons, and forms
 * that show errors or grow. Most stories hand plain block objects straight to `UiKitModal`. Those
 * that need a surface around them go through `UiKitComponent` inside a `KitContext`, which
 * supplies errors by action id or the values typed so far. The shared block objects are never
 * changed in place; a story that needs a variant spreads them into a new object.
 */
import { useState } from 'react';
import { Button } from 'react-native';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import { MessageProvider } from '@/containers/message/MessageProvider';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import { addressOfFile, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import type { StoryGroup } from '@/stories/storyFile';
import { UiKitComponent, UiKitModal } from '.';
import { defaultContext, entryId, type KitAct, KitContext, type KitContextValue, type KitEntry } from './KitContext';
import { markdown, plain, withEmoji } from './storyTexts';

const user = { id: 'u1', username: 'user', token: 't' };

/**
 * The message providers supply a user, a workspace address and an item, though no real message is
 * around the blocks.
 */
export default {
	title: 'UIKit/UiKitModal',
	decorators: [
		Story => (
			<ActionSheetProvider>
				<MessageRoomProvider user={user} baseUrl={DEMO_WORKSPACE}>
					<MessageProvider item={{ id: '' }}>
						<Story />
					</MessageProvider>
				</MessageRoomProvider>
			</ActionSheetProvider>
		)
	]
} satisfies StoryGroup;

const PICTURE = addressOfFile('wheel.gif');
const FILLER = 'lorem ipsum dolor sit amet consec';

const divider = { type: 'divider' };
/**
 * The accessory is the element beside the text, such as a picture, a button or a menu; it is
 * undefined where none is given.
 */
const section = (text: string, accessory?: object) => ({ type: 'section', text: markdown(text), accessory });
const context = (...elements: object[]) => ({ type: 'context', elements });

export const ModalSectionSelects = () =>
	UiKitModal([
		section('*Sorvel is free, unlimited and open source* 🚀\nIf you have any doubt ask to @sorvelbot'),
		divider,
		{
			type: 'section',
			fields: [markdown(`*Text 1*\nDescription, ${FILLER}`), markdown(`*Text 2*\nDescription, ${FILLER}`)]
		},
		{
			type: 'section',
			fields: [markdown(`*Text 3*\nDescription, ${FILLER}`), markdown(`*Text 4*\nDescription, ${FILLER}`)]
		}
	]);
ModalSectionSelects.storyName = 'Modal - Section and Selects';

export const ModalSectionAccessories = () =>
	UiKitModal([
		section('*Petra Lindt*,\nPlease review your details for your *travel expense*.\nExpense no. *DA921*.', {
			type: 'image',
			imageUrl: PICTURE
		}),
		divider,
		section('*Date:*\n11/02/2020'),
		section('*Category:*\nTravel'),
		section('*Cost:*\n$150.00 USD'),
		section('*Notes:*\nWebSummit Conference')
	]);
ModalSectionAccessories.storyName = 'Modal - Section and Accessories';

/**
 * Has no action id. Stories that have to tell fields apart add one.
 */
const textInput = { type: 'plain_text_input' };
const datePicker = { type: 'datepicker', initialDate: '1990-04-28', placeholder: withEmoji('Select a date') };

/**
 * The first input has null for all its texts, as opposed to leaving the keys out, so the form must
 * cope with a field that has neither label nor hint.
 */
export const ModalFormInput = () =>
	UiKitModal([
		{ type: 'input', element: textInput, hint: null, label: null, description: null, placeholder: null },
		{
			type: 'input',
			element: textInput,
			label: withEmoji('Outgoing Title'),
			hint: withEmoji('Pick something unique!')
		},
		{ type: 'input', element: datePicker, label: withEmoji('Set a date') }
	]);
ModalFormInput.storyName = 'Modal - Form Input';

/**
 * The values are numbers, so an initial choice has to be given as numbers too.
 */
const shareWith = {
	type: 'multi_static_select',
	options: [
		{ text: plain('John'), value: 1 },
		{ text: plain('Dog'), value: 2 }
	]
};

/**
 * The same list twice: first without an initial value, then with `[1]`, which picks the first
 * option by its value and not by its position.
 */
export const ModalMultiSelect = () =>
	UiKitModal([
		{
			type: 'input',
			element: shareWith,
			label: withEmoji('Share with...'),
			hint: withEmoji('Initial Value Undefined')
		},
		{
			type: 'input',
			element: { ...shareWith, initialValue: [1] },
			label: withEmoji('Share with...'),
			hint: withEmoji('Initial Value as John')
		}
	]);
ModalMultiSelect.storyName = 'Modal - Multi Select Input';

/**
 * `multiline` is set on the element, while the placeholder, label, hint and description belong to
 * the input block around it.
 */
export const ModalFormTextArea = () =>
	UiKitModal([
		context(markdown('Task: ZOL-994')),
		section('Update Spec final assets', { type: 'button', text: plain('Change') }),
		divider,
		{
			type: 'input',
			element: { ...textInput, multiline: true },
			placeholder: withEmoji('Write Something'),
			label: withEmoji('Notes'),
			hint: withEmoji('Please take the time to compose something short'),
			description: withEmoji('Describe your update')
		}
	]);
ModalFormTextArea.storyName = 'Modal - Form TextArea';

/**
 * The same picture is used as a block of its own with a title and as a small element in a context
 * line, so both sizes can be compared.
 */
export const ModalImages = () =>
	UiKitModal([
		{ type: 'image', title: withEmoji('Example Image'), imageUrl: PICTURE, alt_text: 'Example Image' },
		section('How could be the life in Mars?'),
		context({ type: 'image', imageUrl: PICTURE }, markdown('November 25, 2019')),
		section(
			'*Next stop, Mars!*\nLorem ipsum dolor sit amet, consectetur adipiscing elit, sed do eiusmod tempor incididunt ut labore et dolore magna aliqua. Ut enim ad minim veniam, quis nostrud exercitation ullamco laboris nisi ut aliquip ex ea commodo consequat. Duis aute irure in reprehenderit dolores.'
		)
	]);
ModalImages.storyName = 'Modal - Images';

/**
 * A section without text, which consists of its select list alone. The argument is the label of
 * the first option; the second is the same in each list.
 */
const detail = (first: string) => ({
	type: 'section',
	accessory: {
		type: 'static_select',
		options: [
			{ value: 1, text: plain(first) },
			{ value: 2, text: plain('second button') }
		]
	}
});

export const ModalActions = () =>
	UiKitModal([
		{ type: 'input', element: textInput, label: withEmoji('Title') },
		section('Details'),
		detail('TypeL Task'),
		detail('Project: Space (winter)'),
		detail('Priority (optional)'),
		detail('Assinee (optional)'),
		{
			type: 'input',
			element: { ...textInput, multiline: true },
			placeholder: withEmoji('Write Something'),
			label: withEmoji('Description')
		}
	]);
ModalActions.storyName = 'Modal - Actions';

/**
 * Three buttons are called hidden because they come after the first five. A change of order or
 * number has to be carried over to these names and to the texts in the story below.
 */
const buttons = [
	{ text: 'Primary Action', style: 'primary' },
	{ text: 'Secondary' },
	{ text: 'Danger Action', style: 'danger' },
	{ text: 'Button 4' },
	{ text: 'Button 5' },
	{ text: 'Button 6 - Hidden' },
	{ text: 'Button 7 - Hidden' },
	{ text: 'Button 8 - Hidden' }
];

/**
 * Ids count from 1 where the index counts from 0: the first button gets "action_1" with the value
 * "action1", the eighth "action_8" with "action8". Unique action ids let the buttons be told apart
 * within their one block.
 */
export const ModalActionsWithShowMore = () =>
	UiKitModal([
		section(
			'*Actions with Show More* 🎯\n\nThis modal demonstrates the "Show more" functionality. The actions block has 8 buttons, but only the first 5 are visible initially. Click "Show more" to reveal all buttons.'
		),
		divider,
		{
			type: 'actions',
			blockId: 'actions-show-more',
			elements: buttons.map(({ text, style }, index) => ({
				type: 'button',
				text: { ...plain(text), emoji: false },
				style,
				actionId: `action_${index + 1}`,
				value: `action${index + 1}`
			}))
		},
		section('This actions block has *8 buttons* but only shows *5* initially. Click "Show more" to see all buttons!')
	]);
ModalActionsWithShowMore.storyName = 'Modal - Actions with Show More';

/**
 * The block id is put on the menu and not on the section, and differs from task to task, since the
 * options have the same values everywhere.
 */
const task = (text: string, blockId: string) =>
	section(text, {
		blockId,
		type: 'overflow',
		options: [
			{ text: withEmoji('Details'), value: 'value-0' },
			{ text: withEmoji('Remove'), value: 'value-1' }
		]
	});

export const ModalContextsDividers = () =>
	UiKitModal([
		context(markdown('Due today')),
		divider,
		task('Finish interface componests (3 hours)', 'overflow-1'),
		task('English Class (1 hour)', 'overflow-2'),
		task('Send an email to John (15min)', 'overflow-3')
	]);
ModalContextsDividers.storyName = 'Modal - Contexts and Dividers';

/**
 * Errors are looked up by action id, so "input-test" must match the id that `FieldWithError` gives
 * its element. The rest comes from the default context, whose callbacks do nothing.
 */
const withError: KitContextValue = { ...defaultContext, errors: { 'input-test': 'error test' } };

/**
 * The action id is written after the spread, so it wins over one that the element may bring along.
 * The element passed in stays as it was.
 */
const FieldWithError = ({ element }: { element: object }) => (
	<KitContext value={withError}>
		<UiKitComponent
			render={UiKitModal}
			blocks={[{ type: 'input', element: { ...element, actionId: 'input-test' }, label: withEmoji('Label') }]}
		/>
	</KitContext>
);

export const ModalInputWithError = () => <FieldWithError element={textInput} />;
ModalInputWithError.storyName = 'Modal - Input with error';

/**
 * The same error under a taller field, to see that the message still stands below it.
 */
export const ModalMultilneWithError = () => <FieldWithError element={{ ...textInput, multiline: true }} />;
ModalMultilneWithError.storyName = 'Modal - Multilne with error';

export const ModalDatePickerWithError = () => <FieldWithError element={datePicker} />;
ModalDatePickerWithError.storyName = 'Modal - DatePicker with error';

/**
 * The number makes the action id, and the label too unless one is given: `field(3)` has the id
 * "input-3" and the label "Field 3". Two fields with one number would share a single kept value.
 */
const field = (number: number, label = `Field ${number}`) => ({
	type: 'input',
	element: { ...textInput, actionId: `input-${number}` },
	label: withEmoji(label),
	placeholder: withEmoji('Type here…')
});

/** As an app does that asks for more the further one gets: the form is built anew and keeps what was typed. */
export function ModalInputWithAddField() {
	// Kept out here, above the keyed provider, because state inside the form is lost whenever the
	// form is built anew.
	const [values, setValues] = useState<Record<string, KitEntry>>({});
	const [blocks, setBlocks] = useState([field(1, 'First field'), field(2, 'Second field')]);

	// Builds on the latest state and not on the rendered one, so two changes before the next
	// render are both kept. An act with the action id "input-1" and no block id is stored under
	// `["default","input-1"]`; typing again replaces that entry.
	const keep = (act: KitAct) => setValues(kept => ({ ...kept, [entryId(act)]: act }));

	// The key is the number of blocks. Adding a third field turns it from 2 to 3, which unmounts
	// the old form and mounts a new one that can get its texts back only from `values`. The button
	// stands outside the provider and isn't mounted anew.
	return (
		<>
			<KitContext key={blocks.length} value={{ ...defaultContext, state: keep, values }}>
				<UiKitComponent render={UiKitModal} blocks={blocks} />
			</KitContext>
			<Button title='Add field' onPress={() => setBlocks([...blocks, field(blocks.length + 1)])} />
		</>
	);
}
ModalInputWithAddField.storyName = 'Modal - Input with add field';
