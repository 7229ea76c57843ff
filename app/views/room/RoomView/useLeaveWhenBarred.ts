import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useMasterDetail } from '@/helpers/masterDetail';
import { ROOM, resetStack, useAppNavigation } from '@/lib/navigation/navigationService';
import { mayEnterRooms } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';

/**
 * Closes the room when the user has to change their password first, or the app is too old for the workspace. A link opens
 * a stored room before the workspace has said so. Whatever lies above the room may be finished.
 */
export function useLeaveWhenBarred(): void {
	const mayStay = useAppSelector(mayEnterRooms);
	const isMasterDetail = useMasterDetail();
	const navigation = useAppNavigation();
	useFocusEffect(
		useCallback(() => {
			if (mayStay) return;
			const stack = navigation.getState();
			resetStack(stack, isMasterDetail ? [{ name: ROOM }] : stack.routes.slice(0, 1));
		}, [mayStay, isMasterDetail, navigation])
	);
}
