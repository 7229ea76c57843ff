/*
 * Wraps a row's content in a frame that slides sideways over its action buttons. SlidingRow passes
 * its offset to SwipeActions behind the content, and on release the row asks releaseRow where to
 * rest and whether a long swipe has set off an action. The content in front is the press area, and
 * while the row is open a press closes it instead of opening the room.
 */
import { type ReactNode, useCallback } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { Box } from '@/platform/elements/Box';
import { clipped } from '@/platform/elements/clipped';
import { SlidingRow } from '@/platform/lists/SlidingRow';
import { rowActions, shownBeside } from '@/platform/rowAccessibility';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';
import { changeFavorite, changeReadState, hide } from './roomActions';
import { SwipeActions } from './SwipeActions';
import { releaseRow } from './swipe';

interface TouchableProps {
	rid: string;
	isRead: boolean;
	isFavorite: boolean;
	/** The room is the one open beside the list. */
	isFocused?: boolean;
	swipeEnabled?: boolean;
	width: number;
	height: number;
	/** How the content is laid out. */
	style: ViewStyle;
	onPress?: () => void;
	onLongPress?: () => void;
	accessibilityLabel: string;
	accessibilityHint?: string;
	testID?: string;
	children: ReactNode;
}

/** Slides sideways to uncover what can be done to the room. A long swipe does the outermost of it at once. */
export function Touchable({
	rid,
	isRead,
	isFavorite,
	isFocused = false,
	swipeEnabled = true,
	width,
	height,
	style,
	onPress,
	onLongPress,
	children,
	...touch
}: TouchableProps) {
	const { colors } = useTheme();
	const release = useCallback(
		(offset: number, distance: number) => {
			// From left to right, a drag of 199 from the row's place rests at 80 with the read
			// button shown, while one of 200 gives a rest of 0 and 'read'.
			const { rest, action } = releaseRow(offset, distance, isLayoutRTL());
			// Not awaited, so that the resting place can be returned at once. The actions catch
			// and log their own errors, and they look at the stored room instead of the isRead
			// given here.
			if (action) void (action === 'read' ? changeReadState : hide)(rid);
			return rest;
		},
		[rid]
	);
	return (
		<Box style={[clipped, styles.frame, { width, height }]}>
			<SlidingRow
				enabled={swipeEnabled}
				limit={2 * width}
				onRelease={release}
				behind={(shift, { close }) => {
					// Starts the action and closes the row without waiting for the outcome.
					const closeAnd = (act: (rid: string) => Promise<void>) => () => {
						void act(rid);
						close();
					};
					return (
						<SwipeActions
							shift={shift}
							width={width}
							height={height}
							isRead={isRead}
							isFavorite={isFavorite}
							onRead={closeAnd(changeReadState)}
							onFavorite={closeAnd(changeFavorite)}
							onHide={closeAnd(hide)}
						/>
					);
				}}
			>
				{({ isOpen, close }) => {
					// Asks at the moment of the press, not while drawing, so the answer fits where
					// the row is by then.
					const closeOr = (act?: () => void) => () => (isOpen() ? close() : act?.());
					// Serves the 'more' action of assistive technology too, so either way an open
					// row is closed first.
					const longPress = closeOr(onLongPress);
					return (
						<Touch
							{...touch}
							{...shownBeside(isFocused)}
							{...rowActions([{ name: 'more', label: i18n.t('More') }], longPress)}
							onPress={closeOr(onPress)}
							onLongPress={longPress}
							style={[style, { height, backgroundColor: isFocused ? colors.surfaceTint : colors.surfaceRoom }]}
						>
							{children}
						</Touch>
					);
				}}
			</SlidingRow>
		</Box>
	);
}

// The width is the list's at most: one point more, and a browser could scroll the list sideways.
const styles = StyleSheet.create({ frame: { maxWidth: '100%' } });
