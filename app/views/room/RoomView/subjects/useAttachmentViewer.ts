import { useAppNavigation } from '@/lib/navigation/navigationService';
import type { RoomHandlers } from './RoomHandlers';

/** Pictures and videos of messages, over the whole window. */
export function useAttachmentViewer(): RoomHandlers {
	const navigation = useAppNavigation();
	return { showAttachment: attachment => navigation.navigate('AttachmentView', { attachment }) };
}
