/*
 * Feeds the header from the store: connection, typing names and the other person's presence become
 * its subtitle and status. The caller passes the room's own data, and the size comes from the
 * window.
 */
import { type ComponentProps, memo } from 'react';
import { shallowEqual } from 'react-redux';
import type { Visitor } from '@/database/models/values';
import i18n from '@/i18n';
import { useLanguage } from '@/i18n/useLanguage';
import { STATUS_I18N_KEYS } from '@/lib/statuses';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { SubscriptionType } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';
import { Header } from './Header';

interface RoomHeaderContainerProps
	extends Omit<ComponentProps<typeof Header>, 'status' | 'statusExpiresAt' | 'usersTyping' | 'width' | 'height'> {
	/** The customer of an omnichannel room. */
	visitor?: Visitor | null;
}

/** The title of a room's screen, with what goes on in the room below it. */
export const RoomHeaderContainer = memo(({ visitor, subtitle, ...rest }: RoomHeaderContainerProps) => {
	const { type, roomUserId } = rest;
	const { width, height } = useWindowMetrics();
	// Called for the redraw when the language changes; the texts below are translated while
	// rendering.
	useLanguage();
	// A failed login counts as connecting while the connection stands, because it is tried again.
	const isConnecting = useAppSelector(
		({ meteor, server, login }) => meteor.connecting || server.loading || (login.failure && meteor.connected)
	);
	const isConnected = useAppSelector(({ meteor }) => meteor.connected);
	const usersTyping = useAppSelector(state => state.usersTyping, shallowEqual);
	// Offline, a stored presence would be out of date, so it is dropped and the status line goes
	// empty.
	const presence = useAppSelector(
		({ activeUsers }) =>
			isConnected && type === SubscriptionType.DIRECT && roomUserId ? activeUsers[roomUserId] : undefined,
		shallowEqual
	);

	// Connecting goes before waiting for the network. The notice replaces the topic, but direct
	// messages don't show it.
	const notice = isConnecting ? i18n.t('Connecting') : !isConnected && i18n.t('Waiting_for_network');
	const statusKey = STATUS_I18N_KEYS.get(presence?.status ?? '');
	// An empty text of their own falls back to the translated status, such as "Online".
	const statusText = presence?.statusText || (statusKey && i18n.t(statusKey));
	return (
		<Header
			{...rest}
			width={width}
			height={height}
			usersTyping={usersTyping}
			subtitle={type === SubscriptionType.DIRECT ? statusText : notice || subtitle}
			statusExpiresAt={presence?.statusExpiresAt}
			status={isConnected && type === SubscriptionType.OMNICHANNEL ? visitor?.status : undefined}
		/>
	);
});
RoomHeaderContainer.displayName = 'RoomHeaderContainer';
