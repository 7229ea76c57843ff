/*
 * Lets the user pick rows and hands their ids to a callback from the route's parameters. The rows
 * are those of `data` until a search has found others. The selection is held apart from them, by
 * id, so it outlives a change of rows. Next in the header only calls `nextAction`; this screen
 * doesn't close itself, so where to go from here is up to that callback.
 */
import { useCallback, useState } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { Radio } from '@/containers/Radio';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SearchBox } from '@/containers/SearchBox';
import { scrollViewKeyboardProps } from '@/containers/scrollViewKeyboardProps';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { SelectListItem } from '../params';
import { useListSearch } from './useListSearch';

/** A step of another screen's act: the user picks rooms or a team, and that screen goes on with them. */
export function SelectListView() {
	const { title, infoText, data, nextAction, showAlert, isSearch, onSearch, isRadio } =
		useAppRoute<'SelectListView'>().params;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const { found, search } = useListSearch(onSearch);
	// The ids stand in the order in which they were picked, and are handed on in that order.
	const [selected, setSelected] = useState<readonly string[]>([]);
	// Made anew whenever the selection changes; without `selected` among the dependencies Next
	// would hand on older picks. The receiver gets a copy, so it can't change the state held here.
	const right = useCallback(
		() => (
			<HeaderButton.Container>
				<HeaderButton.Item
					title={i18n.t('Next')}
					onPress={() => nextAction([...selected])}
					testID='select-list-view-submit'
				/>
			</HeaderButton.Container>
		),
		[nextAction, selected]
	);
	useSheetHeader({ title: i18n.t(title), right });

	// A row with `alert` can't be picked in either mode. With `isRadio` the new id replaces the
	// old one, and pressing the picked row again keeps it. Otherwise a press toggles: from blue
	// and red, pressing red leaves blue, and pressing green adds it at the end.
	const press = ({ rid, alert }: SelectListItem) => {
		if (alert) showAlert?.();
		else if (isRadio) setSelected([rid]);
		else setSelected(picked => (picked.includes(rid) ? picked.filter(one => one !== rid) : [...picked, rid]));
	};

	// `extraData` has the rows drawn again when only the selection changes, as `data` is then
	// still the same. What was found wins over `data` even when it is an empty list, since `??`
	// passes over null and undefined alone.
	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='select-list-view'>
			<FlatList
				data={found ?? data ?? []}
				extraData={selected}
				keyExtractor={({ rid }) => rid}
				renderItem={({ item }) => (
					<>
						<List.Separator />
						<Row item={item} isPicked={selected.includes(item.rid)} isRadio={isRadio} onPress={() => press(item)} />
					</>
				)}
				ListHeaderComponent={
					isSearch ? (
						<SearchBox onChangeText={search} testID='select-list-view-search' />
					) : (
						<Text style={[styles.info, { color: colors.fontDefault }]}>{infoText ? i18n.t(infoText) : ''}</Text>
					)
				}
				contentContainerStyle={{ paddingBottom: bottom }}
				{...scrollViewKeyboardProps}
			/>
		</SafeAreaContainer>
	);
}

interface RowProps {
	item: SelectListItem;
	isPicked: boolean;
	isRadio?: boolean;
	onPress: () => void;
}

/**
 * `teamMain` chooses the pair of icons and the type one of the two: 'p' gets the private icon, and
 * anything else, a missing type too, the public one.
 */
function Row({ item, isPicked, isRadio = false, onPress }: RowProps) {
	const { colors } = useTheme();
	const { name = '', t, teamMain, alert } = item;
	const [publicIcon, privateIcon] = teamMain
		? (['teams', 'teams-private'] as const)
		: (['channel-public', 'channel-private'] as const);
	// A radio button is drawn in both states, a check mark only on a picked row.
	const mark = () => {
		if (isRadio) {
			const testID = `radio-button-${isPicked ? 'selected' : 'unselected'}-${name}`;
			return <Radio check={isPicked} size={List.ICON_SIZE} testID={testID} />;
		}
		return isPicked ? <List.Icon name='check' color={colors.fontHint} testID={`${name}-checked`} /> : null;
	};
	// The words a screen reader adds for the state, the picked one first.
	const picked = isRadio ? (['Selected', 'Unselected'] as const) : (['Checked', 'Unchecked'] as const);
	return (
		<List.Item
			title={name}
			translateTitle={false}
			left={() => <List.Icon name={t === 'p' ? privateIcon : publicIcon} color={colors.fontHint} />}
			right={mark}
			alert={alert}
			onPress={onPress}
			additionalAccessibilityLabel={i18n.t(isPicked ? picked[0] : picked[1])}
			accessibilityRole={isRadio ? 'radio' : 'checkbox'}
			checked={isPicked}
			testID={`select-list-view-item-${name}`}
		/>
	);
}

const styles = StyleSheet.create({
	info: { ...sharedStyles.textRegular, fontSize: 16, margin: 16 }
});
