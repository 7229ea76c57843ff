import { useLayoutEffect } from 'react';
import { useLanguage } from '@/i18n/useLanguage';
import { useAppNavigation } from '@/lib/navigation/navigationService';

/** Names the screen in its header, which keeps its way back. */
export function useTitle(title: string): void {
	const navigation = useAppNavigation();
	// The caller has the title translated, and most of the screen besides.
	useLanguage();
	useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
}
