import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Attachment } from '@/database/models/values';
import i18n from '@/i18n';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { useWorkspace } from '@/server/useWorkspace';
import { followRoomPictures, type RoomPicture } from '@/services/media/roomPictures';
import type { AttachmentViewParams } from '../params';

interface Pictures {
	shown: Attachment;
	/** Absent where the room has no further picture. */
	showPrevious?: () => void;
	showNext?: () => void;
}

/** From the picture that was opened the user gets to its neighbours in the room. One that is deleted is seen no longer. */
export function usePictures({ attachment, rid, tmid }: AttachmentViewParams): Pictures {
	const { database } = useWorkspace();
	const navigation = useAppNavigation();
	/** Where the user has gone from there. */
	const [chosen, setChosen] = useState<RoomPicture>();
	const [pictures, setPictures] = useState<readonly RoomPicture[]>([]);
	useEffect(() => {
		if (!attachment.image_url || !rid) return;
		return followRoomPictures({ rid, tmid, opened: attachment }, database, setPictures);
	}, [attachment, rid, tmid, database]);

	const { image_url, messageId }: Partial<RoomPicture> = chosen ?? attachment;
	// The same picture may have been sent several times.
	const index = pictures.findIndex(
		picture => picture.image_url === image_url && (!messageId || picture.messageId === messageId)
	);
	const isThere = index >= 0;
	const wasThere = useRef(false);
	const leave = useEffectEvent(() => {
		showToast(i18n.t('Message_removed'));
		if (navigation.isFocused()) navigation.goBack();
	});
	useEffect(() => {
		if (wasThere.current && !isThere) leave();
		wasThere.current = isThere;
	}, [isThere]);

	const wayTo = (next: number) => (isThere && pictures[next] ? () => setChosen(pictures[next]) : undefined);
	return { shown: chosen ?? attachment, showPrevious: wayTo(index - 1), showNext: wayTo(index + 1) };
}
