import { useRoute } from '@react-navigation/native';
import { memo, useLayoutEffect } from 'react';
import { Header } from '@/containers/Header';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import { headerOptions } from './header';
import { RoomsListView } from './RoomsListView';

/** The home of who is signed in: a screen of its own on a phone, the column beside the open room on a wide tablet. */
export const RoomsListViewWithProvider = memo(() => {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const route = useRoute();
	const isMasterDetail = useMasterDetail();

	useLayoutEffect(() => {
		if (!isMasterDetail) navigation.setOptions(headerOptions);
	}, [navigation, isMasterDetail]);

	return (
		<SafeAreaContainer testID='rooms-list-view' style={{ backgroundColor: colors.surfaceRoom }}>
			{isMasterDetail && <Header options={headerOptions} navigation={navigation} route={route} />}
			<RoomsListView />
		</SafeAreaContainer>
	);
});
RoomsListViewWithProvider.displayName = 'RoomsListViewWithProvider';
