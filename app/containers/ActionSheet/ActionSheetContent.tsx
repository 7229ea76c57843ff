/*
 * Lays out what a sheet holds below its handle: a list of rows, or whatever children the caller
 * passes. Children of a sheet with a fixed height get a plain container, and everything else goes
 * into a scroll view. The measured height is reported through `onLayout`, and the sheet answers
 * with `scrollEnabled`. Room for the device's bar is made once, by padding under the rows or by a
 * spacer under the children.
 */
import { Fragment, type ReactNode, useMemo } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { ListSeparator } from '@/containers/List/ListSeparator';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { useKeyboardState } from '@/platform/input/keyboard';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useActionSheetItemHeight } from './detents';
import { Item } from './Item';
import type { ActionSheetItem } from './options';

/** Under the Cancel button. */
export const CANCEL_MARGIN_BOTTOM = 12;

interface ActionSheetContentProps {
	/**
	 * If present, even when empty, the children are ignored.
	 */
	options?: ActionSheetItem[];
	hasCancel?: boolean;
	hide: () => void;
	children?: ReactNode;
	/** Reports the height that the content has of its own accord. */
	onLayout: (event: LayoutChangeEvent) => void;
	/** Whether the sheet has a height of its own, into which the children have to fit. */
	hasFixedHeight: boolean;
	/**
	 * Matters only for children in a sheet of fixed height, and `hugContent` overrules it.
	 */
	fullContainer?: boolean;
	hugContent?: boolean;
	scrollEnabled: boolean;
}

export function ActionSheetContent({
	options,
	hasCancel,
	hide,
	children,
	onLayout,
	hasFixedHeight,
	fullContainer,
	hugContent,
	scrollEnabled
}: ActionSheetContentProps) {
	const { colors } = useTheme();
	// No scroll view here, so children that need to scroll must bring their own.
	if (!options && hasFixedHeight)
		return (
			<View
				testID='action-sheet'
				onLayout={onLayout}
				style={fullContainer && !hugContent ? styles.full : styles.fitting}
			>
				<AboveBar>{children}</AboveBar>
			</View>
		);

	// The layout is measured on the inner view, not on the scroll view, so the height reported is
	// that of the whole content, even where part of it is out of sight.
	return (
		<ScrollView
			testID='action-sheet'
			bounces={false}
			scrollEnabled={scrollEnabled}
			nestedScrollEnabled={scrollEnabled}
			keyboardDismissMode='interactive'
			keyboardShouldPersistTaps='handled'
			style={{ backgroundColor: options ? colors.strokeExtraDark : undefined }}
			contentContainerStyle={[styles.content, { backgroundColor: colors.surfaceLight }]}
		>
			<View onLayout={onLayout}>
				{options ? <Rows options={options} hasCancel={hasCancel} hide={hide} /> : <AboveBar>{children}</AboveBar>}
			</View>
		</ScrollView>
	);
}

/** Of the device's own bar, unless the keyboard covers it. */
export function useBarHeight(): number {
	const { bottom } = useSafeAreaInsets();
	return useKeyboardState().isVisible ? 0 : bottom;
}

/** Keeps the content clear of the device's own bar, so that it needn't see to that. */
function AboveBar({ children }: { children: ReactNode }) {
	const insets = useSafeAreaInsets();
	const within = useMemo(() => ({ ...insets, bottom: 0 }), [insets]);
	// Read outside the provider below, so it is still the real inset: with 34 the spacer is 34
	// high and the children see 0.
	const barHeight = useBarHeight();
	return (
		<SafeAreaInsetsContext.Provider value={within}>
			{children}
			<View style={{ height: barHeight }} />
		</SafeAreaInsetsContext.Provider>
	);
}

interface RowsProps {
	options: ActionSheetItem[];
	hasCancel?: boolean;
	hide: () => void;
}

/**
 * Titles serve as keys and have to differ within a list. `useSheetSize` adds a hairline per row,
 * the margin under Cancel and the bar's height to the detent, so spacing changed here must be
 * changed there too.
 */
function Rows({ options, hasCancel, hide }: RowsProps) {
	return (
		<View style={{ paddingBottom: useBarHeight() }}>
			{options.length === 0 && <ListSeparator />}
			{options.map(item => (
				<Fragment key={item.title}>
					<ListSeparator />
					<Item item={item} hide={hide} />
				</Fragment>
			))}
			{hasCancel && <Cancel onPress={hide} />}
		</View>
	);
}

function Cancel({ onPress }: { onPress: () => void }) {
	const { colors } = useTheme();
	// The same height as a row, because `sizeSheet` counts Cancel as one more `itemHeight`.
	const height = useActionSheetItemHeight();
	const text = i18n.t('Cancel');
	return (
		<Touch
			onPress={onPress}
			accessibilityLabel={text}
			style={[styles.cancel, { height, backgroundColor: colors.surfaceHover }]}
		>
			<Text style={[styles.cancelText, { color: colors.fontDefault }]}>{text}</Text>
		</Touch>
	);
}

const styles = StyleSheet.create({
	full: { flex: 1, width: '100%' },
	fitting: { flexShrink: 1 },
	content: { flexGrow: 1 },
	cancel: {
		justifyContent: 'center',
		marginHorizontal: 16,
		marginBottom: CANCEL_MARGIN_BOTTOM,
		borderRadius: 4
	},
	cancelText: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 16 }
});
