/*
 * Lets the user choose when a status ends, in a sheet opened from a row. A fixed span is handed on
 * at once, while a custom moment first passes through a date and a time dialog. The choice goes to
 * the caller through onChange and is not kept here; the sheet only remembers which row is
 * highlighted.
 */
import { Fragment, useState } from 'react';
import { useActionSheet } from '@/containers/ActionSheet';
import { useIsOpen } from '@/containers/ActionSheet/useIsOpen';
import * as List from '@/containers/List';
import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { chooseDate, chooseTime } from '@/platform/input/dateTimeDialogs';
import { CLEAR_AFTER_OPTIONS, type ClearAfter, isPast, textOf } from './clearAfter';

interface ClearAfterPickerProps extends ClearAfter {
	onChange: (choice: ClearAfter) => void;
}

export function ClearAfterPicker({ value, customDate, onChange }: ClearAfterPickerProps) {
	const { showActionSheet } = useActionSheet();
	return (
		<List.Value
			title='Status_clear_after'
			value={textOf({ value, customDate })}
			onPress={() =>
				showActionSheet({
					name: i18n.t('Status_clear_after'),
					children: <ClearAfterSheetContent initialValue={value} initialDate={customDate} onConfirm={onChange} />
				})
			}
			testID='status-view-clear-after'
		/>
	);
}

interface SheetContentProps {
	initialValue: ClearAfter['value'];
	initialDate?: Date;
	onConfirm: (choice: ClearAfter) => void;
}

function ClearAfterSheetContent({ initialValue, initialDate, onConfirm }: SheetContentProps) {
	const { hideActionSheet } = useActionSheet();
	const isOpen = useIsOpen();
	const [highlighted, setHighlighted] = useState(initialValue);

	async function press(value: ClearAfter['value']): Promise<void> {
		// Highlighted before the dialogs open, so the row answers the press at once. Giving up
		// puts the earlier choice back and leaves the sheet open for another try.
		setHighlighted(value);
		const choice = value === 'custom' ? await askForMoment(initialDate) : { value };
		if (!choice) {
			setHighlighted(initialValue);
			return;
		}
		onConfirm(choice);
		// The dialogs take time, and the sheet may have been closed meanwhile. The choice counts
		// even then; only the closing is skipped.
		if (isOpen()) hideActionSheet();
	}

	return (
		<>
			<List.Separator />
			{CLEAR_AFTER_OPTIONS.map(({ value, label }) => (
				<Fragment key={value}>
					<List.Radio
						title={label}
						isSelected={value === highlighted}
						onPress={() => void press(value).catch(log)}
						testID={`status-clear-after-${value || 'never'}`}
					/>
					<List.Separator />
				</Fragment>
			))}
		</>
	);
}

/** Null when the user gives up, or chooses a moment that has passed, as the dialogs let them do for today. */
async function askForMoment(initialDate: Date | undefined): Promise<ClearAfter | null> {
	const texts = { title: i18n.t('Status_choose_date_and_time'), choose: i18n.t('Choose'), cancel: i18n.t('Cancel') };
	// Opens on the moment chosen before, or else on today, and offers no day before today.
	const day = await chooseDate({ value: initialDate ?? new Date(), earliestDay: new Date(), texts });
	// The chosen day is the time dialog's starting value, so its answer stands for day and time
	// together. Giving up the date skips the time.
	const customDate = day && (await chooseTime({ value: day, texts }));
	if (!customDate) return null;
	const choice = { value: 'custom', customDate } as const;
	// A moment equal to now already counts as past. If it is 14:00 and the user picks today at
	// 13:59, the alert appears and the choice is dropped.
	if (!isPast(choice)) return choice;
	showErrorAlert(i18n.t('Status_moment_is_past'));
	return null;
}
