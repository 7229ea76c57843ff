import { useMemo } from 'react';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';

/** What the rows of all rooms have in common, as user and workspace want it. The same object until that changes. */
export function useRowLook() {
	const username = useAppSelector(state => getUserSelector(state).username);
	const useRealName = useSetting('UI_Use_Real_Name');
	const showLastMessage = useSetting('Store_Last_Message');
	const showAvatar = useAppSelector(state => state.sortPreferences.showAvatar);
	const displayMode = useAppSelector(state => state.sortPreferences.displayMode);
	return useMemo(
		() => ({ username, useRealName, showLastMessage, showAvatar, displayMode }),
		[username, useRealName, showLastMessage, showAvatar, displayMode]
	);
}
