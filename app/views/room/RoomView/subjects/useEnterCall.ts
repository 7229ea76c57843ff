import { showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { isInActiveVoipCall } from '@/media-signaling/callStore';
import { callJitsi } from '@/services/calls/videoConference';
import type { Room } from '../useRoom';
import type { RoomHandlers } from './RoomHandlers';

/** On workspaces before 5.0.0 a message says that a call has begun in the room, and leads there while it goes on. */
export const useEnterCall = (room: Room): RoomHandlers => ({
	handleEnterCall() {
		const { jitsiTimeout } = room;
		if (isInActiveVoipCall()) showErrorAlert(i18n.t('VoIP_Already_In_Call'));
		else if (jitsiTimeout && jitsiTimeout.getTime() < Date.now()) showErrorAlert(i18n.t('Call_already_ended'));
		else callJitsi({ room }).catch(log);
	}
});
