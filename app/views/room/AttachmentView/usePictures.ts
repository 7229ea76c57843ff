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
	/** Its place among the pictures, once the user has moved on: the same picture may have been sent several times. */
	const [place, setPlace] = useState<number>();
	const [pictures, setPictures] = useState<readonly Attachment[]>([]);
	useEffect(() => {
		if (attachment.image_url && rid)
			getRoomPictures({ rid, tmid, opened: attachment }, database).then(setPictures, log);
	}, [attachment, rid, tmid, database]);

	const index = place ?? pictures.findIndex(({ image_url }) => image_url === attachment.image_url);
	const wayTo = (next: number) => (index >= 0 && pictures[next] ? () => setPlace(next) : undefined);
	return {
		shown: (place !== undefined && pictures[place]) || attachment,
		showPrevious: wayTo(index - 1),
		showNext: wayTo(index + 1)
	};
}
