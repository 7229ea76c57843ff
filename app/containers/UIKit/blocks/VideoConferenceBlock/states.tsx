/** What the message of a conference shows, from its beginning to its end. */

import { StyleSheet, Text, View } from 'react-native';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { useIsInActiveVoipCall } from '@/media-signaling/callStore';
import type { ConferenceInfo } from '@/server/calls/videoConference';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { videoConfJoin } from '@/services/calls/videoConference';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { CallParticipants } from './CallParticipants';
import { formatCallDuration } from './formatCallDuration';
import { ConferenceFrame, VideoConferenceBaseContainer } from './VideoConferenceBaseContainer';

/**
 * Stands in until the first answer comes. It uses the same frame as the other states, so the
 * message keeps at least the same height when the answer replaces it, and a plain block covers the
 * whole strip.
 */
export function VideoConferenceSkeletonLoading() {
	const { colors } = useTheme();
	const backgroundColor = colors.surfaceNeutral;
	return (
		<View aria-busy testID='video-conference-loading'>
			<ConferenceFrame
				tile={<View style={[styles.tile, { backgroundColor }]} />}
				label={<View style={[styles.bar, { backgroundColor }]} />}
			>
				<View style={[StyleSheet.absoluteFill, { backgroundColor }]} />
			</ConferenceFrame>
		</View>
	);
}

/**
 * For a request that failed before anything was known about the conference.
 */
export const VideoConferenceIssue = () => (
	<VideoConferenceBaseContainer variant='issue'>
		<Notice text={i18n.t('Waiting_for_server_connection')} />
	</VideoConferenceBaseContainer>
);

/**
 * For a direct call that still rings; it offers nothing to press.
 */
export const VideoConferenceWaiting = () => (
	<VideoConferenceBaseContainer variant='incoming'>
		<Notice text={i18n.t('Waiting_for_answer')} />
	</VideoConferenceBaseContainer>
);

interface VideoConferenceOutgoingProps extends Pick<ConferenceInfo, 'users'> {
	callId: string;
}

/**
 * During a voice call the Join button stays visible but is disabled. Joining starts with the
 * microphone on and the camera off. The workspace is looked up when the button is pressed, not
 * when it is drawn.
 */
export function VideoConferenceOutgoing({ users, callId }: VideoConferenceOutgoingProps) {
	const isInVoiceCall = useIsInActiveVoipCall();
	return (
		<VideoConferenceBaseContainer variant='outgoing'>
			<CallAction
				title={i18n.t('Join')}
				// One conversation at a time.
				disabled={isInVoiceCall}
				onPress={() => void videoConfJoin(callId, { cam: false, mic: true }, connectedWorkspace())}
				testID='video-conference-join'
			/>
			<CallParticipants users={users} />
		</VideoConferenceBaseContainer>
	);
}

/** Nobody has answered. */
const MISSED = [2, 4];

type VideoConferenceEndedProps = Pick<
	ConferenceInfo,
	'users' | 'type' | 'createdBy' | 'rid' | 'status' | 'createdAt' | 'endedAt'
>;

/**
 * A direct call offers to call again, a conference of several shows who joined. That nobody
 * answered is said only where no participants are shown: status 4 with two users gives just the
 * participants, status 2 in a direct call gives the button and the notice. A missing status
 * becomes 0, which does not count as missed.
 */
export function VideoConferenceEnded({
	users = [],
	type,
	createdBy,
	rid,
	status = 0,
	createdAt,
	endedAt
}: VideoConferenceEndedProps) {
	const isDirect = type === 'direct';
	const isMissed = MISSED.includes(status);
	// Stays falsy, and so undrawn, when a time is missing or nobody answered. A call of less than
	// a second still gives "00:00", which is shown.
	const duration = createdAt && endedAt && !isMissed && formatCallDuration(createdAt, endedAt);
	// A direct call does not list its participants, even if the workspace names some.
	const hasParticipants = !isDirect && users.length > 0;
	return (
		<VideoConferenceBaseContainer variant='ended'>
			{isDirect && rid && <CallBack rid={rid} caller={createdBy?.username} />}
			{hasParticipants && <CallParticipants users={users} />}
			{isMissed && !hasParticipants && <Notice text={i18n.t('Call_was_not_answered')} />}
			{duration && <Notice text={i18n.t('Call_duration', { duration })} />}
		</VideoConferenceBaseContainer>
	);
}

/** Only where a call may begin. */
function CallBack({ rid, caller }: { rid: string; caller?: string }) {
	// Whoever began the ended call reads "again", the other side reads "back".
	const isOwnCall = useAppSelector(state => getUserSelector(state).username === caller);
	const isInVoiceCall = useIsInActiveVoipCall();
	const { callEnabled, disabledTooltip, showInitCallActionSheet } = useVideoConf(rid);
	// This return must stay below the hooks, as callEnabled can change between renders and their
	// number must not.
	if (!callEnabled) return null;
	return (
		<CallAction
			title={i18n.t(isOwnCall ? 'Call_again' : 'Call_back')}
			disabled={isInVoiceCall || disabledTooltip}
			onPress={showInitCallActionSheet}
			testID='video-conference-call-back'
		/>
	);
}

/**
 * The title is both the visible text and what a screen reader speaks.
 */
interface CallActionProps {
	title: string;
	disabled: boolean;
	onPress: () => void;
	testID: string;
}

/**
 * The one flag blocks the press and picks the paler colours, so the two cannot disagree. At the
 * least height of 32, the hitSlop of 8 on each side makes an area 48 high that reacts to touch.
 */
function CallAction({ title, disabled, onPress, testID }: CallActionProps) {
	const { colors } = useTheme();
	const [backgroundColor, color] = disabled
		? [colors.buttonBackgroundSecondaryDisabled, colors.fontHint]
		: [colors.buttonBackgroundSecondaryDefault, colors.buttonFontSecondary];
	return (
		<Touch
			onPress={onPress}
			disabled={disabled}
			accessibilityLabel={title}
			hitSlop={8}
			style={[styles.action, { backgroundColor }]}
			testID={testID}
		>
			<Text numberOfLines={1} style={[styles.actionTitle, { color }]}>
				{title}
			</Text>
		</Touch>
	);
}

function Notice({ text }: { text: string }) {
	const { colors } = useTheme();
	return <Text style={[styles.notice, { color: colors.fontSecondaryInfo }]}>{text}</Text>;
}

/**
 * The tile has the size and corners of the real icon tile at its smallest, so the row does not
 * jump when the placeholder goes.
 */
const styles = StyleSheet.create({
	tile: { width: 28, height: 28, borderRadius: 4 },
	bar: { width: 80, height: 12, borderRadius: 4 },
	action: { minWidth: 50, minHeight: 32, justifyContent: 'center', paddingHorizontal: 12, borderRadius: 4 },
	actionTitle: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 12 },
	notice: { ...sharedStyles.textRegular, ...sharedStyles.textThatWraps, fontSize: 12 }
});
