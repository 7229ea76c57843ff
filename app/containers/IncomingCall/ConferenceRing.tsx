import { useEffect } from 'react';
import { hideNotification, useBanner } from '@/containers/InAppNotification/banner';
import EventEmitter from '@/lib/signals/EventEmitter';
import { useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { INAPP_NOTIFICATION_EMITTER } from '@/services/rooms/inAppNotification';
import { removeVideoConfCall } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { IncomingCallNotification } from './IncomingCallNotification';

/** In milliseconds. Whoever calls gives up before. */
const DISPLAY_TIME = 30_000;

/** Tells who rings for a conference, once, until the ring is answered or over. */
export function ConferenceRing() {
	const ring = useAppSelector(({ videoConf }) => videoConf.calls.find(({ action }) => action === 'call'));
	const isInVoiceCall = useIsInActiveVoipCall();
	useEffect(() => {
		// It would sound into the conversation. Whoever still rings afterwards is heard again.
		if (ring && isInVoiceCall) store.dispatch(removeVideoConfCall(ring));
	}, [ring, isInVoiceCall]);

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
