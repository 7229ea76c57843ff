import { type ReactNode, useLayoutEffect, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { SearchHeader } from '@/containers/SearchHeader';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { dismissKeyboard } from '@/platform/input/keyboard';

interface SearchableHeader {
	readonly title: string;
	/** What stands before the button that opens the search. Keep it the same function while it draws the same. */
	readonly buttons?: () => ReactNode;
	readonly buttonTestID?: string;
	/** What stands before the title; by itself the way back. Keep it the same function, too. */
	readonly left?: () => ReactNode;
	readonly fieldTestID: string;
}

/** The header of a list whose title makes room for a search field. Gives the text that is sought. */
export function useSearchableHeader({ title, buttons, buttonTestID, left, fieldTestID }: SearchableHeader) {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const [isSearching, setIsSearching] = useState(false);
	const [searchText, setSearchText] = useState('');
	const search = useDebounce(setSearchText, textInputDebounceTime);
	const { start, cancel } = useStableHandlers({
		start: () => setIsSearching(true),
		cancel() {
			search.stop();
			dismissKeyboard();
			setIsSearching(false);
			setSearchText('');
		}
	});

	useLayoutEffect(() => {
		if (isSearching) {
			navigation.setOptions({
				headerLeft: () => (
					<HeaderButton.Container left>
						<HeaderButton.Item iconName='close' accessibilityLabel={i18n.t('Close')} onPress={cancel} />
					</HeaderButton.Container>
				),
				headerTitle: () => <SearchHeader onSearchChangeText={search} onEscape={cancel} testID={fieldTestID} />,
				headerRight: () => null
			});
			return;
		}
		navigation.setOptions({
			title,
			headerLeft: left ?? (isMasterDetail ? () => <HeaderButton.CloseModal /> : undefined),
			headerTitle: undefined,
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
	}, [navigation, isMasterDetail, isSearching, title, buttons, buttonTestID, left, fieldTestID, search, start, cancel]);

	return { isSearching, searchText, cancel };
}
