/*
 * Shows the first of the ringing voice calls as a card with two answers, rings for it and has it
 * announced. The list of ringing calls decides what is there: once the first call leaves it, the
 * next one takes its place. Sound and announcement belong to Ringing alone, so the second card on
 * a covering screen adds neither. Both cards draw through Caller, which also makes room for a
 * conference banner.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useBanner } from '@/containers/InAppNotification/banner';
import { useTopOfBanners } from '@/containers/MediaCallHeader/barHeight';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { useRingingCalls } from '@/media-signaling/ringingCalls';
import type { ClientMediaCall } from '@/media-signaling/session/ClientMediaCall';
import { announce } from '@/platform/accessibility';
import { startRinging } from '@/platform/calls/ringing';
import { useUnseen } from '@/platform/input/firstMoment';
import { OverDialogs } from '@/platform/window/OverDialogs';
import { useIsTalking } from '@/services/calls/mayEndCall';
import { isLockOpen } from '@/services/session/localAuthentication';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { CallBanner } from './CallBanner';
import { CONFERENCE_BANNER_HEIGHT } from './IncomingCallNotification';

/**
 * Kept above the card, and once more between it and a conference banner.
 */
const GAP = 8;

/** Who calls the user at the moment, above whatever they are doing. One caller after the other. */
export function IncomingCall() {
	const call = useRingingCalls(({ calls }) => calls[0]);
	// The key gives each call a fresh mount, so a second caller of the same name is announced as
	// well and the tone starts anew.
	return call ? <Ringing key={call.callId} call={call} /> : null;
}

/** The same once more, on a screen of its own that covers the first. `onAnswer` makes room for the call. */
export function CallerOnTop({ onAnswer }: { onAnswer: () => void }) {
	// No key is needed here, as Caller keeps no state of its own for a call.
	const call = useRingingCalls(({ calls }) => calls[0]);
	return call ? <Caller call={call} onAnswer={onAnswer} /> : null;
}

/**
 * Holds what must happen once for a call, however many cards show it.
 */
function Ringing({ call }: { call: ClientMediaCall }) {
	const name = nameOf(call);
	useEffect(() => {
		// A screen reader would read it out from behind the screen lock.
		if (isLockOpen()) announce(joinTexts('words', i18n.t('Incoming_call_from'), name));
	}, [name]);

	// Who talks to somebody sees it, and isn't interrupted.
	const isTalking = useIsTalking();
	// What startRinging returns is the cleanup that stops the tone. It stops when the user begins
	// to talk or the call goes, and starts again if the talk ends while this call still rings.
	useEffect(() => (isTalking ? undefined : startRinging()), [isTalking]);

	return (
		<OverDialogs>
			<Caller call={call} />
		</OverDialogs>
	);
}

/**
 * Empty texts are passed over like missing ones: a displayName of '' with the username 'bob' gives
 * 'bob'. Only a contact without any of the three is called unknown.
 */
function nameOf({ contact: { displayName, username, id } }: ClientMediaCall): string {
	return displayName || username || id || i18n.t('Unknown');
}

/**
 * The card without sound. It places itself from the top of the window, so it doesn't depend on
 * what lies around it.
 */
function Caller({ call, onAnswer }: { call: ClientMediaCall; onAnswer?: () => void }) {
	const { colors } = useTheme();
	const top = useTopOfBanners();
	const { fontScale } = useResponsiveLayout();
	// Somebody else may ring for a conference, and the user chooses whom to answer.
	const hasBannerAbove = useBanner(({ banner }) => banner?.swipeEnabled === false);
	// At a font scale of 1.5 this is 160 * 1.5 + 8 = 248, and with the gap added below the card
	// starts 256 under the top. A banner that can be swiped away makes no room, and the card then
	// starts 8 under it.
	const above = hasBannerAbove ? CONFERENCE_BANNER_HEIGHT * fontScale + GAP : 0;
	const name = nameOf(call);
	// As long as this is true the card takes no presses, so one meant for what was there before
	// can't answer or decline.
	const isUnseen = useUnseen();

	// The room for the call is made before it is answered. A failure to answer is only logged, and
	// what onAnswer did stays done.
	function answer(): void {
		onAnswer?.();
		mediaSessionInstance.answerCall(call.callId).catch(log);
	}

	// The order of the styles matters: the unseen one comes last and overrides the box-none of the
	// place.
	return (
		<View style={[styles.place, { top: top + above + GAP }, isUnseen && styles.unseen]}>
			<CallBanner
				role='alertdialog'
				aria-label={joinTexts('words', i18n.t('Incoming_call_from'), name)}
				testID='incoming-call'
				style={styles.banner}
			>
				<Avatar text={call.contact.username || name} size={40} accessible={false} />
				<View style={styles.texts}>
					<Text numberOfLines={1} style={[styles.hint, { color: colors.fontSecondaryInfo }]}>
						{i18n.t('Incoming_call_from')}
					</Text>
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{name}
					</Text>
				</View>
				<Answer
					label={i18n.t('decline')}
					icon='phone-off'
					color={colors.buttonBackgroundDangerDefault}
					onPress={() => mediaSessionInstance.endCall(call.callId)}
					testID='incoming-call-decline'
				/>
				<Answer
					label={i18n.t('accept')}
					icon='phone'
					color={colors.buttonBackgroundSuccessDefault}
					onPress={answer}
					testID='incoming-call-accept'
				/>
			</CallBanner>
		</View>
	);
}

interface AnswerProps {
	label: string;
	icon: IconName;
	color: string;
	onPress: () => void;
	testID: string;
}

/**
 * It shows nothing but an icon, so the label is all a screen reader has to name it by.
 */
function Answer({ label, icon, color, onPress, testID }: AnswerProps) {
	const { colors } = useTheme();
	return (
		<Touch
			onPress={onPress}
			accessibilityRole='button'
			accessibilityLabel={label}
			testID={testID}
			style={[styles.answer, { backgroundColor: color }]}
		>
			<CustomIcon name={icon} size={24} color={colors.buttonFontSuccess} />
		</Touch>
	);
}

/**
 * The place spans the window but for 8 at each side, while the card ends at a width of 480. With
 * box-none, presses beside the card reach what lies under it.
 */
const styles = StyleSheet.create({
	// Above an open action sheet, too: the caller doesn't wait for ever.
	place: { position: 'absolute', start: 8, end: 8, zIndex: 2, alignItems: 'center', pointerEvents: 'box-none' },
	unseen: { pointerEvents: 'none' },
	banner: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 12,
		width: '100%',
		maxWidth: 480
	},
	texts: { flex: 1 },
	hint: { ...sharedStyles.textRegular, fontSize: 12 },
	name: { ...sharedStyles.textSemibold, fontSize: 16 },
	answer: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center', borderRadius: 24 }
});
