/*
 * Puts the composer together from the input row, quotes and toolbar, with the keyboard area below
 * and the suggestions beside it. The text lives in the store's ComposerText, so it outlasts the
 * input, which gives way to the recorder. Buttons inside reach the input through the operations in
 * MessageInnerContext, the screen around it through the ref. Both use the ComposerInput handle
 * while there is one, and some operations go straight to the field. Small hooks close keyboards or
 * return the focus when a recording starts or ends, or the device is turned.
 */
import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { EmojiPicker } from '@/containers/EmojiPicker';
import log from '@/lib/log';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { DrawnAhead } from '@/platform/elements/DrawnAhead';
import { onBackPress } from '@/platform/input/backButton';
import { isKeyboardInUse } from '@/platform/input/externalKeyboard';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { hairlineWidth, useWindowMetrics } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageAction } from '../room/messageActionStore';
import { Left } from './ActionsButton';
import { FileReceiver } from './attachments/FileReceiver';
import { ComposerInput, type ComposerInputHandle } from './ComposerInput';
import { useComposerText, useFocused, useRecordingAudio } from './composerStore';
import { MESSAGE_COMPOSER_EXIT_FOCUS_NATIVE_ID, MIN_HEIGHT } from './constants';
import { useEmojiKeyboard, useEmojiKeyboardControls } from './EmojiKeyboard';
import { EmojiSearchbar } from './EmojiSearchbar';
import type { Selection } from './entry';
import { emojiKeyboardHeight } from './keyboardArea';
import {
	type CloseEmojiKeyboardAndAction,
	MessageInnerContext,
	type MessageInnerContextValue
} from './MessageInnerContext';
import { Quotes } from './Quotes';
import { Right } from './Right';
import { RecordAudio } from './recording';
import { SendThreadToChannel } from './SendThreadToChannel';
import { Autocomplete, type AutocompleteHandle } from './suggestions/Autocomplete';
import { Toolbar } from './Toolbar';
import { useEmojiEvents } from './useEmojiEvents';
import { useSendMessage } from './useSendMessage';

/** What the screen around the composer can ask of it. */
export interface MessageComposerHandle {
	closeEmojiKeyboardAndAction: CloseEmojiKeyboardAndAction;
	/**
	 * Without the blanks around it, also while a recording has taken the input's place.
	 */
	getText(): string;
	setInput(text: string, selection?: Selection, clearDraft?: boolean): void;
	focus(): void;
}

interface MessageComposerProps {
	ref?: Ref<MessageComposerHandle>;
	/** Stands below everything else in the composer. */
	children?: ReactNode;
}

/**
 * Needs an EmojiKeyboardProvider above it. The default controls do nothing, so without one no
 * picker opens and the keyboard area keeps the height 0.
 */
export function MessageComposer({ ref, children }: MessageComposerProps) {
	const { colors } = useTheme();
	const isEditing = useMessageAction()?.kind === 'edit';
	const isRecording = useRecordingAudio();
	const text = useComposerText();
	const { field } = text;
	const input = useRef<ComposerInputHandle>(null);
	const suggestions = useRef<AutocompleteHandle>(null);
	const height = useSharedValue(0);
	const handleEmojiEvent = useEmojiEvents(input);
	const operations = useOperations(input, field, handleEmojiEvent);
	const { closeEmojiKeyboardAndAction, focus } = operations;
	useFocusAfterRecording(isRecording, focus);
	useRoomForRecorder(isRecording);
	useCloseKeyboardWhenOrientationChanges();

	useImperativeHandle(
		ref,
		() => ({
			closeEmojiKeyboardAndAction,
			getText: () => text.trimmed,
			setInput(value, selection, clearDraft) {
				// During a recording there is no input. The text then goes into ComposerText, and
				// the next field shows it.
				if (input.current) input.current.setInput(value, selection, clearDraft);
				else text.set(value, selection);
			},
			focus
		}),
		[closeEmojiKeyboardAndAction, focus, text]
	);

	const backgroundColor = isEditing ? colors.statusBackgroundWarning2 : colors.surfaceLight;
	return (
		<MessageInnerContext value={operations}>
			<View
				nativeID={MESSAGE_COMPOSER_EXIT_FOCUS_NATIVE_ID}
				testID='message-composer'
				onLayout={({ nativeEvent }) => {
					// A shared value, so a composer that grows with its text hands on its new
					// height without being drawn again for it.
					height.value = nativeEvent.layout.height;
				}}
				style={[styles.content, { backgroundColor, borderTopColor: colors.strokeLight }]}
			>
				{isRecording ? (
					<RecordAudio />
				) : (
					<>
						<View style={styles.row}>
							<Left />
							<ComposerInput ref={input} takeKey={(...pressed) => suggestions.current?.takeKey(...pressed) ?? false} />
							<Right />
						</View>
						<Quotes />
						<Toolbar />
						<OpenSearchbar />
						<SendThreadToChannel />
						{children}
					</>
				)}
			</View>
			<KeyboardArea backgroundColor={backgroundColor} onItemClicked={handleEmojiEvent} />
			{!isRecording && (
				<Autocomplete
					ref={suggestions}
					field={field}
					composerHeight={height}
					onPress={entry => input.current?.onAutocompleteItemSelected(entry)}
				/>
			)}
			<FileReceiver />
		</MessageInnerContext>
	);
}

type EmojiEventHandler = ReturnType<typeof useEmojiEvents>;

interface KeyboardAreaProps {
	backgroundColor: string;
	onItemClicked: EmojiEventHandler;
}

/** Keeps the composer above the soft keyboard, and holds the emoji picker in the keyboard's place. */
function KeyboardArea({ backgroundColor, onItemClicked }: KeyboardAreaProps) {
	const { keyboardHeight } = useEmojiKeyboardControls();
	const { showEmojiKeyboard, showEmojiSearchbar } = useEmojiKeyboard();
	const height = useAnimatedStyle(() => ({ height: keyboardHeight?.value ?? 0 }));
	// Taken from the window and not from the animated height: the picker keeps its size while the
	// area around it opens, and what sticks out is clipped.
	const pickerHeight = emojiKeyboardHeight(useWindowMetrics().height);
	// The search stands in the picker's place, so the picker counts as closed even if
	// showEmojiKeyboard is still true.
	const isOpen = showEmojiKeyboard && !showEmojiSearchbar;
	const [before, setBefore] = useState({ isOpen, closings: 0 });
	// Set while drawing, so React starts over with the new value before it draws the children; the
	// comparison keeps that from repeating. The first opening shows key 0, and closing raises
	// `closings` to 1, which replaces the used picker with a fresh hidden one. The next opening
	// leaves the key at 1 and so shows the one already prepared.
	if (before.isOpen !== isOpen) setBefore({ isOpen, closings: before.closings + (isOpen ? 0 : 1) });
	return (
		<Animated.View style={[styles.clipped, { backgroundColor }, height]}>
			{(isOpen || before.closings > 0) && (
				// Who has opened it once will do so again: the next one is drawn in advance, when there is time.
				<DrawnAhead key={before.closings} isShown={isOpen} height={pickerHeight}>
					<EmojiPicker onItemClicked={onItemClicked} isEmojiKeyboard />
				</DrawnAhead>
			)}
		</Animated.View>
	);
}

/** Back leads out of the search before it leads out of the room. */
function OpenSearchbar() {
	const { showEmojiSearchbar } = useEmojiKeyboard();
	const { resetKeyboard } = useEmojiKeyboardControls();
	useEffect(() => {
		if (!showEmojiSearchbar) return;
		return onBackPress(() => {
			// Closes the picker as well, while the search bar's own back button closes only the
			// search.
			resetKeyboard();
			return true;
		});
	}, [showEmojiSearchbar, resetKeyboard]);
	return showEmojiSearchbar && <EmojiSearchbar />;
}

/** They stay the same for the composer's life, so that no button is drawn again because of them. */
function useOperations(
	input: { readonly current: ComposerInputHandle | null },
	field: { readonly current: TextInput | null },
	handleEmojiEvent: EmojiEventHandler
): MessageInnerContextValue {
	// Called outside the context that these operations fill, so only resetKeyboard is taken, which
	// needs no focus from there.
	const { resetKeyboard } = useEmojiKeyboardControls();
	const focused = useFocused();
	const handleSendMessage = useSendMessage(input);

	return useStableHandlers<MessageInnerContextValue>({
		sendMessage() {
			// Not waited for, so that the focus is set within the same press; a failure goes to
			// the log.
			handleSendMessage().catch(log);
			// Pressed with a hardware keyboard, the send button has the focus, and it goes away with the text.
			if (focused && !field.current?.isFocused()) field.current?.focus();
		},
		onEmojiSelected: emoji => handleEmojiEvent('emojiPressed', emoji),
		closeEmojiKeyboardAndAction(action, ...params) {
			// Comes before the action, so that it can't close what the action opens.
			resetKeyboard();
			action?.(...params);
		},
		// Goes through the input's handle, while takeFocus asks the field directly. Both do
		// nothing while there is no input.
		focus: () => input.current?.focus(),
		takeFocus: () => field.current?.focus()
	});
}

/** Who uses a keyboard goes on where they were. For others it would only open one. */
function useFocusAfterRecording(isRecording: boolean, focus: () => void): void {
	// Starts with the present value, so mounting never counts as the end of a recording. Only a
	// change from true to false does, and by then the input is mounted again and can take the
	// focus.
	const before = useRef(isRecording);
	useEffect(() => {
		if (before.current && !isRecording && isKeyboardInUse()) focus();
		before.current = isRecording;
	}, [isRecording, focus]);
}

/** The recorder takes no emoji, and has no button that closes their keyboard. */
function useRoomForRecorder(isRecording: boolean): void {
	const { resetKeyboard } = useEmojiKeyboardControls();
	useEffect(() => {
		if (isRecording) resetKeyboard();
	}, [isRecording, resetKeyboard]);
}

function useCloseKeyboardWhenOrientationChanges(): void {
	const { width, height } = useSafeAreaFrame();
	// Only a change between upright and wide counts: from 400 × 800 to 800 × 400 the keyboard
	// closes, from 400 × 800 to 400 × 700 it stays. A square counts as wide.
	const isPortrait = width < height;
	const before = useRef(isPortrait);
	useEffect(() => {
		if (before.current === isPortrait) return;
		before.current = isPortrait;
		dismissKeyboard();
	}, [isPortrait]);
}

const styles = StyleSheet.create({
	// Above the keyboard of a small phone a long text gives way to the buttons below it.
	content: { flexShrink: 1, minHeight: MIN_HEIGHT, paddingHorizontal: 16, borderTopWidth: hairlineWidth },
	row: { flexDirection: 'row', alignItems: 'flex-end', flexShrink: 1, minHeight: MIN_HEIGHT },
	clipped: { overflow: 'hidden' }
});
