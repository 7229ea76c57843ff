/*
 * Shows a search field above a list of options and reports each choice through `onChoose`. What is
 * typed goes to `useSearch`, which filters the given options or asks `onSearch`, and returns the
 * rows to show. The choice is kept apart from the search, so an option that the current text hides
 * stays chosen.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { useActionSheet } from '@/containers/ActionSheet';
import Avatar from '@/containers/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import { ListSeparator } from '@/containers/List/ListSeparator';
import { NothingFound } from '@/containers/NothingFound';
import { FormTextInput } from '@/containers/TextInput/FormTextInput';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { idOfOption, type SelectOption } from './option';

interface MultiSelectContentProps<Value> {
	options: readonly SelectOption<Value>[];
	/** At the opening. The sheet doesn't hear of later changes. */
	chosen: readonly SelectOption<Value>[];
	multiselect: boolean;
	/**
	 * Gets the whole choice each time, not just the option pressed.
	 */
	onChoose: (chosen: readonly SelectOption<Value>[]) => void;
	onSearch?: (text: string) => Promise<readonly SelectOption<Value>[] | undefined>;
}

/** The sheet in which the options are searched and chosen. */
export function MultiSelectContent<Value>({ multiselect, onChoose, ...given }: MultiSelectContentProps<Value>) {
	const { hideActionSheet } = useActionSheet();
	// The sheet's own copy, which keeps the checkmarks up to date while it is open, as the
	// `chosen` it was given stays the same.
	const [chosen, setChosen] = useState(given.chosen);
	const { text, shown, search } = useSearch(given.options, given.onSearch);
	// Compared by value, not by object: a search may bring new objects for options chosen before.
	// Options that share a value are therefore ticked and taken out together.
	const isChosen = ({ value }: SelectOption<Value>) => chosen.some(one => one.value === value);

	function pick(option: SelectOption<Value>): void {
		// The sheet's own state is left alone here; closing the sheet is up to `onChoose`.
		if (!multiselect) {
			onChoose([option]);
			return;
		}
		// A new option goes to the end, which keeps the order of choosing: Kitchen, then General
		// gives [Kitchen, General], and pressing Kitchen again leaves [General].
		const next = isChosen(option) ? chosen.filter(({ value }) => value !== option.value) : [...chosen, option];
		setChosen(next);
		onChoose(next);
	}

	return (
		<View style={styles.content}>
			<FormTextInput
				value={text}
				onChangeText={search}
				onClearInput={() => search('')}
				onSubmitEditing={() => hideActionSheet()}
				accessibilityLabel={i18n.t('Search')}
				placeholder={i18n.t('Search')}
				iconRight='search'
				returnKeyType='search'
				autoComplete='off'
				containerStyle={styles.search}
				testID='multi-select-search'
			/>
			<FlatList
				data={shown}
				extraData={chosen}
				keyExtractor={(option, index) => `${index} ${idOfOption(option)}`}
				renderItem={({ item }) => <Item option={item} isChosen={isChosen(item)} onPress={() => pick(item)} />}
				ItemSeparatorComponent={ListSeparator}
				ListEmptyComponent={<NothingFound isAsked={!!given.onSearch} />}
				keyboardShouldPersistTaps='always'
				nestedScrollEnabled
				style={styles.list}
			/>
		</View>
	);
}

/** Only the answer to the latest text is shown. After a failure the list stays as it was. */
function useSearch<Value>(
	options: readonly SelectOption<Value>[],
	onSearch: MultiSelectContentProps<Value>['onSearch']
) {
	const [text, setText] = useState('');
	const [shown, setShown] = useState(options);
	// A ref, because an answer that arrives late has to be compared with the text of that moment,
	// not with the one its render knew.
	const latest = useRef('');
	// An answer of `undefined` empties the list, whereas a rejected search is only logged and
	// leaves `shown` untouched. Without `onSearch` this does nothing.
	const find = (sought: string) =>
		onSearch?.(sought)
			.then(found => sought === latest.current && setShown(found ?? []))
			.catch(log);
	const ask = useDebounce(find, textInputDebounceTime);
	const isConnected = useAppSelector(({ meteor }) => meteor.connected);
	// Runs on mounting and whenever the connection changes. It asks if something has been typed,
	// or if there were no options to begin with; otherwise the given options stay as they are. As
	// an effect event it sees the current `onSearch` and `options` without making the effect run
	// again for them.
	const begin = useEffectEvent(() => void (latest.current || !options.length ? find(latest.current) : undefined));
	// biome-ignore lint/correctness/useExhaustiveDependencies: without a connection much isn't found.
	useEffect(() => begin(), [isConnected]);

	function search(typed: string): void {
		// Set before the debounce, so that an answer still under way for the previous text is
		// already out of date.
		latest.current = typed;
		setText(typed);
		// The local search needs no delay. It filters the full `options`, not `shown`, so deleting
		// a letter brings rows back, and an empty text matches all.
		if (onSearch) ask(typed);
		else setShown(options.filter(option => option.text.toLowerCase().includes(typed.toLowerCase())));
	}
	return { text, shown, search };
}

interface ItemProps<Value> {
	option: SelectOption<Value>;
	isChosen: boolean;
	onPress: () => void;
}

/**
 * The label carries the word for the chosen state as well, beside `aria-checked`.
 */
function Item<Value>({ option, isChosen, onPress }: ItemProps<Value>) {
	const { colors } = useTheme();
	const { text, imageUrl } = option;
	return (
		<Touch
			onPress={onPress}
			accessibilityRole='checkbox'
			accessibilityLabel={joinTexts('sentences', text, isChosen && i18n.t('Selected'))}
			aria-checked={isChosen}
			testID={`multi-select-item-${idOfOption(option)}`}
			style={styles.item}
		>
			{!!imageUrl && <Avatar avatar={imageUrl} isStatic size={24} accessible={false} />}
			<Text numberOfLines={1} style={[styles.itemText, { color: colors.fontTitlesLabels }]}>
				{text}
			</Text>
			<CustomIcon
				name={isChosen ? 'checkbox-checked' : 'checkbox-unchecked'}
				size={22}
				color={isChosen ? colors.badgeBackgroundLevel2 : colors.fontAnnotation}
			/>
		</Touch>
	);
}

/**
 * Rows are 48 high, so 226 shows four of them and part of a fifth.
 */
const styles = StyleSheet.create({
	content: { paddingBottom: 16 },
	search: { marginHorizontal: 16, marginBottom: 8 },
	// Some four rows: the sheet has to leave room for the keyboard.
	list: { height: 226 },
	item: { flexDirection: 'row', alignItems: 'center', gap: 12, height: 48, paddingHorizontal: 16 },
	itemText: { ...sharedStyles.textRegular, fontSize: 16, flex: 1 }
});
