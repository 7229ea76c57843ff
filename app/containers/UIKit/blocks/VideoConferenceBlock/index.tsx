/*
 * Picks the view for a conference from what useConference returns. The order of the checks
 * matters: an ended conference may still be marked as ending, so the end is tested first, and
 * whatever passes all checks counts as ongoing.
 */
import {
	VideoConferenceEnded,
	VideoConferenceIssue,
	VideoConferenceOutgoing,
	VideoConferenceSkeletonLoading,
	VideoConferenceWaiting
} from './states';
import { useConference } from './useConference';
import { VideoConferenceBaseContainer } from './VideoConferenceBaseContainer';

const RINGING = 0;

/** A conference in the message that it began with. It follows the conference to its end. */
export function VideoConferenceBlock({ callId }: { callId: string }) {
	const { conference, hasFailed } = useConference(callId);
	// A failure is shown only while no conference is known.
	if (!conference) return hasFailed ? <VideoConferenceIssue /> : <VideoConferenceSkeletonLoading />;
	const { endedAt, ending, type, status, users } = conference;
	// Only undefined means that it goes on; null counts as ended.
	if (endedAt !== undefined) return <VideoConferenceEnded {...conference} />;
	if (ending) return <VideoConferenceBaseContainer variant='ending' />;
	if (type === 'direct' && status === RINGING) return <VideoConferenceWaiting />;
	return <VideoConferenceOutgoing users={users} callId={callId} />;
}
