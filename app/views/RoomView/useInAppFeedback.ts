import { useEffect } from 'react';
import { useDispatch } from 'react-redux';
import UserPreferences from '@/database/userPreferences';
import { NOTIFICATION_IN_APP_VIBRATION } from '@/lib/storageKeys';
import { notifySuccess } from '@/platform/haptics';
import { clearInAppFeedback, removeInAppFeedback } from '@/store/actions/inAppFeedback';
import { useAppSelector } from '@/store/useAppSelector';

/** A message that is notified while its room is open makes the device vibrate, in place of a banner. */
export function useInAppFeedback(): void {
	const dispatch = useDispatch();
	const messages = useAppSelector(state => state.inAppFeedback);

	useEffect(() => {
		dispatch(clearInAppFeedback());
		return () => void dispatch(clearInAppFeedback());
	}, [dispatch]);

	useEffect(() => {
		const ids = Object.keys(messages);
		if (!ids.length) return;
		for (const id of ids) dispatch(removeInAppFeedback(id));
		if (UserPreferences.getBool(NOTIFICATION_IN_APP_VIBRATION) !== false) notifySuccess();
	}, [dispatch, messages]);
}
