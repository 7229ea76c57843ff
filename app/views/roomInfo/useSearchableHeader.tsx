import { type ReactNode, useLayoutEffect, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { whileSearching } from '@/containers/SearchHeader';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { dismissKeyboard } from '@/platform/input/keyboard';

interface SearchableHeader {
	readonly title: string;
	/** Drawn in place of the title. Keep it the same function while it draws the same, as all that follow. */
	readonly headerTitle?: () => ReactNode;
	/** What stands before the button that opens the search. */
	readonly buttons?: () => ReactNode;
	readonly buttonTestID?: string;
	/** What stands before the title. Null is the way back also where a sheet's screens have a button that closes it. */
	readonly left?: (() => ReactNode) | null;
	readonly fieldTestID: string;
	readonly onToggle?: (isSearching: boolean) => void;
}

/** The header of a list whose title makes room for a search field. Gives the text that is sought. */
export function useSearchableHeader(header: SearchableHeader) {
	const { title, headerTitle, buttons, buttonTestID, left, fieldTestID, onToggle } = header;
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const [isSearching, setIsSearching] = useState(false);
	const [searchText, setSearchText] = useState('');
	const search = useDebounce(setSearchText, textInputDebounceTime);
	const { start, cancel } = useStableHandlers({
		start() {
			onToggle?.(true);
			setIsSearching(true);
		},
		cancel() {
			onToggle?.(false);
			search.stop();
			dismissKeyboard();
			setIsSearching(false);
			setSearchText('');
		}
	});

	useLayoutEffect(() => {
		if (isSearching) {
			navigation.setOptions(whileSearching({ onSearchChangeText: search, onEscape: cancel, testID: fieldTestID }));
			return;
		}
		navigation.setOptions({
			title,
			headerLeft: left ?? (isMasterDetail && left !== null ? () => <HeaderButton.CloseModal /> : undefined),
			headerTitle,
			headerRight: () => (
				<HeaderButton.Container>
					{buttons?.()}
					<HeaderButton.Item
						iconName='search'
						accessibilityLabel={i18n.t('Search')}
						onPress={start}
						testID={buttonTestID}
					/>
				</HeaderButton.Container>
			)
		});
	}, [
		navigation,
		isMasterDetail,
		isSearching,
		title,
		headerTitle,
		buttons,
		buttonTestID,
		left,
		fieldTestID,
		search,
		start,
		cancel
	]);

	return { isSearching, searchText, cancel };
}
