import { useEffect, useEffectEvent } from 'react';
import log from '@/lib/log';
import { takeLateFiles } from '@/platform/files/pickers';
import { useRoomContext } from '../../room/RoomContext';
import { useSelectedAttachments } from './useSelectedAttachments';

/** Tells this composer from all others, also after a new start of the app. */
export function usePickingPlace(): string {
	const { rid, tmid = '' } = useRoomContext();
	return `${rid} ${tmid}`;
}

/** Whoever took a photo for this room while the system ended the app finds it here when they come back. */
export function useLateFiles(): void {
	const place = usePickingPlace();
	const handleSelectedAttachments = useEffectEvent(useSelectedAttachments());
	useEffect(() => {
		takeLateFiles(place)
			.then(files => files.length && handleSelectedAttachments(files))
			.catch(log);
	}, [place]);
}
