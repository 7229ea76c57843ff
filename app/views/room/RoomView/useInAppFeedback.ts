import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import UserPreferences from '@/database/userPreferences';
import { NOTIFICATION_IN_APP_VIBRATION } from '@/lib/storageKeys';
import { notifySuccess } from '@/platform/haptics';
import { clearInAppFeedback, removeInAppFeedback } from '@/store/actions/inAppFeedback';
import { useAppSelector } from '@/store/useAppSelector';

/**
 * A message that is notified while its room is open makes the device vibrate, in place of a banner. The room's screen
 * does it for its threads too, whose screens lie above it.
 */
export function useInAppFeedback(tmid?: string): void {
	const dispatch = useDispatch();
	const messages = useAppSelector(state => state.inAppFeedback);

	useEffect(() => {
		if (tmid) return;
		dispatch(clearInAppFeedback());
		return () => void dispatch(clearInAppFeedback());
	}, [dispatch, tmid]);

	useEffect(() => {
		const ids = Object.keys(messages);
		if (tmid || !ids.length) return;
		for (const id of ids) dispatch(removeInAppFeedback(id));
		if (UserPreferences.getBool(NOTIFICATION_IN_APP_VIBRATION) !== false) notifySuccess();
	}, [dispatch, messages, tmid]);
}
