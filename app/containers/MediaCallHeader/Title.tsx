import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { StatusContainer } from '@/containers/Status';
import { useCallContact, useCallStore } from '@/media-signaling/callStore';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { formatDuration } from './formatDuration';

export function Title() {
	const { colors } = useTheme();
	const { id = '', displayName, username } = useCallContact();
	const startTime = useCallStore(({ callState, callStartTime }) => (callState === 'active' ? callStartTime : null));
	return (
		<View style={styles.row}>
			<StatusContainer id={id} size={16} />
			<Text
				numberOfLines={1}
				testID='call-view-header-title'
				style={[styles.title, { color: colors.fontTitlesLabels }]}
			>
				{displayName || username}
				{startTime !== null && <Timer key={startTime} startTime={startTime} />}
			</Text>
		</View>
	);
}

/** Alone in being drawn anew each second. */
function Timer({ startTime }: { startTime: number }) {
	const [now, setNow] = useState(Date.now);
	useEffect(() => {
		const timer = setInterval(() => setNow(Date.now()), 1000);
		return () => clearInterval(timer);
	}, []);
	return <Text>{` - ${formatDuration(Math.max(0, Math.floor((now - startTime) / 1000)))}`}</Text>;
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
	title: { ...sharedStyles.textSemibold, flexShrink: 1, fontSize: 16 }
});
