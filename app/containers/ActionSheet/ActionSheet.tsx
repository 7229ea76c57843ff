import {
	isValidElement,
	type Ref,
	useEffect,
	useImperativeHandle,
	useLayoutEffect,
	useMemo,
	useRef,
	useState
} from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { keepLayout } from '@/lib/navigation/layouts';
import { noteSheet } from '@/lib/navigation/openSheet';
import { Pressable } from '@/platform/elements/Pressable';
import { closesWhileTyping, onBackPress } from '@/platform/input/backButton';
import { useKeyboardState } from '@/platform/input/keyboard';
import { holdFocus, setReachable } from '@/platform/input/pageFocus';
import { hairlineWidth, useWindowMetrics } from '@/platform/window/windowMetrics';
import { MAX_ACTION_SHEET_WIDTH } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { ActionSheetContent, CANCEL_MARGIN_BOTTOM, useBarHeight } from './ActionSheetContent';
import { HANDLE_HEIGHT, useActionSheetDetents, useActionSheetItemHeight } from './detents';
import { Handle } from './Handle';
import type { ActionSheetOptions } from './options';
import { usePresentation } from './usePresentation';
import { useSheetMotion } from './useSheetMotion';

export interface ActionSheetHandle {
	showActionSheet: (options: ActionSheetOptions) => void;
	hideActionSheet: () => void;
}

export function ActionSheet({ ref }: { ref?: Ref<ActionSheetHandle> }) {
	const { phase, opening, show, hide, ...presentation } = usePresentation();
	useImperativeHandle(ref, () => ({ showActionSheet: show, hideActionSheet: hide }), [show, hide]);
	// The start of the app doesn't wait for what moves a sheet: each one brings it.
	return phase !== 'closed' && <Sheet key={opening} isOpen={phase === 'open'} hide={hide} {...presentation} />;
}

interface SheetProps extends Pick<ReturnType<typeof usePresentation>, 'options' | 'focusBefore' | 'hide' | 'dismiss'> {
	/** On its way out a sheet has been answered. Whoever presses twice must not do twice what it offers. */
	isOpen: boolean;
}

function Sheet({ options: request, isOpen, focusBefore, hide, dismiss }: SheetProps) {
	const overlay = useRef<View>(null);
	const handle = useRef<View>(null);
	useEffect(() => {
		const releaseFocus = holdFocus(overlay.current, handle.current, focusBefore.current);
		// The sheet goes with the screen that has opened it, and a call that is being placed with the sheet.
		const releaseLayout = keepLayout();
		const tellClosed = noteSheet();
		// Asked from now on, before the handlers of the screen below.
		const stopListening = onBackPress(() => {
			hide();
			return true;
		});
		return () => {
			releaseFocus();
			releaseLayout();
			stopListening();
			tellClosed();
		};
	}, [focusBefore, hide]);

	const sheet = useRef<View>(null);
	useLayoutEffect(() => setReachable(sheet.current, isOpen), [isOpen]);

	const { colors } = useTheme();
	const [contentHeight, setContentHeight] = useState(0);
	const { heights, hasFixedHeight, scrollEnabled } = useSheetSize(request, contentHeight);
	const { headerHeight = 0, enableContentPanningGesture: isDraggable = true } = request;
	const contentDrags = isDraggable && !scrollEnabled && (!hasFixedHeight || !!request.options);
	const { drag, sheetStyle, backdropStyle } = useSheetMotion({
		isOpen,
		heights,
		isDraggable,
		dragAreaHeight: contentDrags ? undefined : HANDLE_HEIGHT + headerHeight,
		onDismiss: dismiss
	});
	const { height: keyboardHeight } = useKeyboardState();

	return (
		<View
			{...closesWhileTyping}
			ref={overlay}
			role='dialog'
			aria-modal
			aria-label={request.name}
			style={styles.overlay}
		>
			<Animated.View style={[StyleSheet.absoluteFill, backdropStyle]}>
				<Pressable
					// Where the sheet has just got smaller, a second press means what it showed there.
					key={heights.at(-1)}
					// The handle does the same, and is easier to find by keyboard and screen reader.
					aria-hidden
					tabIndex={-1}
					onPress={dismiss}
					style={[styles.backdrop, { backgroundColor: colors.backdropColor }]}
				/>
			</Animated.View>
			<GestureDetector gesture={drag} userSelect='auto' enableContextMenu>
				<Animated.View
					ref={sheet}
					style={[
						styles.sheet,
						{ bottom: keyboardHeight, backgroundColor: colors.surfaceLight },
						!isOpen && styles.answered,
						sheetStyle
					]}
				>
					<Handle ref={handle} onPress={hide} />
					{isValidElement(request.customHeader) && request.customHeader}
					<View style={styles.body}>
						<ActionSheetContent
							options={request.options}
							hasCancel={request.hasCancel}
							hide={hide}
							onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}
							hasFixedHeight={hasFixedHeight}
							fullContainer={request.fullContainer}
							hugContent={request.hugContent}
							scrollEnabled={scrollEnabled}
						>
							{request.children}
						</ActionSheetContent>
					</View>
				</Animated.View>
			</GestureDetector>
		</View>
	);
}

/** Where the sheet rests, in layout units, and whether its rows have to scroll there. */
function useSheetSize(request: ActionSheetOptions, contentHeight: number) {
	const { options, hasCancel, headerHeight = 0, snaps, portraitSnaps, landscapeSnaps } = request;
	const { width, height: windowHeight } = useWindowMetrics();
	const { top } = useSafeAreaInsets();
	const barHeight = useBarHeight();
	const { height: keyboardHeight } = useKeyboardState();
	const chosenSnaps = (windowHeight > width ? portraitSnaps : landscapeSnaps) ?? snaps;
	const hasFixedHeight = !!chosenSnaps?.length;
	const { detents, maxHeight, scrollEnabled } = useActionSheetDetents({
		windowHeight,
		itemHeight: useActionSheetItemHeight(),
		optionsLength: options?.length,
		snaps: chosenSnaps,
		headerHeight,
		hasCancel,
		contentHeight
	});

	// The detent of a list counts its rows alone.
	const rowCount = options?.length ?? 0;
	const besideRows =
		rowCount && !hasFixedHeight && !scrollEnabled
			? rowCount * hairlineWidth + (hasCancel ? CANCEL_MARGIN_BOTTOM : 0) + barHeight
			: 0;
	const room = Math.min(hasFixedHeight ? windowHeight : maxHeight, windowHeight - keyboardHeight - top);
	const heights = useMemo(
		() => detents.map(detent => Math.min(room, detent * windowHeight + besideRows)),
		[detents, windowHeight, besideRows, room]
	);
	// Half a unit is lost where heights are rounded.
	const overflows = HANDLE_HEIGHT + headerHeight + contentHeight > (heights.at(-1) ?? 0) + 0.5;
	return { heights, hasFixedHeight, scrollEnabled: scrollEnabled || overflows };
}

const styles = StyleSheet.create({
	overlay: { ...StyleSheet.absoluteFill, zIndex: 1, overflow: 'hidden' },
	// Lighter than under the loading overlay: the actions concern what lies below.
	backdrop: { flex: 1, opacity: 0.4 },
	sheet: {
		position: 'absolute',
		alignSelf: 'center',
		width: '100%',
		maxWidth: MAX_ACTION_SHEET_WIDTH,
		overflow: 'hidden',
		borderTopLeftRadius: 16,
		borderTopRightRadius: 16
	},
	answered: { pointerEvents: 'none' },
	body: { flex: 1 }
});
