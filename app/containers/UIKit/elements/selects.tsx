/** Elements that offer a list. Whatever the app calls it, the options open in a sheet with a search. */
import { StyleSheet, View } from 'react-native';
import { MultiSelect, type SelectOption, useOptionSheet } from '@/containers/MultiSelect';
import { SwitchRow } from '@/containers/SwitchRow';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useRenewedState } from '@/lib/react/useRenewedState';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { BlockContext, BlockElementType, type PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';
import { UIKitButton } from './UIKitButton';

type OptionValue = string | number | null;
type Options = readonly SelectOption<OptionValue>[];

const labelOf = (text: Parameters<typeof textParser>[0][0]) => beginningOf(textParser([text]), LONGEST_LINE);

const optionsOf = ({ options = [] }: KitElement): Options =>
	options.map(({ text, value }) => ({ text: labelOf(text), value }));

/** What an element shows while nothing is chosen. */
const placeholderOf = ({ placeholder }: KitElement): string => labelOf(placeholder) || i18n.t('Search');

/** One of several; the placeholder takes the choice back. */
export function Select({ piece, context }: PieceProps<KitElement>) {
	const placeholder = labelOf(piece.placeholder);
	const options = optionsOf(piece);
	const isOffered = !placeholder || options.some(({ text }) => text === placeholder);
	return (
		<OneOf
			piece={piece}
			context={context}
			options={isOffered ? options : [{ text: placeholder, value: null }, ...options]}
		/>
	);
}

/** Nobody looks for a number in a longer list. */
const MOST_NUMBERS = 1000;

/** A number from the least to the greatest, which may have names. */
export function LinearScale({ piece, context }: PieceProps<KitElement>) {
	const { minValue = 0, maxValue = 10, preLabel, postLabel } = piece;
	const numbers = Array.from({ length: Math.min(Math.max(0, maxValue - minValue + 1), MOST_NUMBERS) }, (_, index) => {
		const value = minValue + index;
		const name = labelOf(value === minValue ? preLabel : value === maxValue ? postLabel : undefined);
		return { value, text: name ? `${value} (${name})` : `${value}` };
	});
	return <OneOf piece={piece} context={context} options={numbers} />;
}

interface OneOfProps extends Pick<PieceProps<KitElement>, 'piece' | 'context'> {
	options: Options;
}

function OneOf({ piece, context, options }: OneOfProps) {
	const [{ value, loading, name, attempt }, handle] = useBlockContext(piece, context);
	return (
		<MultiSelect
			options={options}
			attempt={attempt}
			// Two may have the same value.
			value={options.filter(option => option.value === value).slice(0, 1)}
			placeholder={placeholderOf(piece)}
			onChange={chosen => handle({ value: chosen })}
			loading={loading}
			accessibilityLabel={name}
			testID={`select-${piece.actionId ?? ''}`}
		/>
	);
}

/** Several. A form shows them, elsewhere there is room for their number only. */
export function MultiStaticSelect({ piece, context }: PieceProps<KitElement>) {
	const [{ value, loading, name, attempt }, handle] = useBlockContext(piece, context);
	const values = Array.isArray(value) ? value : [];
	const options = optionsOf(piece);
	const props = {
		multiselect: true,
		options,
		value: options.filter(option => values.includes(option.value)),
		attempt,
		placeholder: placeholderOf(piece),
		onChange: (chosen: readonly OptionValue[]) => handle({ value: chosen }),
		loading,
		accessibilityLabel: name,
		testID: `select-${piece.actionId ?? ''}`
	} as const;
	// Beside a section's text a number is enough.
	return context === BlockContext.FORM || piece.type !== BlockElementType.MULTI_STATIC_SELECT ? (
		<MultiSelect {...props} />
	) : (
		<CountButton {...props} />
	);
}

function CountButton(props: Parameters<typeof useOptionSheet<OptionValue>>[0]) {
	const { chosen, open } = useOptionSheet(props);
	const { placeholder, loading, testID } = props;
	const title = i18n.t('N_Selected_members', { n: chosen.length });
	return (
		<UIKitButton
			title={title}
			accessibilityLabel={joinTexts('details', placeholder, title)}
			onPress={open}
			loading={loading}
			testID={testID}
		/>
	);
}

/** More of them would make a long column, and stand in a sheet instead. */
const MOST_SWITCHES = 5;

export function ToggleSwitch(props: PieceProps<KitElement>) {
	const { piece, context } = props;
	const [{ value, loading, name, attempt }, handle] = useBlockContext(piece, context);
	const options = optionsOf(piece);
	if (options.length > MOST_SWITCHES) return <MultiStaticSelect {...props} />;
	return (
		<Switches
			options={options}
			name={name}
			attempt={attempt}
			initial={Array.isArray(value) ? value : []}
			disabled={loading}
			onChange={chosen => handle({ value: chosen })}
		/>
	);
}

interface SwitchesProps {
	options: Options;
	/** What a screen reader says before each of them. */
	name?: string;
	/** When this changes, they begin anew with `initial`. */
	attempt: string;
	/** From then on the switches keep what is chosen themselves. */
	initial: readonly unknown[];
	disabled: boolean;
	onChange: (chosen: readonly unknown[]) => void;
}

function Switches({ options, name, attempt, initial, disabled, onChange }: SwitchesProps) {
	const [chosen, setChosen] = useRenewedState(initial, attempt);

	function turn(value: OptionValue, isOn: boolean): void {
		const next = isOn ? [...chosen, value] : chosen.filter(one => one !== value);
		setChosen(next);
		onChange(next);
	}
	return (
		<View style={styles.switches}>
			{options.map(({ text, value }, index) => (
				<SwitchRow
					// biome-ignore lint/suspicious/noArrayIndexKey: two options may have the same value.
					key={index}
					inForm
					title={text}
					translateTitle={false}
					accessibilityLabel={joinTexts('details', name, text)}
					value={chosen.includes(value)}
					disabled={disabled}
					onChange={isOn => turn(value, isOn)}
				/>
			))}
		</View>
	);
}

const styles = StyleSheet.create({ switches: { width: '100%' } });
