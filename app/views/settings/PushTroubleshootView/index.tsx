/*
 * Puts the three troubleshooting sections together and keeps the state they show up to date. It
 * asks for that state anew on focus and each time the app becomes active while the screen has
 * focus. The sections read the store themselves, so they get no props from here.
 */
import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { useDispatch } from 'react-redux';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { onAppStateChange } from '@/platform/window/appState';
import { initTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { DeviceNotificationSettings } from './DeviceNotificationSettings';
import { NotificationDelay } from './NotificationDelay';
import { PushGatewayConnection } from './PushGatewayConnection';

/** Why notifications may not reach the user, and what can be done about it. */
export function PushTroubleshootView() {
	const dispatch = useDispatch();
	useTitle(i18n.t('Troubleshooting'));
	// What onAppStateChange returns serves as the cleanup, so listening ends when the screen loses
	// focus. Without useCallback each render would pass a new function and run the effect again.
	useFocusEffect(
		useCallback(() => {
			dispatch(initTroubleshootingNotification());
			// The user may come back from the system's settings.
			return onAppStateChange(state => state === 'active' && dispatch(initTroubleshootingNotification()));
		}, [dispatch])
	);
	return (
		<SafeAreaContainer testID='push-troubleshoot-view'>
			<List.Container testID='push-troubleshoot-view-list'>
				<DeviceNotificationSettings />
				<PushGatewayConnection />
				<NotificationDelay />
			</List.Container>
		</SafeAreaContainer>
	);
}
