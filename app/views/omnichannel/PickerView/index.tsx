/*
 * Shows a searchable list of options and hands the value of the pressed one to the screen that
 * opened it. What is typed reaches the state after a debounce, and with the new text comes a new
 * loading function, which the paging hook uses to ask the caller's search for options. A press
 * closes the picker first and reports the value afterwards. The list, its end and the message for
 * no results all follow the state of that paging hook.
 */
import { useCallback, useState } from 'react';
import { FlatList } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BackgroundContainer } from '@/containers/BackgroundContainer';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { endOfPages } from '@/containers/PageFooter';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SearchBox } from '@/containers/SearchBox';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { usePages } from '@/lib/react/usePages';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { useTheme } from '@/theme/ThemeContext';
import type { PickerOption } from '../params';

/**
 * The search callback gets a text and an offset but not this size, so a screen that answers in
 * pages has to cut them to the same length.
 */
export const PAGE_SIZE = 50;

/** One of many options, for the screen that asks. */
export function PickerView() {
	const { title, value: chosen, onSearch, onChangeValue } = useAppRoute<'PickerView'>().params;
	const navigation = useAppNavigation();
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const [text, setText] = useState('');
	const search = useDebounce(setText, textInputDebounceTime);
	// Its identity stands for the search: it changes with the text or the callback, so a caller
	// should keep its callback stable between renders.
	const load = useCallback(
		async (offset: number) => {
			const { data, total } = await onSearch(text, offset);
			// A missing total marks the answer as the last page, whatever its length. With a total
			// of 120, the first 50 options leave the list open for more.
			return { items: data.map(option => ({ ...option, _id: option.value })), total, isLast: total === undefined };
		},
		[onSearch, text]
	);
	const list = usePages(load, PAGE_SIZE);
	useTitle(title ?? i18n.t('Select_an_option'));

	function pick({ value }: PickerOption): void {
		// A second press may come while the screen slides out.
		if (!navigation.isFocused()) return;
		// Going back before reporting takes the focus away from this screen, which is what the
		// check above relies on to drop a second press.
		navigation.goBack();
		onChangeValue(value);
	}

	return (
		<SafeAreaContainer testID='picker-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<SearchBox onChangeText={search} testID='picker-view-search' />
			<List.Separator />
			{list.isComplete && !list.items.length ? (
				<BackgroundContainer text={i18n.t('No_results_found')} />
			) : (
				<FlatList
					data={list.items}
					keyExtractor={({ value }) => value}
					renderItem={({ item }) => <Item option={item} isChosen={item.value === chosen} onPress={pick} />}
					contentContainerStyle={{ paddingBottom: bottom }}
					keyboardShouldPersistTaps='always'
					{...endOfPages(list)}
				/>
			)}
		</SafeAreaContainer>
	);
}

interface ItemProps {
	option: PickerOption;
	isChosen: boolean;
	onPress: (option: PickerOption) => void;
}

const Item = ({ option, isChosen, onPress }: ItemProps) => (
	<>
		<List.Item
			title={option.label}
			translateTitle={false}
			right={isChosen ? () => <List.Icon name='check' /> : undefined}
			additionalAccessibilityLabel={isChosen}
			additionalAccessibilityLabelCheck
			onPress={() => onPress(option)}
			testID={`picker-view-${option.label}`}
		/>
		<List.Separator />
	</>
);
