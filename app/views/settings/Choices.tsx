import { Fragment } from 'react';
import * as List from '@/containers/List';
import type { MessageKey } from '@/i18n';

type Option<Value> = { readonly value: Value } & (
	| { readonly title: MessageKey }
	/** A name that is the same in every language. */
	| { readonly label: string }
);

export interface ChoicesProps<Value extends string> {
	options: readonly Option<Value>[];
	selected: string | undefined;
	onChoose: (value: Value) => void;
	/** Of the rows, before the value of each. */
	testID: string;
}

/** One of several: a row for each, with lines around them. */
export function Choices<Value extends string>({ options, selected, onChoose, testID }: ChoicesProps<Value>) {
	return (
		<>
			<List.Separator />
			{options.map(({ value, ...option }) => (
				<Fragment key={value}>
					<List.Radio
						{...('title' in option ? { title: option.title } : { title: option.label, translateTitle: false })}
						isSelected={value === selected}
						onPress={() => onChoose(value)}
						testID={`${testID}-${value}`}
					/>
					<List.Separator />
				</Fragment>
			))}
		</>
	);
}
