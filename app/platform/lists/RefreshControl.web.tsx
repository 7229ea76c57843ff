/**
 * Loads a list anew: by pulling it down at its top on a touch screen, else by a button below it, where it covers no row.
 * The button also serves the keyboard and screen readers.
 */
import { cloneElement, isValidElement, type PropsWithChildren, useEffect, useEffectEvent, useRef } from 'react';
import { type RefreshControlProps, StyleSheet, View, type ViewStyle } from 'react-native';

// How far the finger has to go, and how far the sign follows it.
const PULL_TO_REFRESH = 96;
const FARTHEST_PULL = 160;

/** Scrolling views and lists wrap themselves in their `refreshControl` and hand it their own style. */
export function RefreshControl(props: PropsWithChildren<RefreshControlProps>) {
	const { refreshing, onRefresh, enabled = true, tintColor, colors, title, accessibilityLabel, testID } = props;
	const frame = useRef<View>(null);
	const refresh = () => {
		if (enabled && !refreshing) onRefresh?.();
	};
	usePull(frame, refresh);

	const { outer, inner } = splitStyle(StyleSheet.flatten(props.style) ?? {});
	const list = isValidElement<{ style: unknown }>(props.children)
		? cloneElement(props.children, { style: [inner, styles.list] })
		: props.children;
	return (
		<View ref={frame} style={[outer, styles.frame]}>
			{list}
			<style href='refresh-control' precedence='medium'>
				{buttonStyle}
			</style>
			{enabled && (
				<button
					type='button'
					className='refresh-control'
					aria-label={accessibilityLabel ?? title ?? 'Refresh'}
					aria-busy={refreshing}
					data-testid={testID}
					style={{ color: String(tintColor ?? colors?.[0] ?? '') || undefined }}
					onClick={refresh}
				>
					<svg viewBox='0 0 24 24' width='20' height='20' fill='none' stroke='currentColor' strokeWidth='2' aria-hidden>
						<path d='M20 12a8 8 0 1 1-2.3-5.6M20 3v4.5h-4.5' strokeLinecap='round' strokeLinejoin='round' />
					</svg>
				</button>
			)}
		</View>
	);
}

function usePull(frame: React.RefObject<View | null>, refresh: () => void): void {
	const onPulled = useEffectEvent(refresh);

	useEffect(() => {
		// In a page the component's ref holds the element itself.
		const element: unknown = frame.current;
		if (!(element instanceof HTMLElement)) return;
		const list = element.firstElementChild;
		let start: number | null = null;
		let distance = 0;

		const begin = ({ touches }: TouchEvent) => {
			const isAtTop = (list?.scrollTop ?? 0) <= 0;
			start = isAtTop && touches.length === 1 ? (touches[0]?.clientY ?? null) : null;
		};
		const pull = (event: TouchEvent) => {
			if (start === null) return;
			distance = Math.min((event.touches[0]?.clientY ?? start) - start, FARTHEST_PULL);
			if (distance <= 0) {
				// The finger went up first, so this is scrolling.
				start = null;
				return;
			}
			if (event.cancelable) event.preventDefault();
			element.style.setProperty('--pull', String(distance / PULL_TO_REFRESH));
		};
		const end = () => {
			if (start !== null && distance >= PULL_TO_REFRESH) onPulled();
			start = null;
			distance = 0;
			element.style.removeProperty('--pull');
		};

		element.addEventListener('touchstart', begin, { passive: true });
		element.addEventListener('touchmove', pull, { passive: false });
		element.addEventListener('touchend', end);
		element.addEventListener('touchcancel', end);
		return () => {
			element.removeEventListener('touchstart', begin);
			element.removeEventListener('touchmove', pull);
			element.removeEventListener('touchend', end);
			element.removeEventListener('touchcancel', end);
		};
	}, [frame]);
}

/** What places the list among its neighbours belongs to the frame around it, the rest to the list. */
function splitStyle(style: ViewStyle): { outer: ViewStyle; inner: ViewStyle } {
	const entries = Object.entries(style);
	const isOuter = ([name]: [string, unknown]) => PLACING.test(name);
	return {
		outer: Object.fromEntries(entries.filter(isOuter)),
		inner: Object.fromEntries(entries.filter(entry => !isOuter(entry)))
	};
}

const PLACING =
	/^(margin|flex(Grow|Shrink|Basis)?$|alignSelf|(min|max)?(width|height)$|position|inset|top|bottom|left|right|start|end|zIndex)/i;

const styles = StyleSheet.create({
	frame: { overflow: 'hidden' },
	list: { flexGrow: 1, flexShrink: 1 }
});

const buttonStyle = `
.refresh-control {
	position: absolute;
	top: 0;
	inset-inline-start: calc(50% - 20px);
	display: grid;
	place-items: center;
	width: 40px;
	height: 40px;
	padding: 0;
	border: 0;
	border-radius: 50%;
	background: light-dark(#ffffff, #353b45);
	color: light-dark(#2f343d, #e4e7ea);
	box-shadow: 0 1px 6px rgba(0, 0, 0, 0.3);
	opacity: min(var(--pull, 0), 1);
	transform: translateY(calc(var(--pull, 0) * 56px - 44px)) rotate(calc(var(--pull, 0) * 270deg));
	pointer-events: none;
	cursor: pointer;
}
.refresh-control[aria-busy='true'] { opacity: 1; transform: translateY(12px); }
.refresh-control[aria-busy='true'] svg { animation: refresh-control 0.9s linear infinite; }
.refresh-control:focus-visible { opacity: 1; transform: translateY(12px); outline: 2px solid currentColor; }
@media (hover: hover) and (pointer: fine) {
	.refresh-control {
		position: static;
		flex: none;
		justify-items: end;
		width: 100%;
		height: 36px;
		padding-inline: 14px;
		border-top: 1px solid light-dark(#ebecef, #33363d);
		border-radius: 0;
		background: none;
		box-shadow: none;
		opacity: 1;
		transform: none !important;
		pointer-events: auto;
	}
	.refresh-control:hover { background: light-dark(#f7f8fa, #1f2329); }
	.refresh-control:focus-visible { outline-offset: -2px; }
}
@keyframes refresh-control { to { transform: rotate(360deg); } }
`;
