/*
 * Shows a conference either as handed over to another app or as a web page inside this one,
 * depending on what `useConference` finds out. Every way out, be it the back button, a voice call,
 * the login dialog or the page's own navigation, ends in the one `leave` function. The page's
 * addresses pass through `meaningOf`, which decides between staying, logging in and ending, and
 * its messages only hide or show the share button.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import * as v from 'valibot';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { hideNotification } from '@/containers/InAppNotification/banner';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { parseAddress } from '@/lib/addresses/addresses';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { parseJson } from '@/lib/text';
import { useIsInActiveVoipCall } from '@/media-signaling/callStore';
import { hasConferenceApp } from '@/platform/calls/conferenceApp';
import { WebView } from '@/platform/elements/WebView';
import { onBackPress } from '@/platform/input/backButton';
import { userAgent } from '@/platform/userAgent';
import { noteConference } from '@/services/calls/mayEndCall';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { ConferenceParams } from '../params';
import { callUrlOf, meaningOf } from './conferenceAddress';
import { HandedOffCall } from './HandedOffCall';
import { JitsiAuthModal } from './JitsiAuthModal';
import { overlayScript } from './overlayScript';
import { ShareMenu } from './ShareMenu';
import { useConference, useLeaving, useLogin } from './useConference';

/** A conference, in the app of its makers or on its web page. */
export function JitsiMeetView() {
	const { params } = useAppRoute<'JitsiMeetView'>();
	const place = useConference(params);
	// Stays the same function between renders, so the effects that list it don't run again because
	// of it.
	const leave = useLeaving();
	// Those in the conference would hear what is said there.
	const isInVoiceCall = useIsInActiveVoipCall();
	// Leaving may have to wait until this screen has the focus, so the page is also taken down
	// below as soon as the voice call is there.
	useEffect(() => {
		if (isInVoiceCall) leave();
	}, [isInVoiceCall, leave]);

	// Only a conference on the page here is noted. What `noteConference` returns is the effect's
	// cleanup.
	useEffect(() => (place === 'here' ? noteConference() : undefined), [place]);
	// Somebody may have rung since the user has answered, and would sound into the conversation.
	useEffect(hideNotification, []);

	useEffect(
		() =>
			onBackPress(() => {
				// A conference in the other app isn't ended by closing this screen, so there is
				// nothing to confirm.
				if (place === 'otherApp') leave();
				else {
					showConfirmationAlert({
						title: i18n.t('End_call'),
						message: i18n.t('End_call_and_return'),
						confirmationText: i18n.t('End_call'),
						onPress: leave
					});
				}
				// Marks the press as dealt with. Otherwise the screen could be closed before the
				// user has answered.
				return true;
			}),
		[place, leave]
	);

	return (
		<SafeAreaContainer testID='jitsi-meet-view'>
			{place === 'unknown' && <VQActivityIndicator size='large' absolute />}
			{place === 'otherApp' && <HandedOffCall call={params} onLeave={leave} />}
			{place === 'here' && !isInVoiceCall && <ConferencePage call={params} onLeave={leave} />}
		</SafeAreaContainer>
	);
}

/**
 * Further keys are let through, but a message without a boolean `hideFab` fails the check and
 * changes nothing.
 */
const pageMessage = v.looseObject({ hideFab: v.boolean() });

/** In milliseconds. */
const HINT_TIME = 5000;

function ConferencePage({ call, onLeave }: { call: ConferenceParams; onLeave: () => void }) {
	const { bottom } = useSafeAreaInsets();
	// The page is rendered only once `isShared` is true, so that its first request already finds
	// the cookies.
	const { server, cookies, isShared } = useLogin();
	const [asksForLogin, setAsksForLogin] = useState(false);
	const [isCovered, setIsCovered] = useState(false);
	const callUrl = callUrlOf(call.url);
	const site = parseAddress(call.url)?.origin;
	const isOwnSite = site === parseAddress(server)?.origin;

	// Acts on an address and says whether the page may go there. Only a login is held back, as it
	// is done in a browser. For an end the answer is still `true`, because the screen closes
	// anyway. `mayLoad` comes here for logins in the top frame alone, so an end waits for
	// `onNavigate` and frames inside the page load freely.
	function follow(address: string): boolean {
		const meaning = meaningOf(address, call.url);
		if (meaning === 'login') setAsksForLogin(true);
		if (meaning === 'end') onLeave();
		return meaning !== 'login';
	}

	return (
		<View style={[styles.page, { paddingBottom: bottom }]}>
			{isShared && (
				<WebView
					url={callUrl}
					title={i18n.t('Video_call')}
					userAgent={userAgent}
					conversation={site}
					headers={isOwnSite ? { Cookie: cookieHeader(cookies) } : undefined}
					script={overlayScript}
					onNavigate={follow}
					// What ends the call shows only when the page has come there.
					mayLoad={(address, isTopFrame) => !isTopFrame || meaningOf(address, call.url) !== 'login' || follow(address)}
					onMessage={text => {
						const message = v.safeParse(pageMessage, parseJson(text));
						// The share button goes while the page shows a dialog, and comes back with
						// `hideFab: false`.
						if (message.success) setIsCovered(message.output.hideFab);
					}}
					testID='jitsi-web-view'
				/>
			)}
			{!isCovered && <ShareMenu call={call} />}
			{hasConferenceApp() && <Hint />}
			<JitsiAuthModal isOpen={asksForLogin} setAuthModal={setAsksForLogin} callUrl={callUrl} onLeave={onLeave} />
		</View>
	);
}

/**
 * Id `u` and token `t` give `vq_uid=u; vq_token=t`. The values go in as they are, without
 * encoding.
 */
const cookieHeader = (cookies: Readonly<Record<string, string>>): string =>
	Object.entries(cookies)
		.map(([name, value]) => `${name}=${value}`)
		.join('; ');

/** For a moment. */
function Hint() {
	const { colors } = useTheme();
	const [isShown, setIsShown] = useState(true);
	// Hides the hint after five seconds. The cleanup stops the timer if the conference is left
	// sooner.
	useEffect(() => {
		const timer = setTimeout(() => setIsShown(false), HINT_TIME);
		return () => clearTimeout(timer);
	}, []);
	if (!isShown) return null;
	return (
		<View style={[styles.hint, { backgroundColor: colors.surfaceNeutral }]}>
			<Text numberOfLines={1} adjustsFontSizeToFit style={[styles.hintText, { color: colors.fontDefault }]}>
				{i18n.t('Install_jitsi_for_better_experience')}
			</Text>
		</View>
	);
}

/**
 * The hint takes no touches, so the part of the page below it can still be used.
 */
const styles = StyleSheet.create({
	page: { flex: 1 },
	hint: {
		position: 'absolute',
		top: 8,
		maxWidth: '92%',
		alignSelf: 'center',
		paddingHorizontal: 12,
		paddingVertical: 8,
		borderRadius: 8,
		pointerEvents: 'none'
	},
	hintText: { ...sharedStyles.textRegular, fontSize: 14 }
});
