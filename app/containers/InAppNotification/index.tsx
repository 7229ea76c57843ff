import { useEffect } from 'react';
import { useMasterDetail } from '@/helpers/masterDetail';
import log from '@/lib/log';
import { isRoomCovered, NavigationService } from '@/lib/navigation/navigationService';
import EventEmitter from '@/lib/signals/EventEmitter';
import { coverNotification } from '@/notifications/coverNotification';
import { isReadingOlder } from '@/services/messages/reading/readingOlder';
import { INAPP_NOTIFICATION_EMITTER, type InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { isLockOpen } from '@/services/session/localAuthentication';
import { setInAppFeedback } from '@/store/actions/inAppFeedback';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { BannerHost } from './BannerHost';
import { hideNotification, showBanner } from './banner';
import { NotifierComponent } from './NotifierComponent';
import { speak } from './speech';

export { hideNotification } from './banner';

const USUAL_TIME = 3000;
const CONFERENCE = 'JitsiMeetView';

/** Tells of messages while the app is in front, where the system shows no notifications. */
export function InAppNotification() {
	const server = useAppSelector(state => state.server.server);
	// What it leads to is elsewhere once the user has gone on to another workspace.
	// biome-ignore lint/correctness/useExhaustiveDependencies: the change itself is what counts.
	useEffect(() => hideNotification, [server]);

	useEffect(() => EventEmitter.on(INAPP_NOTIFICATION_EMITTER, hear), []);
	return <BannerHost />;
}

function hear(notification: InAppNotificationEvent): void {
	const { app, server } = store.getState();
	// The workspace in use has been unlocked, unless the user is adding another one.
	const elsewhere = notification.server ?? (app.root === RootEnum.ROOT_OUTSIDE && server.server);
	if (notification.payload && elsewhere) coverNotification(notification, elsewhere).then(tell).catch(log);
	else tell(notification);
}

function tell(notification: InAppNotificationEvent): void {
	const { app, room } = store.getState();
	const { payload, server, customNotification, customComponent: Custom } = notification;
	if (!app.ready || !app.foreground) return;
	if (!payload && !customNotification) return;
	// Behind the screen lock nobody would see it, but a screen reader would read it to whoever is there.
	if (payload && !isLockOpen()) return;
	// Nobody in a conference is to be disturbed.
	if (NavigationService.getCurrentRoute()?.name === CONFERENCE) return;
	// Calls have a banner of their own, but those of another workspace ring only there.
	if (payload?.message?.t === 'videoconf' && !server) return;

	// Rooms of two workspaces may have the same id.
	const isOpen =
		payload?.rid && !server && payload.rid === room.subscribedRoom && !isRoomCovered(payload.rid, payload.tmid);
	if (isOpen && !isReadingOlder(payload.tmid ?? payload.rid)) {
		if (payload._id) store.dispatch(setInAppFeedback(payload._id));
		return;
	}
	// A screen reader tells of whatever comes into the open room.
	if (!isOpen) speak(notification);
	showBanner({
		content: Custom ? <Custom notification={notification} /> : <MessageBanner notification={notification} />,
		duration: notification.customTime ?? USUAL_TIME,
		hideOnPress: notification.hideOnPress ?? false,
		swipeEnabled: notification.swipeEnabled ?? true,
		isWarning: notification.isWarning
	});
}

const MessageBanner = ({ notification }: { notification: InAppNotificationEvent }) => (
	<NotifierComponent notification={notification} isMasterDetail={useMasterDetail()} />
);
