import { DrawerActions } from '@react-navigation/native';
import { useLayoutEffect } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useAppNavigation } from '@/lib/navigation/navigationService';

interface DrawerHeader {
	readonly title: string;
	readonly drawerTestID?: string;
	/** For a screen that begins its sheet: closes that, where the others go back. */
	readonly closeTestID?: string;
}

/** The header of a screen with which a part of the drawer begins on a phone. Beside the open room it stands in a sheet. */
export function useDrawerHeader({ title, drawerTestID, closeTestID }: DrawerHeader): void {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	useLayoutEffect(() => {
		const drawer = () => (
			<HeaderButton.Drawer testID={drawerTestID} onPress={() => navigation.dispatch(DrawerActions.toggleDrawer())} />
		);
		const close = closeTestID ? () => <HeaderButton.CloseModal testID={closeTestID} /> : undefined;
		navigation.setOptions({ title, headerLeft: isMasterDetail ? close : drawer });
	}, [navigation, isMasterDetail, title, drawerTestID, closeTestID]);
}
