import { type Ref, useEffect, useImperativeHandle, useLayoutEffect } from 'react';
import { StyleSheet } from 'react-native';
import { TextInput } from '@/containers/TextInput/TextInput';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { noteWriting } from '@/lib/waits/writing';
import { isTablet } from '@/platform/device';
import { isExternalKeyboardConnected } from '@/platform/input/externalKeyboard';
import { fitInputHeight, GROWING_FIELD } from '@/platform/input/inputText';
import { isWriting, moveFocus } from '@/platform/input/moveFocus';
import { fieldKeys } from '@/platform/input/suggestionList';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { SubscriptionType } from '@/store/enums';
import sharedStyles from '@/theme/sharedStyles';
import { FONT_SCALE_LIMIT } from '@/theme/sizes';
import { useMessageAction } from '../room/messageActionStore';
import { type RoomContextValue, useRoomContext } from '../room/RoomContext';
import { type AutocompleteEntry, NO_AUTOCOMPLETE } from './autocomplete';
import type { ComposerText } from './ComposerText';
import {
	useAutocompleteType,
	useBegun,
	useComposerState,
	useComposerText,
	useMessageComposerApi
} from './composerStore';
import { COMPOSER_INPUT_PLACEHOLDER_MAX_LENGTH, MAX_HEIGHT, MIN_HEIGHT } from './constants';
import { useEmojiKeyboard } from './EmojiKeyboard';
import type { Entry, Selection } from './entry';
import { useAutocompletePick } from './useAutocompletePick';
import { useAutoSaveDraft } from './useAutoSaveDraft';
import { useEditedMessage } from './useEditedMessage';
import { useToolbarEvents } from './useToolbarEvents';
import { useTriggerDetection } from './useTriggerDetection';

/** What the buttons and the paddings take of the window's width, at the usual text size. */
const BESIDE_INPUT = 105;
/** On average, at the usual text size. */
const LETTER_WIDTH = 9;

export interface ComposerInputHandle {
	getTextAndClear(): string;
	/** Without the blanks around it. */
	getText(): string;
	/** Grows with each change that the user makes. */
	countChanges(): number;
	setInput(text: string, selection?: Selection, clearDraft?: boolean): void;
	edit(change: (entry: Entry) => Entry): void;
	onAutocompleteItemSelected(picked: AutocompleteEntry): void;
	focus(): void;
}

interface ComposerInputProps {
	ref: Ref<ComposerInputHandle>;
	/** Is asked first about each key. True when the key was meant for the list of completions. */
	takeKey: (key: string, typed: Entry) => boolean;
}

export function ComposerInput({ ref, takeKey }: ComposerInputProps) {
	const room = useRoomContext();
	const text = useComposerText();
	const getState = useComposerState();
	const begun = useBegun();
	const { setFocused, setAutocompleteParams } = useMessageComposerApi();
	const isCompleting = useAutocompleteType() !== null;
	const { showEmojiKeyboard } = useEmojiKeyboard();
	const navigation = useAppNavigation();
	const { focus, offerFocus } = useStableHandlers({
		// A keyboard would come up over another screen that has been opened meanwhile.
		focus: () => moveFocus(() => (navigation.isFocused() ? text.field.current : null)),
		/** For what may also begin by itself, as a quote does with the draft that has it. */
		offerFocus: () => !isWriting() && focus()
	});

	useLayoutEffect(() => text.show(), [text]);
	const { detectTrigger, closeBesideWord, endTyping } = useTriggerDetection(text);
	const saveMessageDraft = useAutoSaveDraft(text);
	const onAutocompleteItemSelected = useAutocompletePick(text, focus);
	useEditedMessage(text, offerFocus);
	useToolbarEvents(text);
	useFocusOnQuote(offerFocus);
	useCannedResponse(text);
	useEffect(() => {
		if (text.hadFocus) offerFocus();
		return () => {
			text.hadFocus = getState().focused && !begun.getState().recordingAudio;
			setFocused(false);
			setAutocompleteParams(NO_AUTOCOMPLETE);
		};
	}, [begun, getState, offerFocus, setAutocompleteParams, setFocused, text]);

	useImperativeHandle(
		ref,
		() => ({
			getTextAndClear() {
				const { trimmed } = text;
				endTyping();
				text.set('');
				saveMessageDraft();
				return trimmed;
			},
			getText: () => text.trimmed,
			countChanges: () => text.ownChanges,
			setInput(value, selection, clearDraft) {
				text.set(value, selection);
				if (clearDraft) saveMessageDraft();
			},
			edit: change => text.edit(change),
			onAutocompleteItemSelected,
			focus
		}),
		[endTyping, focus, onAutocompleteItemSelected, saveMessageDraft, text]
	);

	const placeholder = placeholderOf(room);
	const mostLetters = useLettersInLine();
	return (
		<TextInput
			ref={text.field}
			multiline
			{...GROWING_FIELD}
			submitBehavior='newline'
			placeholder={shorten(placeholder, mostLetters)}
			accessibilityLabel={placeholder}
			defaultValue=''
			autoCorrect={!isCompleting}
			autoCapitalize={isCompleting ? 'none' : 'sentences'}
			autoComplete='off'
			inputMode={showEmojiKeyboard ? 'none' : undefined}
			{...fieldKeys(key => takeKey(key, text.entry))}
			onChangeText={value => {
				if (!text.typed(value)) return;
				noteWriting();
				detectTrigger();
			}}
			onSelectionChange={({ nativeEvent }) => {
				text.selected(nativeEvent.selection);
				closeBesideWord();
			}}
			// Not at the first touch: the toolbar that comes with the focus would move the field away from the finger.
			onFocus={() => setFocused(true)}
			onBlur={() => {
				// A hardware keyboard moves the focus on to the composer's buttons, which must not go away then.
				if (isExternalKeyboardConnected()) return;
				setFocused(false);
				setAutocompleteParams(NO_AUTOCOMPLETE);
			}}
			onLayout={() => fitInputHeight(text.field.current)}
			style={styles.input}
			testID={`message-composer-input${suffixOf(room)}`}
		/>
	);
}

function placeholderOf({ tmid, room }: RoomContextValue): string {
	if (tmid) return i18n.t('Add_thread_reply');
	if (!room) return '';
	const sign = room.t === SubscriptionType.DIRECT ? '@' : '#';
	return i18n.t('Message_roomname', { roomName: `${sign}${getRoomTitle(room)}` });
}

const shorten = (placeholder: string, mostLetters: number): string =>
	placeholder.length <= mostLetters ? placeholder : `${placeholder.slice(0, mostLetters)}...`;

/** A placeholder of several lines would make the empty field as high as they are. */
function useLettersInLine(): number {
	const { width, fontScale } = useWindowMetrics();
	// The buttons grow along with the letters, up to a limit.
	const beside = BESIDE_INPUT * Math.min(fontScale, FONT_SCALE_LIMIT);
	const inLine = Math.floor((width - beside) / (LETTER_WIDTH * fontScale)) - '...'.length;
	return isTablet ? inLine : Math.min(inLine, COMPOSER_INPUT_PLACEHOLDER_MAX_LENGTH);
}

function suffixOf({ sharing, tmid }: RoomContextValue): string {
	if (sharing) return '-share';
	return tmid ? '-thread' : '';
}

/** Each quote that is added asks for a reply. */
function useFocusOnQuote(focus: () => void): void {
	const { sharing } = useRoomContext();
	const action = useMessageAction();
	useEffect(() => {
		if (!sharing && action?.kind === 'quote') focus();
	}, [action, focus, sharing]);
}

/** A canned response comes back from its screen as a parameter of this one. It counts once. */
function useCannedResponse(text: ComposerText): void {
	const { sharing } = useRoomContext();
	const navigation = useAppNavigation();
	const response = useAppRoute<'RoomView'>().params?.usedCannedResponse;
	useEffect(() => {
		if (!response || sharing) return;
		text.set(response);
		navigation.setParams({ usedCannedResponse: undefined });
	}, [navigation, response, sharing, text]);
}

const styles = StyleSheet.create({
	input: {
		...sharedStyles.textRegular,
		// The cursor and the toolbar show the focus.
		...sharedStyles.withoutFocusRing,
		flex: 1,
		alignSelf: 'stretch',
		minHeight: MIN_HEIGHT,
		maxHeight: MAX_HEIGHT,
		paddingTop: 12,
		paddingBottom: 12,
		fontSize: 16,
		lineHeight: 24,
		textAlignVertical: 'center'
	}
});
