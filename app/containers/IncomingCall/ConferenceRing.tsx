import { useEffect } from 'react';
import { hideNotification, useBanner } from '@/containers/InAppNotification/banner';
import EventEmitter from '@/lib/EventEmitter';
import { INAPP_NOTIFICATION_EMITTER } from '@/services/rooms/inAppNotification';
import { useAppSelector } from '@/store/useAppSelector';
import { IncomingCallNotification } from './IncomingCallNotification';

/** In milliseconds. Whoever calls gives up before. */
const DISPLAY_TIME = 30_000;

/** Tells who rings for a conference, once, until the ring is answered or over. */
export function ConferenceRing() {
	const ring = useAppSelector(({ videoConf }) => videoConf.calls.find(({ action }) => action === 'call'));
	useEffect(() => {
		if (!ring) return;
		EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, {
			...ring,
			customNotification: true,
			customComponent: IncomingCallNotification,
			customTime: DISPLAY_TIME,
			hideOnPress: false,
			swipeEnabled: false
		});
		return () => {
			// The user may have put it away, and be reading of a message there.
			if (!useBanner.getState().banner?.swipeEnabled) hideNotification();
		};
	}, [ring]);
	return null;
}
