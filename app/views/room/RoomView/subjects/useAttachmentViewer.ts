/*
 * Opens the viewer for an attachment pressed in a message, with the room and thread it belongs to.
 */
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { audioManager } from '@/services/media/audioManager';
import type { OpenRoomParams } from '../../params';
import type { RoomHandlers } from './RoomHandlers';

/** Pictures and videos of messages, over the whole window. */
export function useAttachmentViewer({ rid, tmid }: OpenRoomParams): RoomHandlers {
	const navigation = useAppNavigation();
	return {
		showAttachment(attachment) {
			// Otherwise a playing recording would sound together with the video. Pictures leave it
			// running.
			if (attachment.video_url) audioManager.pauseAudio();
			navigation.navigate('AttachmentView', { attachment, rid, tmid });
		}
	};
}
