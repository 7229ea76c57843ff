/*
 * Draws the content of a conference ring's banner and sends the user's answer to the store. The
 * notification carries only ids, so the caller is looked up first, and nothing shows or sounds
 * until a username is there. The devices chosen in the header are kept as local state and leave
 * only with an acceptance. All three buttons hide the banner, but dismissing dispatches nothing,
 * so the call itself stays as it was.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { CallHeader } from '@/containers/CallHeader';
import { CustomIcon } from '@/containers/CustomIcon';
import { type UserData, useUserData } from '@/containers/calls/useUserData';
import { hideNotification } from '@/containers/InAppNotification/banner';
import { ERingerSounds, Ringer } from '@/containers/Ringer';
import { Touch } from '@/containers/Touch';
import { useIsScreenReaderEnabled } from '@/helpers/accessibilityNavigation';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { announce, focusForScreenReader } from '@/platform/accessibility';
import type { InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { isLockOpen } from '@/services/session/localAuthentication';
import { acceptCall, cancelCall } from '@/store/actions/videoConf';
import { store } from '@/store/holder';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { CallBanner } from './CallBanner';

/** Somebody rings for a conference. Camera and microphone are set before the user goes in. */
export function IncomingCallNotification({ notification }: { notification: InAppNotificationEvent }) {
	// The ids are optional in the event, and the empty defaults only satisfy the types of what
	// follows.
	const { callId = '', rid = '', uid } = notification;
	const caller = useUserData(rid, uid);
	// Mounting Ringing starts both the tone and the timer for the screen reader, so these wait for
	// the name, too.
	return caller.username ? <Ringing callId={callId} caller={caller} /> : null;
}

/** In milliseconds. Until then the banner is on its way in. */
const FOCUS_DELAY = 300;
const HIT_SLOP = 12;
/** At the usual size of letters. */
export const CONFERENCE_BANNER_HEIGHT = 160;

function Ringing({ callId, caller }: { callId: string; caller: UserData }) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const isMasterDetail = useMasterDetail();
	const isScreenReaderOn = useIsScreenReaderEnabled();
	// Whoever accepts without touching the switches goes in with the camera off and the microphone
	// on.
	const [cam, setCam] = useState(false);
	const [mic, setMic] = useState(true);
	const banner = useRef<View>(null);
	const title = i18n.t('Incoming_call_from');
	// Serves both as the name of the dialog and as the text announced, so the two can't differ.
	const label = joinTexts('words', title, caller.username);

	// Runs again when the caller's name changes or a screen reader is turned on, and then tells
	// once more after the delay.
	useEffect(() => {
		const tell = () => {
			// A screen reader would read it out from behind the screen lock.
			if (!isLockOpen()) return;
			// The focus would take a keyboard away from who is writing.
			if (isScreenReaderOn) focusForScreenReader(banner.current);
			else announce(label);
		};
		const timer = setTimeout(tell, FOCUS_DELAY);
		// A banner that is gone within the delay must not be announced or given the focus any
		// more.
		return () => clearTimeout(timer);
	}, [label, isScreenReaderOn]);

	// The banner goes first, without waiting for what the store makes of the answer.
	// ConferenceRing may hide it again when the ring ends, which changes nothing.
	function decline(): void {
		hideNotification();
		store.dispatch(cancelCall({ callId }));
	}

	// Takes the switches as they stand at the press; they are lost with the banner, as they live
	// in its state.
	function accept(): void {
		hideNotification();
		store.dispatch(acceptCall({ callId, cam, mic }));
	}

	// The minimum height grows with the letters: at a font scale of 1.5 it is 160 * 1.5 = 240. The
	// banner of a voice call moves down by the same product, so a change here has to be made there
	// as well.
	return (
		<CallBanner
			ref={banner}
			accessible
			role='alertdialog'
			aria-label={label}
			testID='incoming-conference'
			style={[styles.banner, { minHeight: CONFERENCE_BANNER_HEIGHT * fontScale }, isMasterDetail && styles.narrow]}
		>
			<Ringer ringer={ERingerSounds.RINGTONE} />
			<CallHeader
				title={title}
				cam={cam}
				setCam={setCam}
				mic={mic}
				setMic={setMic}
				avatar={caller.avatar}
				name={caller.username}
				uid={caller.uid}
				direct
			/>
			<View style={styles.buttons}>
				<Answer
					label={i18n.t('A11y_incoming_call_dismiss')}
					color={colors.buttonBackgroundSecondaryDefault}
					onPress={hideNotification}
					testID='incoming-conference-dismiss'
				>
					<CustomIcon name='close' size={20} color={colors.buttonFontSecondary} />
				</Answer>
				<Answer
					isWide
					label={i18n.t('decline')}
					color={colors.buttonBackgroundDangerDefault}
					onPress={decline}
					testID='incoming-conference-decline'
				/>
				<Answer
					isWide
					label={i18n.t('accept')}
					color={colors.buttonBackgroundSuccessDefault}
					onPress={accept}
					testID='incoming-conference-accept'
				/>
			</View>
		</CallBanner>
	);
}

interface AnswerProps {
	label: string;
	color: string;
	onPress: () => void;
	/**
	 * Wide buttons share what room the others leave in the row.
	 */
	isWide?: boolean;
	/** In place of the label. */
	children?: ReactNode;
	testID: string;
}

/**
 * The label stays the accessible name when children replace the text, which is how the button with
 * only a cross can be found as "Dismiss".
 */
function Answer({ label, color, onPress, isWide = false, children, testID }: AnswerProps) {
	const { colors } = useTheme();
	return (
		<Touch
			onPress={onPress}
			hitSlop={HIT_SLOP}
			accessibilityLabel={label}
			rectButtonStyle={isWide && styles.wide}
			style={[styles.answer, { backgroundColor: color }]}
			testID={testID}
		>
			{children ?? (
				<Text numberOfLines={1} style={[styles.label, { color: colors.fontWhite }]}>
					{label}
				</Text>
			)}
		</Touch>
	);
}

/**
 * The minimum width of 0 on the wide buttons lets them shrink below their text, which is then cut
 * to one line.
 */
const styles = StyleSheet.create({
	banner: { justifyContent: 'space-between', gap: 8, marginTop: 8, marginHorizontal: 8 },
	narrow: { width: '50%', alignSelf: 'center' },
	buttons: { flexDirection: 'row', gap: 8 },
	wide: { flex: 1, minWidth: 0 },
	answer: { minWidth: 40, minHeight: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
	label: { ...sharedStyles.textMedium, fontSize: 14, paddingHorizontal: 8 }
});
