import { useEffect, useEffectEvent } from 'react';
import log from '@/lib/log';
import { takeLateFiles } from '@/platform/files/pickers';
import { useWorkspace } from '@/server/useWorkspace';
import { useRoomContext } from '../../room/RoomContext';
import { useSelectedAttachments } from './useSelectedAttachments';

/** Tells this composer from all others, also after a new start of the app. Workspaces share ids, such as "GENERAL". */
export function usePickingPlace(): string {
	const { server } = useWorkspace();
	const { rid, tmid = '' } = useRoomContext();
	return `${server} ${rid} ${tmid}`;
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
