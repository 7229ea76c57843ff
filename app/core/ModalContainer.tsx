import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDimmedStrip } from '@/containers/MediaCallHeader/dimming';
import type { useAppNavigation } from '@/lib/navigation/navigationService';
import { followTitle } from '@/lib/navigation/screenTitle';
import { Pressable } from '@/platform/elements/Pressable';
import { useKeyboardState } from '@/platform/input/keyboard';
import { getFocus, holdFocus } from '@/platform/input/pageFocus';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { type ThemeName, themes } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';

const MARGIN = 32;
const BACKDROP_OPACITY = 0.44;

interface ModalContainerProps {
	/** Of the route that holds the sheet. */
	navigation: Pick<ReturnType<typeof useAppNavigation>, 'pop'>;
	theme: ThemeName;
	/** The stack of forms. */
	children: ReactNode;
}

/** The sheet over the rooms list and the open room of a wide tablet. A press beside it closes it with all its screens. */
export function ModalContainer({ navigation, theme, children }: ModalContainerProps) {
	const { height } = useWindowMetrics();
	const keyboard = useKeyboardState();
	const covered = keyboard.isVisible ? keyboard.height : 0;
	const sheet = useRef<View>(null);

	// What had the focus before the first screen of the sheet took it, as such a screen may do when it is mounted.
	const before = useRef(getFocus());
	useEffect(() => holdFocus(sheet.current, sheet.current, before.current), []);

	useDimmedStrip(BACKDROP_OPACITY);
	const [title, setTitle] = useState<string>();
	useEffect(() => followTitle(setTitle), []);

	return (
		<View style={[styles.window, { paddingBottom: covered, backgroundColor: `rgba(0,0,0,${BACKDROP_OPACITY})` }]}>
			<Pressable
				testID='modal-container-backdrop'
				tabIndex={-1}
				aria-hidden
				onPress={() => navigation.pop()}
				style={StyleSheet.absoluteFill}
			/>
			<View
				ref={sheet}
				role='dialog'
				aria-modal
				aria-label={title}
				tabIndex={-1}
				testID='modal-container'
				style={[
					sharedStyles.modalFormSheet,
					styles.sheet,
					{ height: sheetHeight(height - covered), borderColor: themes[theme].strokeLight }
				]}
			>
				{children}
			</View>
		</View>
	);
}

/** `free` is what the keyboard leaves of the window. */
function sheetHeight(free: number): number {
	const { height } = sharedStyles.modalFormSheet;
	return height > free ? free - MARGIN : height;
}

const styles = StyleSheet.create({
	window: { flex: 1, alignItems: 'center', justifyContent: 'center' },
	// In a dark theme the sheet is hardly lighter than what lies behind it.
	sheet: { ...sharedStyles.withoutFocusRing, maxWidth: '100%', borderWidth: 1 }
});
