import { useRoute } from '@react-navigation/native';
import { memo, useEffect, useLayoutEffect } from 'react';
import { Header } from '@/containers/Header';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { onBackPress } from '@/platform/input/backButton';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { useDueWarning } from '@/views/start/SupportedVersions/useDueWarning';
import { useHeaderOptions } from './header';
import { RoomsListView } from './RoomsListView';
import { RoomsSearchProvider, useRoomsSearch } from './roomsSearch';

/** The home of who is signed in: a screen of its own on a phone, the column beside the open room on a wide tablet. */
export const RoomsListViewWithProvider = memo(() => {
	// What was looked for in one workspace is nothing for the next.
	const server = useAppSelector(state => state.server.server);
	return (
		<RoomsSearchProvider key={server}>
			<Screen />
		</RoomsSearchProvider>
	);
});
RoomsListViewWithProvider.displayName = 'RoomsListViewWithProvider';

function Screen() {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const route = useRoute();
	const isMasterDetail = useMasterDetail();
	const options = useHeaderOptions();
	useLeaveSearchByBackButton();
	useDueWarning();

	useLayoutEffect(() => {
		if (!isMasterDetail) navigation.setOptions(options);
	}, [navigation, isMasterDetail, options]);

	return (
		<SafeAreaContainer testID='rooms-list-view' style={{ backgroundColor: colors.surfaceRoom }}>
			{isMasterDetail && <Header options={options} navigation={navigation} route={route} />}
			<RoomsListView />
		</SafeAreaContainer>
	);
}

function useLeaveSearchByBackButton(): void {
	const navigation = useAppNavigation();
	const { searchEnabled, stopSearch } = useRoomsSearch();
	useEffect(() => {
		if (!searchEnabled) return undefined;
		return onBackPress(() => {
			stopSearch();
			// A screen above the list is left by the same press.
			return navigation.isFocused();
		});
	}, [searchEnabled, stopSearch, navigation]);
}
