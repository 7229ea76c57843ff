/*
 * Draws the first line of the call bar: the contact's status, the name and the running time. Title
 * takes the contact and the start time from the call store and mounts Timer only when there is a
 * time to count from. Timer keeps a clock of its own and has formatDuration write the seconds that
 * have passed.
 */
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
	// Null until the call is active, even if a start time is set before. It is also the key of
	// Timer, so another start time mounts a new one with a fresh clock.
	const startTime = useCallStore(({ callState, callStartTime }) => (callState === 'active' ? callStartTime : null));
	return (
		<View style={styles.row}>
			<StatusContainer id={id} size={16} />
			<View testID='call-view-header-title' style={styles.title}>
				<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
					{displayName || username}
				</Text>
				{startTime !== null && <Timer key={startTime} startTime={startTime} />}
			</View>
		</View>
	);
}

/** Alone in being drawn anew each second, and never cut off by a long name. */
function Timer({ startTime }: { startTime: number }) {
	const { colors } = useTheme();
	// Passed as a function, which React calls for the first value only, so the time is right
	// before the first tick.
	const [now, setNow] = useState(Date.now);
	useEffect(() => {
		// Reads the clock anew instead of adding a second, so late ticks don't add up to a wrong
		// time.
		const timer = setInterval(() => setNow(Date.now()), 1000);
		return () => clearInterval(timer);
	}, []);
	// Not below zero, should the start time lie ahead of this clock. After 61,500 ms the 61.5
	// seconds are floored to 61 and read 01:01.
	const duration = formatDuration(Math.max(0, Math.floor((now - startTime) / 1000)));
	const style = [styles.time, { color: colors.fontTitlesLabels }];
	return (
		<>
			{/* By itself, so that it stands between the two also from right to left. */}
			<Text style={style}> - </Text>
			<Text numberOfLines={1} style={style}>
				{duration}
			</Text>
		</>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 4 },
	title: { flexDirection: 'row', flexShrink: 1 },
	name: { ...sharedStyles.textSemibold, flexShrink: 1, fontSize: 16 },
	time: { ...sharedStyles.textSemibold, flexShrink: 0, fontSize: 16, fontVariant: ['tabular-nums'] }
});
