import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { openInConferenceApp } from '@/platform/calls/conferenceApp';
import { startCallService, stopCallService } from '@/platform/calls/voipModule';
import { shareCookies } from '@/platform/elements/webCookies';
import { keepAwake } from '@/platform/keepAwake';
import { onAppStateChange } from '@/platform/window/appState';
import { endVideoConfTimer, initVideoConfTimer } from '@/services/calls/videoConfTimer';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import type { ConferenceParams } from '../params';

/** Where the conference takes place: it is tried in the app of its makers first, and never in both. */
type Place = 'unknown' | 'otherApp' | 'here';

export function useConference({ url, videoConf = false, rid }: ConferenceParams): Place {
	const [place, setPlace] = useState<Place>('unknown');
	useEffect(() => {
		let isOpen = true;
		openInConferenceApp(url).then(isHandedOff => isOpen && setPlace(isHandedOff ? 'otherApp' : 'here'));
		return () => {
			isOpen = false;
		};
	}, [url]);

	useEffect(() => {
		logEvent(videoConf ? events.LIVECHAT_VIDEOCONF_JOIN : events.JM_CONFERENCE_JOIN);
		if (!videoConf) initVideoConfTimer(rid);
		const letSleep = keepAwake();
		return () => {
			logEvent(videoConf ? events.LIVECHAT_VIDEOCONF_TERMINATE : events.JM_CONFERENCE_TERMINATE);
			if (!videoConf) endVideoConfTimer();
			letSleep();
		};
	}, [videoConf, rid]);

	// The microphone is to stay open while the app is out of sight.
	const call = rid ?? 'jitsi-webview';
	useEffect(() => {
		if (place !== 'here') return undefined;
		const start = () => void startCallService(call).catch(() => {});
		start();
		// The page asks for the microphone only later, and before that a phone begins no such service.
		const stopListening = onAppStateChange(state => state === 'active' && start());
		return () => {
			stopListening();
			stopCallService(call);
		};
	}, [place, call]);
	return place;
}

interface Login {
	readonly server: string;
	readonly cookies: Readonly<Record<string, string>>;
	/** The pages find it, and may load. */
	readonly isShared: boolean;
}

/** The login that the workspace's own pages take from a browser: theirs alone, and no longer than the screen is open. */
export function useLogin(): Login {
	const server = useAppSelector(state => state.server.server);
	const id = useAppSelector(state => getUserSelector(state).id) ?? '';
	const token = useAppSelector(state => getUserSelector(state).token) ?? '';
	const login = useMemo(() => ({ server, cookies: { vq_uid: id, vq_token: token } }), [server, id, token]);
	const [isShared, setShared] = useState(false);
	useEffect(() => {
		const stopSharing = shareCookies(login.server, login.cookies);
		setShared(true);
		return stopSharing;
	}, [login]);
	return { ...login, isShared };
}

/** The one way out, however often it is asked for. From below another screen it waits until that is gone. */
export function useLeaving(): () => void {
	const navigation = useAppNavigation();
	const isFocused = useIsFocused();
	const [isOver, setIsOver] = useState(false);
	useEffect(() => {
		if (isOver && isFocused) navigation.goBack();
	}, [isOver, isFocused, navigation]);
	return useCallback(() => setIsOver(true), []);
}
