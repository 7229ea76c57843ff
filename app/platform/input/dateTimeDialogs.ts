/** The system's dialogs for a day and for a time of day. Null when the user gives up. */
import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import type { DateTimeQuestion } from './dateTimeTypes';

/** The chosen day, at the time of day that was given. */
export const chooseDate = (question: DateTimeQuestion): Promise<Date | null> => ask('date', question);

/** The given day, at the chosen time of day. */
export const chooseTime = (question: DateTimeQuestion): Promise<Date | null> => ask('time', question);

const ask = (mode: 'date' | 'time', { value, earliestDay }: DateTimeQuestion) =>
	new Promise<Date | null>((resolve, reject) => {
		DateTimePickerAndroid.open({
			mode,
			value,
			minimumDate: earliestDay,
			onValueChange: (_, chosen) => resolve(chosen),
			onDismiss: () => resolve(null),
			onError: reject
		});
	});
