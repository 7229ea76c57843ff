/*
 * Draws the row with the user's status and decides what a press on it does. As long as the
 * workspace broadcasts presence it leads to StatusView; once that is switched off it opens an
 * alert instead. The mark at the right and the alert share the flag notificationPresenceCap: the
 * mark shows a dot while it is set, and opening the alert clears it.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import { Status } from '@/containers/Status';
import UserPreferences from '@/database/userPreferences';
import i18n from '@/i18n';
import { SHORT_LINK_HOST } from '@/lib/buildSettings';
import log from '@/lib/log';
import { NOTIFICATION_PRESENCE_CAP } from '@/lib/storageKeys';
import { openUrl } from '@/platform/links';
import { alert } from '@/platform/window/alert';
import { setNotificationPresenceCap } from '@/store/actions/app';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { sidebarNavigate } from './sidebarNavigate';

const LEARN_MORE = `https://${SHORT_LINK_HOST}/i/presence-cap-learn-more`;

/** The user's own status and the way to change it, or why the workspace shows nobody's status any more. */
export const CustomStatus = memo(({ routeNames }: { routeNames: ReadonlySet<string> }) => {
	const isAllowed = useAppSelector(({ settings }) => settings.Accounts_AllowUserStatusMessageChange);
	const isPresenceOff = useAppSelector(({ settings }) => Boolean(settings.Presence_broadcast_disabled));
	const status = useAppSelector(state => getUserSelector(state).status);
	// The user's own words are shown untranslated; if empty, the row falls back to the message key
	// Edit_Status, which is translated.
	const statusText = useAppSelector(state => getUserSelector(state).statusText);
	// Switched-off presence wins over the stored status: "away" then becomes "disabled", in the
	// icon as well as in the testID.
	const shown = isPresenceOff ? 'disabled' : (status ?? 'offline');

	// The alert needs no screen, so with presence off the row appears even where StatusView isn't
	// among the routes.
	if (!isAllowed || !(isPresenceOff || routeNames.has('StatusView'))) return null;
	return (
		<>
			<List.Item
				title={statusText || 'Edit_Status'}
				translateTitle={!statusText}
				numberOfLines={statusText ? 1 : undefined}
				left={() => <Status status={shown} size={24} />}
				right={() => <Mark isPresenceOff={isPresenceOff} />}
				onPress={() => (isPresenceOff ? explainMissingPresence() : sidebarNavigate('StatusView'))}
				testID={`sidebar-custom-status-${shown}`}
			/>
			<List.Separator />
		</>
	);
});
CustomStatus.displayName = 'CustomStatus';

function Mark({ isPresenceOff }: { isPresenceOff: boolean }) {
	const { colors } = useTheme();
	const isNew = useAppSelector(({ app }) => app.notificationPresenceCap);
	// The dot comes first, so it replaces the pencil even while presence is on.
	if (isNew) return <View style={[styles.dot, { backgroundColor: colors.userPresenceDisabled }]} />;
	return isPresenceOff ? null : <CustomIcon name='edit' size={20} color={colors.fontTitlesLabels} />;
}

function explainMissingPresence(): void {
	// The store takes the dot away at once; the preference is written along with it so that both
	// hold the same value.
	store.dispatch(setNotificationPresenceCap(false));
	UserPreferences.setBool(NOTIFICATION_PRESENCE_CAP, false);
	alert(
		i18n.t('Presence_Cap_Warning_Title'),
		i18n.t('Presence_Cap_Warning_Description'),
		[
			{ text: i18n.t('Learn_more'), style: 'cancel', onPress: () => void openUrl(LEARN_MORE).catch(log) },
			{ text: i18n.t('Close') }
		],
		{ cancelable: false }
	);
}

const styles = StyleSheet.create({ dot: { width: 10, height: 10, borderRadius: 5 } });
