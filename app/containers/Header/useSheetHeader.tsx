import { type ReactNode, useLayoutEffect } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useAppNavigation } from '@/lib/navigation/navigationService';

interface SheetHeader {
	readonly title: string;
	/** Keep it the same function while it draws the same. */
	readonly right?: () => ReactNode;
	/** Where the screen began a sheet, that is closed instead of going back. By default, wherever there is a sheet. */
	readonly closes?: boolean;
	readonly closeTestID?: string;
}

/** The header of a screen that is a sheet beside the open room, and a route of its own on a phone. */
export function useSheetHeader({ title, right, closes, closeTestID }: SheetHeader): void {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const hasClose = closes ?? isMasterDetail;
	useLayoutEffect(() => {
		navigation.setOptions({
			title,
			headerLeft: hasClose ? () => <HeaderButton.CloseModal testID={closeTestID} /> : undefined,
			headerRight: right
		});
	}, [navigation, title, hasClose, closeTestID, right]);
}
