/** A long list that starts at its bottom, with the newest row. */
import { useImperativeHandle, useRef } from 'react';
import { FlatList, PixelRatio, View } from 'react-native';
import { InvertedFocus } from './InvertedFocus';
import { AT_NEWEST, type InvertedListProps } from './invertedListTypes';

export { AT_NEWEST, type InvertedListHandle } from './invertedListTypes';

/** How long a row that was never drawn may take to be laid out. */
const LAYOUT_TIME = 100;
const MOST_ATTEMPTS = 10;

/** Android compares it with the scroll position in the screen's own pixels. */
const atNewestInPixels = (): number => PixelRatio.getPixelSizeForLayoutSize(AT_NEWEST);

export function InvertedList<Row extends { readonly id: string }>({
	ref,
	rows,
	before,
	renderRow,
	followsNewest,
	keepsPosition,
	onOldestReached,
	onNewestReached,
	onScroll,
	isHidden,
	exitFocusId,
	accessibilityLabel,
	testID
}: InvertedListProps<Row>) {
	const list = useRef<FlatList<Row>>(null);
	const target = useRef({ id: '', viewPosition: 0, attempts: 0 });

	function scrollToTarget(): void {
		const { id, viewPosition } = target.current;
		// Those that it has now: a place beyond them would end the app.
		const index = Array.from(list.current?.props.data ?? []).findIndex(row => row.id === id);
		if (index >= 0) list.current?.scrollToIndex({ index, viewPosition, animated: false });
	}

	useImperativeHandle(ref, () => ({
		scrollToNewest: () => list.current?.scrollToOffset({ offset: 0, animated: false }),
		scrollToRow(id, place = 'center') {
			// The list is upside down: its end is the upper edge.
			target.current = { id, viewPosition: place === 'center' ? 0.5 : 1, attempts: 0 };
			scrollToTarget();
		}
	}));

	return (
		<InvertedFocus exitFocusId={exitFocusId}>
			<FlatList
				ref={list}
				testID={testID}
				accessibilityLabel={accessibilityLabel}
				data={rows}
				keyExtractor={row => row.id}
				// A cell turns the order of its content round, and a row may be several elements.
				renderItem={({ item, index }) => <View>{renderRow(item, rows[index + 1] ?? before)}</View>}
				inverted
				initialNumToRender={12}
				maxToRenderPerBatch={5}
				windowSize={10}
				onEndReached={onOldestReached}
				onEndReachedThreshold={0.5}
				onStartReached={onNewestReached}
				onStartReachedThreshold={0.5}
				scrollEventThrottle={16}
				onScroll={({ nativeEvent }) => onScroll(nativeEvent.contentOffset.y)}
				onScrollToIndexFailed={({ highestMeasuredFrameIndex }) => {
					// The row is laid out once the list has come near it.
					list.current?.scrollToIndex({ index: highestMeasuredFrameIndex, animated: false });
					if (target.current.attempts++ < MOST_ATTEMPTS) setTimeout(scrollToTarget, LAYOUT_TIME);
				}}
				maintainVisibleContentPosition={
					keepsPosition
						? { minIndexForVisible: 0, autoscrollToTopThreshold: followsNewest ? atNewestInPixels() : undefined }
						: undefined
				}
				keyboardShouldPersistTaps='handled'
				keyboardDismissMode='interactive'
				accessibilityElementsHidden={isHidden}
				importantForAccessibility={isHidden ? 'no-hide-descendants' : 'yes'}
			/>
		</InvertedFocus>
	);
}
