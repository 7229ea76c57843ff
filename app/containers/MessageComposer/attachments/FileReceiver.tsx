/*
 * Takes in files from outside the composer's own buttons and hands them to the same handler for
 * selected attachments.
 */
import { FileDropArea } from '@/platform/files/FileDropArea';
import { useTheme } from '@/theme/ThemeContext';
import { useRoomContext } from '../../room/RoomContext';
import { useLateFiles } from './useLateFiles';
import { useSelectedAttachments } from './useSelectedAttachments';

/** Files can also be dropped anywhere in the room, or pasted there. */
export function FileReceiver() {
	// The hooks sit in a component of their own, so none of them runs while sharing.
	return useRoomContext().sharing ? null : <OpenReceiver />;
}

function OpenReceiver() {
	const { colors } = useTheme();
	useLateFiles();
	const handleSelectedAttachments = useSelectedAttachments();
	return <FileDropArea onFiles={handleSelectedAttachments} color={colors.strokeHighlight} />;
}
