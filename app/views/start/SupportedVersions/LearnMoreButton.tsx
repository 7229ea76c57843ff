/*
 * Draws a full-width secondary button that opens the given link, or the page at the build's
 * short-link host when the link is missing or empty. A failure to open is logged and not shown.
 */
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import { SHORT_LINK_HOST } from '@/lib/buildSettings';
import log from '@/lib/log';
import { openUrl } from '@/platform/links';

const LEARN_MORE_URL = `https://${SHORT_LINK_HOST}/i/supported-versions`;

export const LearnMoreButton = ({ link, testID }: { link?: string; testID?: string }) => (
	<Button
		title={i18n.t('Learn_more')}
		type='secondary'
		onPress={() => void openUrl(link || LEARN_MORE_URL).catch(log)}
		style={styles.button}
		testID={testID}
	/>
);

const styles = StyleSheet.create({ button: { alignSelf: 'stretch', marginBottom: 0 } });
