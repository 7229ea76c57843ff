/*
 * Drives setPresenceCap against the real reducer and the stored preference, reading the flag back
 * from the store after each call.
 */
import { createStore } from 'redux';
import UserPreferences from '@/database/userPreferences';
import { NOTIFICATION_PRESENCE_CAP } from '@/lib/storageKeys';
import { setNotificationPresenceCap } from '@/store/actions/app';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { setPresenceCap } from './presenceCap';

test('a notice about missing presence that was seen comes again only after presence was back', () => {
	initStore(createStore(rootReducer));
	const isRaisedBy = (isOff: boolean) => {
		setPresenceCap(isOff);
		return store.getState().app.notificationPresenceCap;
	};
	expect(isRaisedBy(true)).toBe(true);
	UserPreferences.setBool(NOTIFICATION_PRESENCE_CAP, false);
	store.dispatch(setNotificationPresenceCap(false));
	// The stored false blocks the first call, presence coming back removes it, and so the third
	// call raises the notice again.
	expect([true, false, true].map(isRaisedBy)).toEqual([false, false, true]);
});
