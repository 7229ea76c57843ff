/*
 * Wraps the sidebar in a panel that follows the drawer's status. Opening it dims the strip, makes
 * the panel reachable, moves the focus in and catches the back button; closing undoes this through
 * the effects' clean-ups and the next render.
 */
import { type DrawerContentComponentProps, useDrawerStatus } from '@react-navigation/drawer';
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDimmedStrip } from '@/containers/MediaCallHeader/dimming';
import i18n from '@/i18n';
import { onBackPress } from '@/platform/input/backButton';
import { getFocus, holdFocus, setReachable } from '@/platform/input/pageFocus';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { SidebarView } from '@/views/rooms/SidebarView';

/** The sidebar as it slides in beside the screen: while it is open, the keyboard and the screen reader are in there. */
export function SidebarDrawer({ navigation, state }: DrawerContentComponentProps) {
	const { colors } = useTheme();
	const isOpen = useDrawerStatus() === 'open';
	useDimmedStrip(isOpen ? colors.backdropOpacity : 0);
	const panel = useRef<View>(null);

	// The drawer keeps its content mounted while closed, so the panel must be made unreachable
	// then. `getFocus()` is read at the moment of opening, to hand over what had the focus before.
	useEffect(() => {
		setReachable(panel.current, isOpen);
		return isOpen ? holdFocus(panel.current, panel.current, getFocus()) : undefined;
	}, [isOpen]);

	useEffect(() => {
		if (!isOpen) return undefined;
		// Listens only while the drawer is open, and returns true to report the press as handled.
		return onBackPress(() => {
			navigation.closeDrawer();
			return true;
		});
	}, [isOpen, navigation]);

	return (
		<View
			ref={panel}
			role='navigation'
			aria-label={i18n.t('Menu')}
			tabIndex={-1}
			style={[styles.panel, { backgroundColor: colors.surfaceRoom }]}
		>
			<SidebarView navigation={navigation} currentScreen={state.routes[state.index]?.name} />
		</View>
	);
}

const styles = StyleSheet.create({ panel: { flex: 1, ...sharedStyles.withoutFocusRing } });
