/** What the rooms list has in its header. The parts look after themselves, so the header is set only when a search begins or ends. */
import { DrawerActions, useFocusEffect } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { useCallback, useMemo, useRef } from 'react';
import type { View } from 'react-native';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { whileSearching } from '@/containers/SearchHeader';
import { useIsScreenReaderEnabled } from '@/helpers/accessibilityNavigation';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { focusForScreenReader } from '@/platform/accessibility';
import { isKeyboardInUse } from '@/platform/input/externalKeyboard';
import { isFocusFree } from '@/platform/input/pageFocus';
import { whenIdle } from '@/platform/whenIdle';
import { usePermissions } from '@/services/workspace/usePermissions';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { RoomsListHeaderView } from './RoomsListHeaderView';
import { useRoomsSearch } from './roomsSearch';

/**
 * Screen hands this object to navigation.setOptions in a layout effect that runs whenever it is a
 * new one, so without the memo each render of Screen would set the header again. It has to be
 * called below RoomsSearchProvider: elsewhere the context's default says that no search is on, and
 * its functions do nothing.
 */
export function useHeaderOptions(): NativeStackNavigationOptions {
	const { searchEnabled, startSearch, stopSearch, search } = useRoomsSearch();
	return useMemo(
		() =>
			searchEnabled
				? whileSearching({ onSearchChangeText: search, onEscape: stopSearch, testID: 'rooms-list-view-search-input' })
				: {
						// What changes while no search is on, such as the badge, the permissions
						// or the lock-out, is read by hooks inside these components. Read out
						// here, it would have to join the memo's dependencies and would set the
						// header with each change.
						headerLeft: () => <MenuButton />,
						headerTitle: () => <RoomsListHeaderView />,
						headerRight: () => <Buttons onSearch={startSearch} />
					},
		[searchEnabled, startSearch, stopSearch, search]
	);
}

/** Beside the open room there is no place for a drawer: the settings open in its stead. */
function MenuButton() {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const openSettings = useOpenScreen('SettingsView');
	const button = useInitialFocus();
	const badge = useMenuBadge();
	const disabled = useIsShutOut();

	const toggleDrawer = () => navigation.dispatch(DrawerActions.toggleDrawer());
	// On a phone this is the drawer's toggle. Beside an open room it is the opener of the
	// settings, wrapped so that the press event isn't passed on as an argument, or a falsy value
	// when there is no opener, and then the button is left out. The return stands below all hooks,
	// so their order stays the same either way.
	const press = isMasterDetail ? openSettings && (() => openSettings()) : toggleDrawer;
	if (!press) return null;
	return (
		<HeaderButton.Drawer
			ref={button}
			testID='rooms-list-view-sidebar'
			disabled={disabled}
			onPress={press}
			badge={badge}
		/>
	);
}

/** The workspace has to be updated, or the user's password to be changed, before there is anything to do here. */
const useIsShutOut = () =>
	useAppSelector(
		state => state.supportedVersions.status === 'expired' || !!getUserSelector(state).requirePasswordChange
	);

/**
 * A warning about the version outranks the presence cap: with both, the badge has the danger
 * colour, and with the cap alone the colour of disabled presence. With neither there is no badge.
 */
function useMenuBadge() {
	const { colors } = useTheme();
	const isWarned = useAppSelector(state => state.supportedVersions.status === 'warn');
	const hasPresenceCap = useAppSelector(state => state.app.notificationPresenceCap);
	if (!isWarned && !hasPresenceCap) return undefined;
	const color = isWarned ? colors.buttonBackgroundDangerDefault : colors.userPresenceDisabled;
	return () => <HeaderButton.BadgeWarn color={color} />;
}

/**
 * Who comes by keyboard or with a screen reader starts at the screen's first button. Beside an open room, what has lain
 * over both gives the focus back to where it was.
 */
function useInitialFocus() {
	const button = useRef<View>(null);
	const hasScreenReader = useIsScreenReaderEnabled();
	// This runs whenever the screen gains focus, not just on mounting. Without useCallback it
	// would run again after each render and could move the focus while the user is doing
	// something.
	useFocusEffect(
		useCallback(() => {
			// The keyboard is asked about just at this moment, so using one later moves nothing
			// until the screen is focused again. A screen reader that is turned on meanwhile does
			// count, as it is a dependency.
			if (!hasScreenReader && !isKeyboardInUse()) return undefined;
			let isAway = false;
			whenIdle(() => {
				// Both are checked when the app is idle rather than when the screen is focused: by
				// then the user may have left, or something else may have taken the focus. The
				// ref, too, is read late, when the button has been mounted.
				if (!isAway && isFocusFree()) focusForScreenReader(button.current);
			});
			// The idle callback isn't cancelled but finds the flag set and does nothing. Each run
			// has a flag of its own, so coming back quickly doesn't revive the earlier callback.
			return () => {
				isAway = true;
			};
		}, [hasScreenReader])
	);
	return button;
}

/**
 * It stands outside the component so that usePermissions gets the same array with each render.
 */
const CREATE_PERMISSIONS = ['create-c', 'create-p', 'create-team', 'create-d', 'start-discussion'] as const;

/**
 * A button whose screen has no opener is left out, while search stays in place and is merely
 * disabled when the user is shut out. Troubleshooting isn't disabled then.
 */
function Buttons({ onSearch }: { onSearch: () => void }) {
	const { colors } = useTheme();
	const hasPushIssues = useAppSelector(state => state.troubleshootingNotification.issuesWithNotifications);
	const disabled = useIsShutOut();
	// One permission is enough: [false, false, true, false, false] shows the button.
	const mayCreate = usePermissions(CREATE_PERMISSIONS).includes(true);
	const openTroubleshooting = useOpenScreen('PushTroubleshootView');
	const openCreation = useOpenScreen('NewMessageView', 'NewMessageStackNavigator');
	const openDirectory = useOpenScreen('DirectoryView');
	return (
		<HeaderButton.Container>
			{hasPushIssues && openTroubleshooting && (
				<HeaderButton.Item
					iconName='notification-disabled'
					color={colors.fontDanger}
					accessibilityLabel={i18n.t('Troubleshooting')}
					onPress={() => openTroubleshooting()}
					testID='rooms-list-view-push-troubleshoot'
				/>
			)}
			{mayCreate && openCreation && (
				<HeaderButton.Item
					iconName='add'
					disabled={disabled}
					accessibilityLabel={i18n.t('Create_new_channel_team_dm_discussion')}
					onPress={() => {
						logEvent(events.RL_GO_NEW_MSG);
						openCreation();
					}}
					testID='rooms-list-view-create-channel'
				/>
			)}
			<HeaderButton.Item
				iconName='search'
				disabled={disabled}
				accessibilityLabel={i18n.t('Search')}
				onPress={onSearch}
				testID='rooms-list-view-search'
			/>
			{openDirectory && (
				<HeaderButton.Item
					iconName='directory'
					disabled={disabled}
					accessibilityLabel={i18n.t('Directory')}
					onPress={() => {
						logEvent(events.RL_GO_DIRECTORY);
						openDirectory();
					}}
					testID='rooms-list-view-directory'
				/>
			)}
		</HeaderButton.Container>
	);
}
