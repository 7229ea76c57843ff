/*
 * Runs the custom fields in the DOM inside a small form that holds their values as state and
 * prints them as JSON. The tests thus read what reached the form, not just what an input shows.
 * They follow the way from typing or choosing, through the focus order, to the submit, and try
 * settings that yield no field.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { createRef, useRef, useState } from 'react';
import { ComponentFrame } from '@/containers/ComponentFrame';
import { mockedStore } from '@/stories/mockedStore';
import { type CustomFieldInputs, CustomFields, type CustomFieldValues } from '.';

/**
 * The `output` element has the implicit role `status`, by which the tests find the printed values.
 * `sheet` is needed because a select field opens its options there.
 */
function Form({ setting, onSubmit }: { setting: string; onSubmit: () => void }) {
	const [values, setValues] = useState<CustomFieldValues>({});
	const inputs = useRef<CustomFieldInputs>(new Map());
	return (
		<ComponentFrame store={mockedStore} sheet>
			<CustomFields
				Accounts_CustomFields={setting}
				customFields={values}
				onCustomFieldChange={setValues}
				customFieldsRef={inputs}
				onSubmit={onSubmit}
			/>
			<output>{JSON.stringify(values)}</output>
		</ComponentFrame>
	);
}

const field = (name: string) => screen.getByTestId(`custom-field-${name}`);

test('each field keeps its value, and the return key leads through them', async () => {
	const onSubmit = jest.fn();
	// A `maxLength` of 4 cuts the typed "blues" to "blue". An entry of `{}` names no type and so
	// becomes a text field.
	const setting = { team: { maxLength: 4 }, role: { type: 'select', options: ['pilot', 'cook'] }, desk: {}, hut: {} };
	render(<Form setting={JSON.stringify(setting)} onSubmit={onSubmit} />);

	await userEvent.type(field('team'), 'blues');
	fireEvent.click(field('role'));
	fireEvent.click(await screen.findByText('cook'));
	// `desk` is third of four, so Enter moves the focus on to `hut`; Enter there, in the last
	// field, submits.
	await userEvent.type(field('desk'), '7{Enter}');
	expect(document.activeElement).toBe(field('hut'));
	expect(onSubmit).not.toHaveBeenCalled();
	await userEvent.keyboard('{Enter}');
	expect(onSubmit).toHaveBeenCalledTimes(1);
	expect(screen.getByRole('status').textContent).toBe('{"team":"blue","role":"cook","desk":"7"}');
});

test('a choice in the last field sends nothing', async () => {
	const onSubmit = jest.fn();
	render(<Form setting='{"role":{"type":"select","options":["cook"]}}' onSubmit={onSubmit} />);
	fireEvent.click(field('role'));
	fireEvent.click(await screen.findByText('cook'));
	// The focus move after a choice may come late, so a submit is ruled out only after a pause.
	await new Promise(resolve => setTimeout(resolve, 300));
	expect(screen.getByRole('status').textContent).toBe('{"role":"cook"}');
	expect(onSubmit).not.toHaveBeenCalled();
});

// Empty text is turned down before parsing, `{}` and `[]` have no keys, `null` and `7` are not
// objects, and the cut-off text throws in `JSON.parse`. The empty ref does no harm, since no input
// is drawn that would use it.
test.each(['', '{}', '[]', 'null', '7', '{"team":', '{"team":null}'])('%p defines no fields', setting => {
	const { container } = render(
		<CustomFields
			Accounts_CustomFields={setting}
			customFields={{}}
			onCustomFieldChange={() => {}}
			customFieldsRef={createRef() as never}
		/>
	);
	expect(container.innerHTML).toBe('');
});
