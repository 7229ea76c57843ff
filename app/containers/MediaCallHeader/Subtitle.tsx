/*
 * Draws the small second line of the call bar from the call store. Before the call is active the
 * line names its state; after that it gives the extension and the flags of the other party, if
 * there are any.
 */
import { StyleSheet, Text } from 'react-native';
import { useShallow } from 'zustand/react/shallow';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useCallStore } from '@/media-signaling/callStore';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** How far the call has come, and what the other party does in it. */
export function Subtitle() {
	const { colors } = useTheme();
	// The selector builds a new object each time. useShallow compares the fields instead, without
	// which every result would count as a change.
	const { callState, contact, remoteHeld, remoteMute } = useCallStore(
		useShallow(({ callState, contact, remoteHeld, remoteMute }) => ({ callState, contact, remoteHeld, remoteMute }))
	);
	const flags = joinTexts('details', remoteHeld && i18n.t('On_hold'), remoteMute && i18n.t('Muted'));
	// An active call with extension 101 and a hold reads "101 - " and then the flag. If one part
	// is empty, the filter drops it together with the dash.
	const text =
		callState === 'ringing'
			? i18n.t('Calling')
			: callState === 'active'
				? [contact.sipExtension, flags].filter(Boolean).join(' - ')
				: i18n.t('Connecting');
	if (!text) return null;
	return (
		<Text
			numberOfLines={1}
			testID='call-view-header-subtitle'
			style={[styles.text, { color: colors.fontSecondaryInfo }]}
		>
			{text}
		</Text>
	);
}

const styles = StyleSheet.create({ text: { ...sharedStyles.textRegular, fontSize: 12 } });
