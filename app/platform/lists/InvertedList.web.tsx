/**
 * A long list that starts at its bottom, with the newest row. It is laid out from the newest row on and turned upside
 * down, each row once more. So the browser counts the scroll position from the newest row, and older rows that come in
 * never change it, not even while the list is being scrolled; scroll anchoring takes care of newer ones. (A column in
 * reverse would do without the turning, but there every page of older rows changes the position, and a browser that
 * scrolls at that moment loses the place.)
 */
import {
	memo,
	type ReactElement,
	useEffect,
	useEffectEvent,
	useImperativeHandle,
	useLayoutEffect,
	useRef,
	useState
} from 'react';
import { dismissKeyboard } from '../input/keyboard';
import { useAfterPicture } from '../window/afterPicture';
import { AT_NEWEST, type InvertedListProps } from './invertedListTypes';
import { moveInList } from './listKeys.web';
import { NearRows } from './nearRows.web';

export { AT_NEWEST, type InvertedListHandle } from './invertedListTypes';

/** How many rows the first picture has at most, and how many the one after it. */
const FIRST_ROWS = 10;
const NEXT_ROWS = 18;
const ESTIMATED_HEIGHT = 60;
/** How long the rows around a target may take to be drawn, in frames. */
const SETTLING_FRAMES = 60;

export function InvertedList<Row extends { readonly id: string }>({
	ref,
	rows,
	before,
	renderRow,
	leastHeightOf,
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
	const scroller = useRef<HTMLElement>(null);
	const [nearRows] = useState(() => new NearRows());
	const reached = useRef({ oldest: '', newest: '' });
	const isTouched = useRef(false);
	const place = useRef<Place>(undefined);
	/** How far the newest end was away when the list moved last. */
	const distance = useRef(0);
	const isCovered = useRef(false);
	const hasRows = rows.length > 0;
	/** Even an empty box takes its time, and nobody sees those further up in the first picture. */
	const isWhole = useAfterPicture(hasRows);

	function look(): void {
		const list = scroller.current;
		const wasCovered = isCovered.current;
		// Another screen may cover this one.
		isCovered.current = !list?.clientHeight;
		if (!list || isCovered.current) return;
		if (wasCovered && keepsPosition) goBackTo(list, place.current);
		place.current = placeOf(list);
		// At the very end the browser would follow what comes in there.
		if (!followsNewest && list.scrollTop < 1) list.scrollTop = 1;
		const { scrollTop } = list;
		distance.current = scrollTop;
		onScroll(scrollTop);

		const near = list.clientHeight / 2;
		const oldest = `${rows.length} ${rows.at(-1)?.id}`;
		const toOldest = list.scrollHeight - list.clientHeight - scrollTop;
		if (rows.length && toOldest <= near && reached.current.oldest !== oldest) {
			reached.current.oldest = oldest;
			onOldestReached();
		}
		const newest = `${followsNewest} ${rows.length} ${rows[0]?.id}`;
		if (scrollTop <= near && reached.current.newest !== newest) {
			reached.current.newest = newest;
			onNewestReached();
		}
	}

	// biome-ignore lint/correctness/useExhaustiveDependencies: it is about a new newest row.
	useLayoutEffect(() => {
		const list = scroller.current;
		// The browser has made room for the new row already, and the list counts as moved by its height.
		if (list && followsNewest && keepsPosition && distance.current <= AT_NEWEST) list.scrollTop = 0;
	}, [rows[0]?.id]);
	useEffect(() => nearRows.observe(scroller.current), [nearRows]);
	useEffect(() => turnWheelAround(scroller.current), []);

	// Before the first picture the question would lay out the new screen twice.
	const lookAgain = useEffectEvent(() => {
		if (hasRows && isWhole) look();
	});
	// Other rows may bring an end near.
	useEffect(() => lookAgain());
	// A covered list has no size.
	useEffect(() => {
		const sizes = new ResizeObserver(() => lookAgain());
		if (scroller.current) sizes.observe(scroller.current);
		return () => sizes.disconnect();
	}, []);

	useImperativeHandle(
		ref,
		() => ({
			scrollToNewest: () => scroller.current?.scrollTo({ top: 0, behavior: 'instant' }),
			scrollToRow(id, edge = 'center') {
				// A list that is covered doesn't go back to its old place afterwards.
				place.current = undefined;
				scrollUntilSettled(scroller.current, id, edge);
				distance.current = scroller.current?.scrollTop ?? 0;
			}
		}),
		[]
	);

	return (
		<section
			ref={scroller}
			data-testid={testID}
			aria-label={accessibilityLabel}
			aria-hidden={isHidden || undefined}
			// biome-ignore lint/a11y/noNoninteractiveTabindex: so that the keyboard can scroll it, and enters it at its end.
			tabIndex={0}
			style={{ ...scrollerStyle, overflowAnchor: keepsPosition ? 'auto' : 'none' }}
			onScroll={look}
			onTouchMove={dismissKeyboard}
			onPointerDown={event => {
				isTouched.current = event.pointerType === 'touch';
			}}
			onMouseDown={event => {
				// Else the text field would lose the focus, what stands below the list would go, and the press miss its target.
				const pressed = isTouched.current ? '[data-row] [tabindex="0"], a' : 'button, a, [role=link]';
				if ((event.target as Element).closest(pressed)) event.preventDefault();
			}}
			onKeyDown={event => moveInList(event.nativeEvent, event.currentTarget, exitFocusId)}
		>
			<div style={followsNewest ? contentStyle : scrollableContentStyle}>
				{(isWhole ? rows : rowsToFill(window.innerHeight, rows, leastHeightOf))
					.map((row, index) => (
						<RowBox
							key={row.id}
							row={row}
							older={rows[index + 1] ?? before}
							renderRow={renderRow as RowBoxProps['renderRow']}
							isDrawnFirst={index < NEXT_ROWS}
							nearRows={nearRows}
						/>
					))
					// In the order in which they are read.
					.reverse()}
			</div>
		</section>
	);
}

/** The row at the list's newer edge, and how much of it lies beyond that. */
interface Place {
	readonly row: HTMLElement;
	readonly beyond: number;
}

/** At the very end there is none: the user wants to see what comes in. */
function placeOf(list: HTMLElement): Place | undefined {
	const rows = list.firstElementChild?.children as HTMLCollectionOf<HTMLElement> | undefined;
	if (!rows || list.scrollTop < 1) return undefined;
	let first = 0;
	let last = rows.length - 1;
	while (first < last) {
		const middle = Math.floor((first + last) / 2);
		if (fromNewest(rows[middle]) > list.scrollTop) first = middle + 1;
		else last = middle;
	}
	const row = rows[first];
	return row && { row, beyond: list.scrollTop - fromNewest(row) };
}

/** The browser keeps in place what is being read, but only while the list shows. */
function goBackTo(list: HTMLElement, place: Place | undefined): void {
	if (place?.row.isConnected) list.scrollTop = fromNewest(place.row) + place.beyond;
}

function fromNewest(row: HTMLElement | undefined): number {
	const newest = row?.parentElement?.lastElementChild as HTMLElement | null | undefined;
	return row && newest ? row.offsetTop - newest.offsetTop : 0;
}

function rowsToFill<Row>(height: number, rows: readonly Row[], leastHeightOf: (row: Row) => number): readonly Row[] {
	let filled = 0;
	let count = 0;
	for (const row of rows.slice(0, FIRST_ROWS)) {
		if (filled >= height) break;
		filled += leastHeightOf(row);
		count++;
	}
	return rows.slice(0, count);
}

/** Touch follows what is seen, but the wheel follows the layout. */
function turnWheelAround(list: HTMLElement | null): (() => void) | undefined {
	const turn = (event: WheelEvent) => {
		// With the control key it zooms.
		if (event.ctrlKey || !event.deltaY) return;
		event.preventDefault();
		list?.scrollBy({ top: -event.deltaY, left: event.deltaX, behavior: 'instant' });
	};
	list?.addEventListener('wheel', turn, { passive: false });
	return () => list?.removeEventListener('wheel', turn);
}

/**
 * In a new list the row may be yet to come. Those on the way are empty boxes at first: as they are drawn they get other
 * heights, and the target moves.
 */
function scrollUntilSettled(list: HTMLElement | null, id: string, block: ScrollLogicalPosition, frames = 0): void {
	if (!list) return;
	const row = list.querySelector(`[data-row="${CSS.escape(id)}"]`);
	const before = row?.getBoundingClientRect().top;
	row?.scrollIntoView({ block, behavior: 'instant' });
	const isSettled = row && frames > 0 && before === row.getBoundingClientRect().top && !hasEmptyBoxInSight(list);
	if (isSettled || frames >= SETTLING_FRAMES) return;
	requestAnimationFrame(() => scrollUntilSettled(list, id, block, frames + 1));
}

function hasEmptyBoxInSight(list: HTMLElement): boolean {
	const { top, bottom } = list.getBoundingClientRect();
	return [...list.querySelectorAll('[data-row]:empty')].some(box => {
		const { top: boxTop, bottom: boxBottom } = box.getBoundingClientRect();
		return boxTop < bottom && boxBottom > top;
	});
}

interface RowBoxProps {
	row: { readonly id: string };
	older?: { readonly id: string };
	renderRow: (row: RowBoxProps['row'], older?: RowBoxProps['older']) => ReactElement;
	isDrawnFirst: boolean;
	nearRows: NearRows;
}

/** Holds a row's place, and the row itself while that is near. */
const RowBox = memo(
	({ row, older, renderRow, isDrawnFirst, nearRows }: RowBoxProps) => {
		const box = useRef<HTMLDivElement>(null);
		const [height, setHeight] = useState(isDrawnFirst || !NearRows.areKnown ? undefined : ESTIMATED_HEIGHT);
		useLayoutEffect(() => nearRows.follow(box.current, setHeight), [nearRows]);
		return (
			<div ref={box} data-row={row.id} style={{ ...upsideDown, flexShrink: 0, height }}>
				{height === undefined && renderRow(row, older)}
			</div>
		);
	},
	(before, now) => before.row === now.row && before.older === now.older && before.renderRow === now.renderRow
);
RowBox.displayName = 'RowBox';

const upsideDown = { transform: 'scaleY(-1)' };

/** The rows stand in the page in the order in which they are read and copied, the newest one last. */
const contentStyle = { display: 'flex', flexDirection: 'column-reverse' } as const;

/** Few rows can leave the very end, too, where the browser would follow what comes in. */
const scrollableContentStyle = { ...contentStyle, justifyContent: 'flex-end', minHeight: 'calc(100% + 1px)' } as const;

const scrollerStyle = {
	...upsideDown,
	flex: 1,
	minHeight: 0,
	overflowX: 'hidden',
	overflowY: 'auto',
	overscrollBehavior: 'contain',
	outlineOffset: -2
} as const;
