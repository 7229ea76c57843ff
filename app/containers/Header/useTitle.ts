import { useLayoutEffect } from 'react';
import { useAppNavigation } from '@/lib/navigation/navigationService';

/** Names the screen in its header, which keeps its way back. */
export function useTitle(title: string): void {
	const navigation = useAppNavigation();
	useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
}
