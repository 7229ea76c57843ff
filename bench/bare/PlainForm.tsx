/*
 * Draws message blocks with bare elements: each block becomes a view with its text, then its
 * accessory, then its elements, which one helper turns into buttons, inputs or selects. No
 * handlers are attached, so a press or a choice sends nothing.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

interface Element {
	readonly type: string;
	readonly text?: { readonly text: string };
	readonly placeholder?: { readonly text: string };
	readonly options?: readonly { readonly text: { readonly text: string }; readonly value: string }[];
}

interface Block {
	readonly text?: { readonly text: string };
	readonly accessory?: Element;
	readonly elements?: readonly Element[];
}

/** What an app asks, with the browser's own elements. */
export const PlainForm = ({ blocks }: { blocks: readonly object[] }) =>
	(blocks as readonly Block[]).map(({ text, accessory, elements = [] }, index) => (
		// biome-ignore lint/suspicious/noArrayIndexKey: nothing changes.
		<View key={index}>
			<Text>{text?.text}</Text>
			{accessory && draw(accessory, 0)}
			{elements.map(draw)}
		</View>
	));

function draw({ type, text, placeholder, options = [] }: Element, index: number): ReactNode {
	if (type === 'button') {
		return (
			<button key={index} type='button'>
				{text?.text}
			</button>
		);
	}
	// Apart from buttons, the options alone decide: none or an empty list gives a text input, two
	// give a select with two entries.
	if (!options.length) return <input key={index} placeholder={placeholder?.text} />;
	return (
		<select key={index} aria-label={placeholder?.text}>
			{options.map(option => (
				<option key={option.value}>{option.text.text}</option>
			))}
		</select>
	);
}
