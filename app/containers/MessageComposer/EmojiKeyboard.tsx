import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';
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

interface EmojiKeyboard {
	showEmojiKeyboard: boolean;
	showEmojiSearchbar: boolean;
	/** The height of the area below the composer, for animated styles. */
	keyboardHeight?: SharedValue<number>;
	openEmojiKeyboard(): void;
	closeEmojiKeyboard(): void;
	openEmojiSearchbar(): void;
	closeEmojiSearchbar(): void;
	/** Closes both. */
	resetKeyboard(): void;
}

const EmojiKeyboardContext = createContext<EmojiKeyboard>({
	showEmojiKeyboard: false,
	showEmojiSearchbar: false,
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
			if (keyboard !== area.value.keyboard) area.value = changeKeyboardArea(area.value, { keyboard });
		}
	);

	// The same for the provider's life, so that a picker drawn in advance stays as it is when it comes into sight.
	const operations = useMemo(() => {
		function change(what: KeyboardAreaChange): void {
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
			openEmojiKeyboard: () => setPicker(true),
			closeEmojiKeyboard: () => setPicker(false),
			openEmojiSearchbar: () => setSearch(true),
			closeEmojiSearchbar: () => setSearch(false),
			resetKeyboard() {
				change('reset');
				setShowEmojiKeyboard(false);
				setShowEmojiSearchbar(false);
			}
		};
	}, [area]);
	const value = useMemo(
		() => ({ ...operations, showEmojiKeyboard, showEmojiSearchbar, keyboardHeight }),
		[operations, showEmojiKeyboard, showEmojiSearchbar, keyboardHeight]
	);

	return <EmojiKeyboardContext value={value}>{children}</EmojiKeyboardContext>;
}

export function useEmojiKeyboard(): EmojiKeyboard {
	const keyboard = useContext(EmojiKeyboardContext);
	const { focus } = useContext(MessageInnerContext);
	const { closeEmojiSearchbar } = keyboard;
	const closeAndFocus = useCallback(() => {
		closeEmojiSearchbar();
		focus();
	}, [closeEmojiSearchbar, focus]);
	return useMemo(() => ({ ...keyboard, closeEmojiSearchbar: closeAndFocus }), [keyboard, closeAndFocus]);
}
