/*
 * Draws a notified message as a row with picture, name, one line of text and a button to close it.
 * Pressing the row hands the event to `openMessage`, which either dispatches a deep link or goes
 * to the room directly, and then hides the banner. Which way it takes depends on the event's
 * `server` and on the root the app is showing. The name is worked out once and serves as heading,
 * as spoken label and as the room's name on opening.
 */
import { StyleSheet, Text, View } from 'react-native';
import AvatarOfWorkspace from '@/containers/Avatar';
import { Avatar } from '@/containers/Avatar/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { linkToMessage } from '@/notifications/messageLink';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { goRoom } from '@/services/rooms/goRoom';
import type { InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { getStoredLogin } from '@/services/session/storedSession';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { RootEnum, SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { hideNotification } from './banner';

interface NotifierProps {
	readonly notification: InAppNotificationEvent;
	/**
	 * Where true, the row takes half the width and is centred.
	 */
	readonly isMasterDetail: boolean;
}

const HIT_SLOP = 12;

/** A message elsewhere. A press leads to it. */
export function NotifierComponent({ notification, isMasterDetail }: NotifierProps) {
	const { colors } = useTheme();
	const { rowHeight } = useResponsiveLayout();
	const { text = '', avatar, title, payload, isCovered } = notification;
	// `||` lets an empty title fall back as well.
	const name = title || nameOf(notification);
	const testID = `in-app-notification-${text}`;

	function open(): void {
		// Without a payload there is nowhere to go: the press does nothing and the banner stays
		// until it is closed or its time is up.
		if (!payload) return;
		openMessage(notification, name);
		hideNotification();
	}

	return (
		<View
			style={[
				styles.row,
				{ minHeight: rowHeight, backgroundColor: colors.surfaceLight, borderColor: colors.strokeLight },
				isMasterDetail && styles.narrow
			]}
			testID={testID}
		>
			<Touch
				onPress={open}
				hitSlop={HIT_SLOP}
				rectButtonStyle={styles.message}
				style={styles.content}
				underlayColor={colors.surfaceLight}
				accessibilityLabel={joinTexts('value', name, text)}
				testID={testID}
			>
				{!isCovered && <Picture notification={notification} text={avatar || nameOf(notification)} />}
				<View style={styles.texts}>
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{name}
					</Text>
					<Text numberOfLines={1} style={[styles.text, { color: colors.fontTitlesLabels }]}>
						{text}
					</Text>
				</View>
			</Touch>
			<Touch onPress={hideNotification} hitSlop={HIT_SLOP} accessibilityLabel={i18n.t('Close')} style={styles.close}>
				<CustomIcon name='close' size={20} color={colors.fontTitlesLabels} />
			</Touch>
		</View>
	);
}

/** Another workspace has pictures of its own. */
function Picture({ notification: { server, payload }, text }: Pick<NotifierProps, 'notification'> & { text: string }) {
	// Not accessible by itself, because the label of the pressable row already says the name and
	// the text.
	const shown = { text, size: 48, type: payload?.type, rid: payload?.rid, accessible: false };
	if (!server) return <AvatarOfWorkspace {...shown} />;
	// Pictures of another workspace are asked for with the login stored for that workspace, not
	// with the current one. A null id or token is turned into undefined for the props.
	const { id, token } = getStoredLogin(server);
	return <Avatar {...shown} isElsewhere server={server} userId={id ?? undefined} token={token ?? undefined} />;
}

/**
 * A direct message is named after its sender's username, anything else after the room. Gives an
 * empty string when that is missing.
 */
function nameOf({ payload }: InAppNotificationEvent): string {
	const name = payload?.type === SubscriptionType.DIRECT ? payload.sender?.username : payload?.name;
	return name ?? '';
}

/** The rooms of the workspace in use aren't there either while the user adds another one, or shares something. */
const ROOMLESS: readonly RootEnum[] = [RootEnum.ROOT_OUTSIDE, RootEnum.ROOT_SHARE_EXTENSION];

function openMessage({ server, payload }: InAppNotificationEvent, name: string): void {
	if (!payload) return;
	const { _id: messageId, rid, type: t, prid } = payload;
	const { app, server: current } = store.getState();
	// The event's own `server` comes first. Without one, the current workspace is used only in a
	// root without rooms, for instance while another workspace is being added. Otherwise this
	// stays undefined and the room is opened directly below.
	const host = server ?? (app.root && ROOMLESS.includes(app.root) ? current.server : undefined);
	if (host) {
		const link = linkToMessage({ ...payload, host, messageId });
		// If no link can be made, nothing is dispatched, and the return still keeps `goRoom` from
		// looking for a room of another workspace in this one.
		if (link) store.dispatch(deepLinkingOpen(link));
		return;
	}
	// Customers' chats come and go: this one may have been closed since.
	const isMine = t === SubscriptionType.OMNICHANNEL;
	// Nobody waits for this: the banner is hidden while the room is still opening, and a failure
	// goes to the log.
	goRoom({ item: { rid, name, t, prid }, jumpToMessageId: messageId, isMine }).catch(log);
}

/**
 * `minWidth: 0` lets the texts shrink below their natural width, so that a long line is cut short
 * instead of pushing the close button out of the row.
 */
const styles = StyleSheet.create({
	row: {
		flexDirection: 'row',
		alignItems: 'center',
		marginHorizontal: 10,
		marginTop: 10,
		borderWidth: hairlineWidth,
		borderRadius: 4,
		boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)'
	},
	narrow: { width: '50%', alignSelf: 'center' },
	message: { flex: 1, minWidth: 0 },
	content: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 14, paddingVertical: 8 },
	texts: { flex: 1, minWidth: 0 },
	name: { ...sharedStyles.textMedium, fontSize: 17 },
	text: { ...sharedStyles.textRegular, fontSize: 14 },
	close: { padding: 14 }
});
