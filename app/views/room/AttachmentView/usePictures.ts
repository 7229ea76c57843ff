import { useEffect, useState } from 'react';
import type { Attachment } from '@/database/models/values';
import log from '@/lib/log';
import { useWorkspace } from '@/server/useWorkspace';
import { getRoomPictures } from '@/services/media/roomPictures';
import type { AttachmentViewParams } from '../params';

interface Pictures {
	shown: Attachment;
	/** Absent where the room has no further picture. */
	showPrevious?: () => void;
	showNext?: () => void;
}

/** From the picture that was opened the user gets to its neighbours in the room. */
export function usePictures({ attachment, rid, tmid }: AttachmentViewParams): Pictures {
	const { database } = useWorkspace();
	const [shown, show] = useState(attachment);
	const [pictures, setPictures] = useState<readonly Attachment[]>([]);
	useEffect(() => {
		if (attachment.image_url && rid) getRoomPictures(rid, tmid, database).then(setPictures, log);
	}, [attachment, rid, tmid, database]);

	const index = pictures.findIndex(({ image_url }) => image_url === shown.image_url);
	const wayTo = (picture: Attachment | undefined) => (picture && index >= 0 ? () => show(picture) : undefined);
	return { shown, showPrevious: wayTo(pictures[index - 1]), showNext: wayTo(pictures[index + 1]) };
}
