/*
 * Asks for a day or a time in a dialog that holds a form with one browser field. The text being
 * edited stays in the form's state until submitting hands it to the dialog as the answer;
 * cancelling answers with undefined.
 */
import { useState } from 'react';
import { alertStyle } from '../window/alertStyle.web';
import { askInDialog } from '../window/dialog.web';
import { readingSide } from '../window/readingSide';
import type { DateTimeQuestion } from './dateTimeTypes';

interface FieldProps {
	type: 'date' | 'time';
	/** As the page's field writes it. */
	value: string;
	/**
	 * The earliest day, written like "2024-03-05"; undefined sets no limit.
	 */
	min?: string;
	texts: DateTimeQuestion['texts'];
}

/** The field's text; undefined when the user gives up. */
export const askInDateTimeField = (field: FieldProps) =>
	askInDialog<string>({
		className: 'system-alert',
		label: field.texts.title,
		draw: answer => <Question {...field} onDone={answer} />
	});

/**
 * `value` only fills the field at first; later edits live in `chosen`.
 */
function Question({ type, value, min, texts, onDone }: FieldProps & { onDone: (value?: string) => void }) {
	const [chosen, setChosen] = useState(value);
	return (
		<form
			onSubmit={event => {
				// Otherwise the browser would send the form and load the page anew. A submit gets
				// here only once the browser finds the field filled and within `min` and `max`.
				event.preventDefault();
				onDone(chosen);
			}}
		>
			<style>{alertStyle + fieldStyle}</style>
			<div className='system-alert-text' style={{ textAlign: readingSide }}>
				<h2 dir='auto'>{texts.title}</h2>
				<input
					type={type}
					aria-label={texts.title}
					required
					min={min}
					max={type === 'date' ? LAST_DAY : undefined}
					value={chosen}
					onChange={event => setChosen(event.currentTarget.value)}
				/>
			</div>
			<div className='system-alert-buttons'>
				<button type='button' className='system-alert-cancel' onClick={() => onDone(undefined)}>
					{texts.cancel}
				</button>
				<button type='submit'>{texts.choose}</button>
			</div>
		</form>
	);
}

/** Without it browsers take years of six digits, which no date here understands. */
const LAST_DAY = '9999-12-31';

/**
 * These rules depend on the class name that the dialog is given above. The border is mixed from
 * the text colour, so it follows whatever colour the alert has.
 */
const fieldStyle = `
.system-alert input {
	box-sizing: border-box;
	width: 100%;
	min-height: 48px;
	margin: 8px 0;
	padding: 8px 12px;
	border: 1px solid color-mix(in srgb, currentColor 40%, transparent);
	border-radius: 4px;
	background: transparent;
	color: inherit;
	font: inherit;
}
.system-alert input:focus-visible { outline: 2px solid var(--alert-button, currentColor); outline-offset: -1px; }
`;
