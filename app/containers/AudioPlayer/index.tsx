import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';
import { type AudioState, PlayButton } from './PlayButton';
import { PlaybackSpeed } from './PlaybackSpeed';
import { Seek } from './Seek';
import { useSound } from './useSound';

interface AudioPlayerProps {
	/** Empty while there is nothing to play. */
	fileUri: string;
	/** Begins the download, or calls it off. */
	onPlayButtonPress?: () => void;
	downloadState: 'to-download' | 'loading' | 'downloaded';
	disabled?: boolean;
	/** Absent for a recording that hasn't been sent. */
	msgId?: string;
	rid: string;
}

/** A voice message. All players share one owner of the sounds, so that only one plays at a time. */
export function AudioPlayer({
	fileUri,
	onPlayButtonPress,
	downloadState,
	disabled = false,
	msgId,
	rid
}: AudioPlayerProps) {
	const { colors } = useTheme();
	const isThere = downloadState === 'downloaded';
	const { paused, focused, toggle, ...sound } = useSound({ msgId, rid, uri: isThere ? fileUri : '' });
	const state: AudioState = isThere ? (paused ? 'paused' : 'playing') : downloadState;
	return (
		<View style={[styles.player, { borderColor: colors.strokeExtraLight, backgroundColor: colors.surfaceTint }]}>
			<PlayButton
				state={state}
				disabled={disabled}
				onPress={() => {
					onPlayButtonPress?.();
					if (isThere) toggle();
				}}
			/>
			<Seek {...sound} loaded={isThere && !disabled} />
			{(state === 'playing' || focused) && <PlaybackSpeed />}
		</View>
	);
}

const styles = StyleSheet.create({
	player: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 8,
		height: 56,
		paddingHorizontal: 12,
		borderWidth: 1,
		borderRadius: 4
	}
});
