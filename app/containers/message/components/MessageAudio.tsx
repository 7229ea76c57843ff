/*
 * Shows a sound attached to a message, with its text above the player. The download hook turns the
 * attachment into a state, a file address and a press handler, and the player gets all three along
 * with the ids of message and room.
 */
import { StyleSheet, View } from 'react-native';
import { AudioPlayer } from '@/containers/AudioPlayer';
import { Markdown } from '@/containers/markdown';
import { useMessageUser, useRid } from '@/containers/room/roomStore';
import type { Attachment, Person } from '@/database/models/values';
import { useMessageId } from '../messageStore';
import { useMediaAutoDownload } from '../useMediaAutoDownload';

interface MessageAudioProps {
	file: Attachment;
	author?: Person | null;
	/** What is written to the sound. */
	msg?: string;
}

export function MessageAudio({ file, author, msg }: MessageAudioProps) {
	// The room may have no user yet; the text is then rendered without a username.
	const username = useMessageUser()?.username;
	const msgId = useMessageId();
	const rid = useRid();
	const { status, url, onPress } = useMediaAutoDownload({ file, author });
	return (
		<View style={styles.column}>
			{!!msg && <Markdown msg={msg} username={username} />}
			<AudioPlayer msgId={msgId} rid={rid ?? ''} fileUri={url} downloadState={status} onPlayButtonPress={onPress} />
		</View>
	);
}

const styles = StyleSheet.create({ column: { gap: 4 } });
