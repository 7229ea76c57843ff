import { useEffect } from 'react';
import EventEmitter from '@/lib/signals/EventEmitter';
import { type ConferenceInfo, conferenceInfo } from '@/server/calls/videoConference';
import { useEndpointData } from '@/server/useEndpointData';

interface Conference {
	readonly conference?: ConferenceInfo;
	readonly hasFailed: boolean;
}

/** How a conference stands, as the workspace tells it until the conference has ended. */
export function useConference(callId: string): Conference {
	const { result, error, reload } = useEndpointData('video-conference.info', { callId }, conferenceInfo);
	const isOver = result?.endedAt !== undefined;

	useEffect(() => {
		if (isOver) return;
		const stops = [
			EventEmitter.on('CONFERENCE_CHANGED', (id = callId) => id === callId && reload()),
			// Not every list of messages follows their room.
			EventEmitter.on('connected', reload)
		];
		return () => {
			for (const stop of stops) stop();
		};
	}, [isOver, callId, reload]);

	return { conference: result, hasFailed: error !== undefined };
}
