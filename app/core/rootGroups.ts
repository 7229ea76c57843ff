/**
 * Which navigation tree the app shows. Exactly one condition holds once there is a root state; a signed-in user
 * moves between the two inside trees as the window grows and shrinks.
 */
import { useSyncExternalStore } from 'react';
import { getIsMasterDetail, useMasterDetail } from '@/helpers/masterDetail';
import { NavigationService } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { RootEnum } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';

const useIsRoot = (...roots: RootEnum[]) =>
	useAppSelector(({ app }) => app.root !== undefined && roots.includes(app.root));

export const useIsLoading = () => useIsRoot(RootEnum.ROOT_LOADING, RootEnum.ROOT_LOADING_SHARE_EXTENSION);

export const useIsOutside = () => useIsRoot(RootEnum.ROOT_OUTSIDE);

export function useIsMasterDetail(): boolean {
	const isMasterDetail = useLayout();
	return useIsRoot(RootEnum.ROOT_INSIDE) && isMasterDetail;
}

export function useIsInside(): boolean {
	const isMasterDetail = useLayout();
	return useIsRoot(RootEnum.ROOT_INSIDE) && !isMasterDetail;
}

/** It changes with the window, and when what has held it back is over. */
function useLayout(): boolean {
	useMasterDetail();
	return useSyncExternalStore(onRelease, getIsMasterDetail);
}

function onRelease(listener: () => void): () => void {
	const stop = NavigationService.navigationRef.current?.addListener('state', listener);
	const stopHearing = EventEmitter.on('layoutReleased', listener);
	return () => {
		stop?.();
		stopHearing();
	};
}

export const useIsSetUsername = () => useIsRoot(RootEnum.ROOT_SET_USERNAME);

export const useIsShareExtension = () => useIsRoot(RootEnum.ROOT_SHARE_EXTENSION);
