import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
import { audioManager } from '@/services/media/audioManager';

/** No sound goes on once another screen is in front, and none stays loaded when the room is closed. */
export function useSilenceAfterwards(rid: string, tmid?: string): void {
	useFocusEffect(useCallback(() => () => audioManager.pauseAudio(), []));
	useEffect(() => {
		// A thread's screen lies above that of its room, which has loaded the same sounds.
		if (tmid) return;
		return () => audioManager.unloadRoomAudios(rid);
	}, [rid, tmid]);
}
