/*
 * Shows a round share button over the conference and, once pressed, a small menu with the kinds of
 * invitation. A choice closes the menu and hands the call on to `shareGuestLink`, which finds the
 * link and reports to the user by itself. Whether the menu is open is the only state, and it is
 * lost when the parent removes the button while a dialog covers the page.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n, { type MessageKey } from '@/i18n';
import log from '@/lib/log';
import { onBackPress } from '@/platform/input/backButton';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { ConferenceParams } from '../params';
import { shareGuestLink } from './shareGuestLink';

/**
 * `title` is the visible text, the accessibility label and the React key at once, so no two
 * choices may share one.
 */
interface Choice {
	readonly title: MessageKey;
	readonly icon: IconName;
	readonly audioOnly: boolean;
}

export const CHOICES: readonly Choice[] = [
	{ title: 'Share_with_video', icon: 'camera-filled', audioOnly: false },
	{ title: 'Share_audio_only', icon: 'mic', audioOnly: true }
];

/** Floats above the conference's page. */
export function ShareMenu({ call }: { call: ConferenceParams }) {
	const { colors } = useTheme();
	// The button keeps 16 above the safe area: an inset of 34 puts it at 50.
	const { bottom } = useSafeAreaInsets();
	const [isOpen, setIsOpen] = useState(false);
	// While the menu is open, a back press closes it, and `true` marks the press as dealt with.
	// The listener's own remover is the effect's cleanup, so it goes however the menu was closed.
	useEffect(() => {
		if (!isOpen) return undefined;
		return onBackPress(() => {
			setIsOpen(false);
			return true;
		});
	}, [isOpen]);
	return (
		<View style={[styles.place, { bottom: bottom + 16 }]}>
			{isOpen && (
				<View style={[styles.menu, { backgroundColor: colors.surfaceLight }]}>
					{CHOICES.map(({ title, icon, audioOnly }) => (
						<Touch
							key={title}
							accessibilityLabel={i18n.t(title)}
							onPress={() => {
								// Closed first, since finding the link may take a request to the
								// workspace. Nobody awaits the promise, so a failure has to be
								// caught here to reach the log.
								setIsOpen(false);
								shareGuestLink(call, audioOnly).catch(log);
							}}
							style={styles.choice}
						>
							<CustomIcon name={icon} size={20} color={colors.fontDefault} />
							<Text style={[styles.text, { color: colors.fontDefault }]}>{i18n.t(title)}</Text>
						</Touch>
					))}
				</View>
			)}
			<Touch
				accessibilityLabel={i18n.t('Share_call_link')}
				aria-expanded={isOpen}
				onPress={() => setIsOpen(!isOpen)}
				style={[styles.button, { backgroundColor: colors.surfaceLight }]}
				testID='jitsi-share'
			>
				<CustomIcon name='share' size={24} color={colors.fontDefault} />
			</Touch>
		</View>
	);
}

/**
 * `box-none` lets touches on the empty parts of the container through to the page below, while the
 * buttons still take theirs.
 */
const styles = StyleSheet.create({
	place: { position: 'absolute', start: 16, gap: 8, alignItems: 'flex-start', pointerEvents: 'box-none' },
	menu: { borderRadius: 12, overflow: 'hidden', boxShadow: '0 2px 8px rgba(0, 0, 0, 0.3)' },
	choice: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48, paddingHorizontal: 16 },
	text: { ...sharedStyles.textMedium, fontSize: 16 },
	button: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center', borderRadius: 24 }
});
