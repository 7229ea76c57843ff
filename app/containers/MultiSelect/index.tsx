import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useRenewedState } from '@/lib/react/useRenewedState';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { Chips } from './Chips';
import { MultiSelectContent } from './MultiSelectContent';
import type { SelectOption } from './option';

export type { SelectOption } from './option';

interface CommonProps<Value> {
	options: readonly SelectOption<Value>[];
	/** What is chosen at the beginning. From then on the field keeps the choice itself. */
	value?: readonly SelectOption<Value>[];
	/** When this changes, the field begins anew with `value`. */
	attempt?: string;
	placeholder?: string;
	/** Finds options by what the user types. Without it the given ones are searched. */
	onSearch?: (text: string) => Promise<readonly SelectOption<Value>[] | undefined>;
	/** The list of options has been closed, by whatever way. */
	onClose?: () => void;
	loading?: boolean;
	disabled?: boolean;
	accessibilityLabel?: string;
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

interface SingleChoice<Value> extends CommonProps<Value> {
	multiselect?: false;
	onChange: (value: Value) => void;
}

interface MultipleChoice<Value> extends CommonProps<Value> {
	multiselect: true;
	/** Gets all that is chosen now, in the order in which it was chosen. */
	onChange: (values: readonly Value[]) => void;
}

type MultiSelectProps<Value> = SingleChoice<Value> | MultipleChoice<Value>;

/** What is chosen, and the sheet in which that is done. */
export function useOptionSheet<Value>(props: MultiSelectProps<Value>) {
	const { options, value = [], attempt, onSearch, onClose, multiselect = false } = props;
	const { placeholder, accessibilityLabel } = props;
	const { showActionSheet, hideActionSheet } = useActionSheet();
	const [chosen, setChosen] = useRenewedState(value, attempt);

	function choose(next: readonly SelectOption<Value>[]): void {
		setChosen(next);
		if (props.multiselect) props.onChange(next.map(option => option.value));
		else if (next[0]) {
			props.onChange(next[0].value);
			hideActionSheet();
		}
	}

	const open = () =>
		showActionSheet({
			name: accessibilityLabel || placeholder || i18n.t('Select_an_option'),
			children: (
				<MultiSelectContent
					options={options}
					chosen={chosen}
					multiselect={multiselect}
					onChoose={choose}
					onSearch={onSearch}
				/>
			),
			onClose
		});
	return { chosen, choose, open };
}

/** A field for one or several of many options, which open in a sheet with a search. */
export function MultiSelect<Value>(props: MultiSelectProps<Value>) {
	const { placeholder = i18n.t('Search'), multiselect = false, loading = false, disabled = false } = props;
	const { accessibilityLabel, style, testID } = props;
	const { colors } = useTheme();
	const { chosen, choose, open } = useOptionSheet(props);

	// An option without a value takes the choice back.
	const isChosen = chosen.some(({ value }) => value !== null);
	const shownText = joinTexts('list', ...chosen.map(({ text }) => text)) || placeholder;
	const label = joinTexts('details', accessibilityLabel, shownText);
	return (
		<View style={[styles.field, { borderColor: colors.strokeMedium, backgroundColor: colors.surfaceLight }, style]}>
			<Touch
				onPress={open}
				disabled={disabled}
				accessibilityLabel={label}
				accessibilityRole='button'
				testID={testID}
				rectButtonStyle={StyleSheet.absoluteFill}
			/>
			<View style={styles.content}>
				{multiselect && chosen.length > 0 ? (
					<Chips
						items={chosen}
						onSelect={disabled ? undefined : option => choose(chosen.filter(one => one.value !== option.value))}
					/>
				) : (
					<Text
						numberOfLines={1}
						aria-hidden
						style={[styles.text, { color: isChosen ? colors.fontTitlesLabels : colors.fontSecondaryInfo }]}
					>
						{shownText}
					</Text>
				)}
			</View>
			{loading ? <VQActivityIndicator style={styles.spinner} /> : <CustomIcon name='chevron-down' size={22} />}
		</View>
	);
}

const styles = StyleSheet.create({
	field: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 8,
		minHeight: 48,
		paddingHorizontal: 12,
		borderWidth: 1,
		borderRadius: 4,
		overflow: 'hidden'
	},
	// A press beside the chips reaches the button below them.
	content: { flex: 1, pointerEvents: 'box-none' },
	text: { ...sharedStyles.textRegular, fontSize: 16, pointerEvents: 'none' },
	spinner: { padding: 0 }
});
