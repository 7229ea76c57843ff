/*
 * Keeps two accounts of what stands below the composer: React state says whether picker and search
 * are shown, and a shared value yields the height of the area. Each control changes both, so that
 * what is drawn and the height it gets agree. The soft keyboard's height goes into the shared
 * value alone, so its movement sets no React state here. Components read the state with one hook
 * and take the controls with the other, which also makes closing the search give the focus back.
 */
import { createContext, type ReactNode, useContext, useMemo, useState } from 'react';
import { type SharedValue, useAnimatedReaction, useDerivedValue, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKeyboardHeight } from '@/platform/input/keyboardHeight';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import {
	CLOSED,
	changeKeyboardArea,
	type KeyboardArea,
	type KeyboardAreaChange,
	keyboardAreaHeight
} from './keyboardArea';
import { MessageInnerContext } from './MessageInnerContext';

interface EmojiKeyboardState {
	showEmojiKeyboard: boolean;
	showEmojiSearchbar: boolean;
}

interface EmojiKeyboardControls {
	/** The height of the area below the composer, for animated styles. */
	keyboardHeight?: SharedValue<number>;
	openEmojiKeyboard(): void;
	closeEmojiKeyboard(): void;
	openEmojiSearchbar(): void;
	closeEmojiSearchbar(): void;
	/** Closes both. */
	resetKeyboard(): void;
}

const StateContext = createContext<EmojiKeyboardState>({ showEmojiKeyboard: false, showEmojiSearchbar: false });

// They stay the same for the provider's life: who only needs them isn't drawn again when the keyboard opens.
const ControlsContext = createContext<EmojiKeyboardControls>({
	// Without a provider these calls do nothing, and keyboardHeight is missing, for which the
	// composer's keyboard area takes 0.
	openEmojiKeyboard() {},
	closeEmojiKeyboard() {},
	openEmojiSearchbar() {},
	closeEmojiSearchbar() {},
	resetKeyboard() {}
});

/** The emoji picker that can stand in the place of the soft keyboard, and the search that can stand in the picker's. */
export function EmojiKeyboardProvider({ children }: { children: ReactNode }) {
	const { bottom: inset } = useSafeAreaInsets();
	const { height } = useWindowMetrics();
	const [showEmojiKeyboard, setShowEmojiKeyboard] = useState(false);
	const [showEmojiSearchbar, setShowEmojiSearchbar] = useState(false);
	const softKeyboardHeight = useKeyboardHeight();
	const area = useSharedValue<KeyboardArea>(CLOSED);
	const keyboardHeight = useDerivedValue(() => keyboardAreaHeight(area.value, { inset, height }), [inset, height]);

	useAnimatedReaction(
		() => softKeyboardHeight.value,
		keyboard => {
			// An equal height is passed over, so the area gets a new value only when the keyboard
			// has moved.
			if (keyboard !== area.value.keyboard) area.value = changeKeyboardArea(area.value, { keyboard });
		}
	);

	const controls = useMemo((): EmojiKeyboardControls => {
		function change(what: KeyboardAreaChange): void {
			// Each change starts from the area as the one before left it, so a picker change and a
			// search change right after each other both count. Reading area.value here instead
			// could give an older one.
			area.modify(current => {
				'worklet';
				return changeKeyboardArea(current, what) as typeof current;
			});
		}
		function setPicker(picker: boolean): void {
			change({ picker });
			setShowEmojiKeyboard(picker);
		}
		function setSearch(search: boolean): void {
			change({ search });
			setShowEmojiSearchbar(search);
		}
		return {
			keyboardHeight,
			openEmojiKeyboard: () => setPicker(true),
			closeEmojiKeyboard: () => setPicker(false),
			openEmojiSearchbar: () => setSearch(true),
			closeEmojiSearchbar: () => setSearch(false),
			resetKeyboard() {
				// One change for both, so no height is worked out for a state in which only one of
				// them is closed.
				change('reset');
				setShowEmojiKeyboard(false);
				setShowEmojiSearchbar(false);
			}
		};
	}, [area, keyboardHeight]);
	const state = useMemo(() => ({ showEmojiKeyboard, showEmojiSearchbar }), [showEmojiKeyboard, showEmojiSearchbar]);

	return (
		<ControlsContext value={controls}>
			<StateContext value={state}>{children}</StateContext>
		</ControlsContext>
	);
}

export const useEmojiKeyboard = (): EmojiKeyboardState => useContext(StateContext);

export function useEmojiKeyboardControls(): EmojiKeyboardControls {
	const controls = useContext(ControlsContext);
	const { focus } = useContext(MessageInnerContext);
	return useMemo(() => {
		// Only this way out of the search moves the focus; resetKeyboard is passed on as it is.
		function closeEmojiSearchbar(): void {
			controls.closeEmojiSearchbar();
			focus();
		}
		return { ...controls, closeEmojiSearchbar };
	}, [controls, focus]);
}
