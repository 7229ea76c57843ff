import { useActionSheet } from '@/containers/ActionSheet';
import * as List from '@/containers/List';
import { Choices, type ChoicesProps } from './Choices';

type SheetChoiceProps<Value extends string> = List.ItemTexts & {
	/** What the row shows of the choice. */
	shown: string | undefined;
	testID: string;
	choices: ChoicesProps<Value>;
};

/** A row that opens a sheet in which one of several is chosen. */
export function SheetChoice<Value extends string>({ shown, choices, ...row }: SheetChoiceProps<Value>) {
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const choose = (value: Value) => {
		hideActionSheet();
		choices.onChoose(value);
	};
	return (
		<List.Value
			{...row}
			value={shown}
			onPress={() => showActionSheet({ children: <Choices {...choices} onChoose={choose} /> })}
		/>
	);
}
