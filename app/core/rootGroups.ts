/**
 * Which navigation tree the app shows. Exactly one condition holds once there is a root state; a signed-in user
 * moves between the two inside trees as the window grows and shrinks.
 */
import { useMasterDetail } from '@/helpers/masterDetail';
import { RootEnum } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';

const useIsRoot = (...roots: RootEnum[]) =>
	useAppSelector(({ app }) => app.root !== undefined && roots.includes(app.root));

export const useIsLoading = () => useIsRoot(RootEnum.ROOT_LOADING, RootEnum.ROOT_LOADING_SHARE_EXTENSION);

export const useIsOutside = () => useIsRoot(RootEnum.ROOT_OUTSIDE);

export function useIsMasterDetail(): boolean {
	const isMasterDetail = useMasterDetail();
	return useIsRoot(RootEnum.ROOT_INSIDE) && isMasterDetail;
}

export function useIsInside(): boolean {
	const isMasterDetail = useMasterDetail();
	return useIsRoot(RootEnum.ROOT_INSIDE) && !isMasterDetail;
}

export const useIsSetUsername = () => useIsRoot(RootEnum.ROOT_SET_USERNAME);

export const useIsShareExtension = () => useIsRoot(RootEnum.ROOT_SHARE_EXTENSION);
