/*
 * Draws the twelve telephone keys and sends the pressed one into the call. A key acts as soon as
 * the finger lands: its digit goes to the call store, then come a haptic impact and the tone from
 * the dialpad's context. The caller may pass a lower key height, worked out with `heightOfKeys`;
 * low keys put the letters beside the digit instead of below it.
 */
import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useCallStore } from '@/media-signaling/callStore';
import { Pressable } from '@/platform/elements/Pressable';
import { impact } from '@/platform/haptics';
import sharedStyles from '@/theme/sharedStyles';
import { FONT_SCALE_LIMIT } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { type DialpadKey, useDialpadAudio } from './DialpadContext';

type KeyFace = readonly [digit: DialpadKey, letters: string];

const ROWS: readonly (readonly KeyFace[])[] = [
	[
		['1', ''],
		['2', 'ABC'],
		['3', 'DEF']
	],
	[
		['4', 'GHI'],
		['5', 'JKL'],
		['6', 'MNO']
	],
	[
		['7', 'PQRS'],
		['8', 'TUV'],
		['9', 'WXYZ']
	],
	[
		['*', ''],
		['0', '+'],
		['#', '']
	]
];

/**
 * The default height and the upper limit. Four rows have three gaps, 36 in all: a room of 236
 * gives keys of 50, while a room of 400 would give 91 and is held to 68.
 */
const LARGEST_KEY = 68;
const GAP = 12;
/** A digit with its letters below it. */
const TWO_LINES = 55;

/** So high that all rows have room in this. */
export const heightOfKeys = (room: number): number =>
	Math.min(LARGEST_KEY, (room - (ROWS.length - 1) * GAP) / ROWS.length);

/**
 * Each row is keyed by its first digit, which no other row has.
 */
export const DialpadGrid = ({ keyHeight = LARGEST_KEY }: { keyHeight?: number }) => (
	<View style={styles.grid}>
		{ROWS.map(row => (
			<View key={row[0]?.[0]} style={styles.row}>
				{row.map(([digit, letters]) => (
					<DialpadButton key={digit} digit={digit} letters={letters} height={keyHeight} />
				))}
			</View>
		))}
	</View>
);

interface DialpadButtonProps {
	digit: DialpadKey;
	/** What people read telephone numbers by. */
	letters: string;
	height?: number;
	testID?: string;
}

export function DialpadButton({
	digit,
	letters,
	height = LARGEST_KEY,
	testID = `dialpad-button-${digit}`
}: DialpadButtonProps) {
	const { colors } = useTheme();
	const setDialpadValue = useCallStore(state => state.setDialpadValue);
	const { playTone } = useDialpadAudio();
	// Tells a press that began with a touch, and has been sent already, from one that came alone.
	// Without it each tap would dial twice. A ref is enough, as nothing drawn depends on it.
	const wasTouched = useRef(false);
	// A key of 50 is flat, one of 55 is not. Flat keys share the row's width; the others are at
	// most as wide as they are high, which makes them round.
	const isFlat = height < TWO_LINES;
	const isSign = digit === '*' || digit === '#';

	// Outside a `DialpadProvider` the digit still reaches the store but no tone sounds, because
	// the context's default does nothing.
	function send(): void {
		setDialpadValue(digit);
		impact('medium');
		playTone(digit);
	}

	return (
		<Pressable
			onPressIn={() => {
				wasTouched.current = true;
				send();
			}}
			onPress={() => {
				// A screen reader presses without a touch.
				if (!wasTouched.current) send();
				// Cleared so that a later press without a touch is sent again.
				wasTouched.current = false;
			}}
			accessibilityRole='button'
			accessibilityLabel={letters ? `${digit} ${letters}` : digit}
			testID={testID}
			style={({ pressed }) => [
				styles.key,
				{ height, borderRadius: height / 2 },
				isFlat ? styles.flat : { maxWidth: height },
				{ backgroundColor: pressed ? colors.buttonBackgroundSecondaryPress : colors.buttonBackgroundSecondaryDefault }
			]}
		>
			<Text
				maxFontSizeMultiplier={FONT_SCALE_LIMIT}
				style={[isSign ? styles.sign : styles.digit, { color: colors.fontDefault }]}
			>
				{digit}
			</Text>
			{(isFlat || !isSign) && (
				<Text
					maxFontSizeMultiplier={FONT_SCALE_LIMIT}
					style={[styles.letters, isFlat && styles.besideDigit, { color: colors.fontSecondaryInfo }]}
				>
					{letters}
				</Text>
			)}
		</Pressable>
	);
}

const styles = StyleSheet.create({
	grid: { gap: GAP },
	// Telephones count from left to right everywhere.
	row: { direction: 'ltr', flexDirection: 'row', justifyContent: 'center', gap: 24 },
	key: { flex: 1, alignItems: 'center', justifyContent: 'center' },
	flat: { flexDirection: 'row', gap: 4 },
	digit: { ...sharedStyles.textMedium, fontSize: 24, lineHeight: 28 },
	sign: { ...sharedStyles.textMedium, fontSize: 32, lineHeight: 40 },
	// As wide as the longest, so that the digits stand in line.
	besideDigit: { width: 36 },
	letters: { ...sharedStyles.textRegular, fontSize: 10, lineHeight: 14 }
});
