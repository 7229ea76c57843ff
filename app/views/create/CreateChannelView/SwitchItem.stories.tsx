/*
 * Shows a switch row whose label has no translation, to see how a bare message key looks beside a
 * translated hint.
 */
import { StyleSheet, View } from 'react-native';
import type { MessageKey } from '@/i18n';
import type { StoryGroup } from '@/stories/storyFile';
import { SwitchItem } from './SwitchItem';

export default { title: 'SwitchItem' } satisfies StoryGroup;

/** No language has it, so its key is what shows. */
const MISSING = 'Onboarding_title' as MessageKey;

/**
 * The value is fixed and the handler empty, so pressing the switch changes nothing.
 */
export const Switch = () => (
	<View style={styles.wrapper}>
		<SwitchItem id='switch-id' label={MISSING} hint='Read_only_hint' value={false} onValueChange={() => {}} />
	</View>
);

const styles = StyleSheet.create({ wrapper: { flex: 1, padding: 16 } });
