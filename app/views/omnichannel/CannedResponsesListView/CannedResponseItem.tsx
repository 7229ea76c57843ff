/*
 * Draws one canned response as a card with two targets: the card itself, which opens the detail,
 * and a smaller button that uses the text. The touch area speaks for the whole card: its label
 * joins shortcut, scope and text, while the visible texts are hidden from screen readers so that
 * they are not read twice.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { Tags } from '../Tags';

interface CannedResponseItemProps {
	shortcut: string;
	/** With whom the response is shared, as people call that. */
	scope?: string;
	text: string;
	tags?: readonly string[];
	onPressDetail?: () => void;
	onPressUse?: () => void;
}

export function CannedResponseItem({
	shortcut,
	scope,
	text,
	tags = [],
	onPressDetail = () => {},
	onPressUse = () => {}
}: CannedResponseItemProps) {
	const { colors } = useTheme();
	// The touch area has to come before the content. Later siblings lie above it, which keeps the
	// Use button within reach.
	return (
		<View style={[styles.card, { backgroundColor: colors.surfaceRoom }]}>
			<Touch
				onPress={onPressDetail}
				accessibilityLabel={joinTexts('sentences', `!${shortcut}`, scope, text)}
				accessibilityRole='button'
				rectButtonStyle={StyleSheet.absoluteFill}
				testID={`canned-response-${shortcut}`}
			/>
			<View style={styles.head}>
				<View style={styles.names}>
					<Text numberOfLines={1} aria-hidden style={[styles.shortcut, { color: colors.fontTitlesLabels }]}>
						!{shortcut}
					</Text>
					<Text numberOfLines={1} aria-hidden style={[styles.scope, { color: colors.fontSecondaryInfo }]}>
						{scope}
					</Text>
				</View>
				<Button
					title={i18n.t('Use')}
					type='secondary'
					fontSize={12}
					onPress={onPressUse}
					style={styles.use}
					testID={`canned-response-use-${shortcut}`}
				/>
			</View>
			<Text numberOfLines={2} aria-hidden style={[styles.text, { color: colors.fontDefault }]}>
				“{text}”
			</Text>
			<Tags tags={tags} isLine />
		</View>
	);
}

/**
 * With 'box-none' a container ignores presses but its children still get them, which the Use
 * button inside the head needs. With 'none' the children are left out too, so a press on the names
 * reaches the card.
 */
const styles = StyleSheet.create({
	// What lies above the button that fills the card lets presses through to it.
	card: { minHeight: 117, paddingHorizontal: 16, paddingVertical: 12, gap: 8, pointerEvents: 'box-none' },
	head: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 36, pointerEvents: 'box-none' },
	names: { flex: 1, pointerEvents: 'none' },
	shortcut: { ...sharedStyles.textMedium, fontSize: 14 },
	scope: { ...sharedStyles.textRegular, fontSize: 12 },
	use: { minWidth: 56, minHeight: 28, paddingVertical: 4, paddingHorizontal: 8, marginBottom: 0 },
	text: { ...sharedStyles.textRegular, fontSize: 14, pointerEvents: 'none' }
});
