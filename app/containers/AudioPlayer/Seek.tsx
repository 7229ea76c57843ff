/*
 * Shows how far a sound has played, as a time and as a bar, and lets the user go elsewhere by
 * drag, arrow key or screen reader action. Position and duration come in as shared values, so bar
 * and thumb follow them without a render; only whole seconds go into React state, for the texts.
 * During a drag `held` hides the playing position, and the end of the drag passes the new one to
 * `onChangeTime`.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, {
	clamp,
	type SharedValue,
	useAnimatedReaction,
	useAnimatedStyle,
	useDerivedValue,
	useSharedValue,
	withTiming
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import i18n from '@/i18n';
import { formatTime } from '@/lib/formatTime';
import { Pressable } from '@/platform/elements/Pressable';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { takeTypedKeys } from '@/platform/input/typedKeys';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const THUMB_SEEK_SIZE = 12;
const SEEK_HIT_SLOP = { vertical: 12, horizontal: 8 };
/**
 * So small that the first sideways movement already starts the drag.
 */
const ACTIVE_OFFSET_X = 0.001;
const HELD = { scale: 1.3, duration: 150 };

/** How far a key goes, in seconds. */
const STEP = 5;

interface SeekProps {
	/** In seconds, as is the duration. */
	currentTime: SharedValue<number>;
	duration: SharedValue<number>;
	loaded: boolean;
	/**
	 * Takes milliseconds, while the two shared values count seconds; callers here multiply by 1000
	 * and round.
	 */
	onChangeTime: (millis: number) => void;
}

/** Where the sound is, and a thumb to go elsewhere. Time runs from left to right in every language, as on all players. */
export function Seek({ currentTime, duration, loaded, onChangeTime }: SeekProps) {
	const { colors } = useTheme();
	// `label` is the time in front of the bar: the position, or the whole duration while the
	// position is exactly 0. For a sound of 75.4 seconds it reads 75 at rest and 0 once it has
	// played for 0.4.
	const [seconds, setSeconds] = useState({ position: 0, duration: 0, label: 0 });
	// Starts at 1, and the layout handler replaces a width of 0 by 1, because `onUpdate` divides
	// by it.
	const width = useSharedValue(1);
	const scale = useSharedValue(1);
	// The position at the start of the drag, in seconds. The finger's translation counts from
	// there.
	const grabbed = useSharedValue(0);
	/** Where the finger has dragged the thumb; null while nobody holds it. */
	const held = useSharedValue<number | null>(null);
	const shown = useDerivedValue(() => held.value ?? currentTime.value);
	// Before the duration is known it is 0, and the division would give no usable width.
	const percent = useDerivedValue(() => (duration.value > 0 ? (100 * shown.value) / duration.value : 0));

	// Whole seconds are enough for the texts.
	useAnimatedReaction(
		() => ({
			position: Math.floor(shown.value),
			duration: Math.floor(duration.value),
			label: Math.floor(shown.value || duration.value)
		}),
		(now, before) => {
			// `before` is null on the first run, so the texts are set then. Later runs come as
			// often as the position changes, and without this comparison each would cause a
			// render.
			const isSame =
				now.position === before?.position && now.duration === before.duration && now.label === before.label;
			if (!isSame) scheduleOnRN(setSeconds, now);
		}
	);

	const pan = Gesture.Pan()
		.enabled(loaded)
		.activeOffsetX([-ACTIVE_OFFSET_X, ACTIVE_OFFSET_X])
		.onStart(() => {
			grabbed.value = shown.value;
			// From here on the thumb stays with the finger, though a playing sound goes on
			// changing `currentTime`.
			held.value = shown.value;
			scale.value = withTiming(HELD.scale, { duration: HELD.duration });
			scheduleOnRN(ignoreClickOfDrag);
		})
		.onUpdate(({ translationX }) => {
			// On a track 200 wide, a drag of 50 moves a sound of 60 seconds by 50 * 60 / 200 = 15
			// seconds. The clamp stops it at either end.
			held.value = clamp(grabbed.value + (translationX * duration.value) / width.value, 0, duration.value);
		})
		.onEnd(() => {
			if (held.value === null) return;
			// Has to happen before `onFinalize` clears `held`, or the thumb would jump back to the
			// old position until the next update.
			currentTime.value = held.value;
			scheduleOnRN(onChangeTime, Math.round(held.value * 1000));
		})
		.onFinalize(() => {
			// This also runs for a touch that never became a drag, for which `onEnd` isn't called.
			held.value = null;
			scale.value = withTiming(1, { duration: HELD.duration });
		});

	// Serves keys and screen reader actions, whose handlers stay attached while nothing is loaded;
	// hence the check. In a sound of 60 seconds, 5 back from 3 ends at 0, and 5 on from 58 ends at
	// 60.
	function step(by: number): void {
		if (!loaded) return;
		const to = Math.min(Math.max(currentTime.value + by, 0), duration.value);
		currentTime.value = to;
		onChangeTime(Math.round(to * 1000));
	}

	const playedStyle = useAnimatedStyle(() => ({ width: `${percent.value}%` }));
	const thumbStyle = useAnimatedStyle(() => ({ left: `${percent.value}%` }));
	const dotStyle = useAnimatedStyle(() => ({ transform: [{ scale: scale.value }] }));
	const color = loaded ? colors.buttonBackgroundPrimaryDefault : colors.buttonBackgroundPrimaryDisabled;

	return (
		// Takes the presses that miss the thumb, which would else open the message.
		<Pressable accessible={false} tabIndex={-1} style={[styles.seek, leftToRight]}>
			<Text style={[styles.time, { color: colors.fontDefault }]}>{formatTime(seconds.label)}</Text>
			<View
				style={[styles.track, { backgroundColor: colors.strokeLight }]}
				onLayout={({ nativeEvent }) => {
					width.value = nativeEvent.layout.width || 1;
				}}
			>
				<Animated.View
					style={[styles.played, { backgroundColor: colors.buttonBackgroundPrimaryDefault }, playedStyle]}
				/>
				<GestureDetector gesture={pan}>
					<Animated.View
						accessible
						focusable={loaded}
						accessibilityRole='adjustable'
						accessibilityLabel={i18n.t('Audio')}
						accessibilityState={{ disabled: !loaded }}
						aria-valuemin={0}
						aria-valuemax={seconds.duration}
						aria-valuenow={seconds.position}
						aria-valuetext={formatTime(seconds.position)}
						accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
						onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? STEP : -STEP)}
						{...takeTypedKeys(key => {
							if (key === 'ArrowRight') step(STEP);
							if (key === 'ArrowLeft') step(-STEP);
						})}
						style={[styles.thumb, thumbStyle]}
					>
						<Animated.View style={[styles.dot, { backgroundColor: color }, dotStyle]} />
					</Animated.View>
				</GestureDetector>
			</View>
		</Pressable>
	);
}

/** Not a part of the style sheet, where the browser's kind of it refuses this property. */
const leftToRight = { direction: 'ltr' } as const;

const TRACK_HEIGHT = 4;

/**
 * The thumb's offsets centre it on the track's line. With its padding it is 36 high and 28 wide;
 * `top` is 2 - 6 - 12 = -16, which puts its middle at 2, half the track's height, and `marginLeft`
 * is -14, half its width.
 */
const styles = StyleSheet.create({
	seek: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
	time: { ...sharedStyles.textRegular, fontSize: 12, fontVariant: ['tabular-nums'] },
	track: { flex: 1, height: TRACK_HEIGHT, borderRadius: 2, marginRight: THUMB_SEEK_SIZE / 2 },
	played: { height: TRACK_HEIGHT, borderRadius: 2 },
	// As large as a finger needs it; only the dot inside shows.
	thumb: {
		position: 'absolute',
		top: TRACK_HEIGHT / 2 - THUMB_SEEK_SIZE / 2 - SEEK_HIT_SLOP.vertical,
		marginLeft: -THUMB_SEEK_SIZE / 2 - SEEK_HIT_SLOP.horizontal,
		paddingVertical: SEEK_HIT_SLOP.vertical,
		paddingHorizontal: SEEK_HIT_SLOP.horizontal
	},
	dot: { width: THUMB_SEEK_SIZE, height: THUMB_SEEK_SIZE, borderRadius: THUMB_SEEK_SIZE / 2 }
});
