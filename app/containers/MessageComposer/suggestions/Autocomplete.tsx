import { type Ref, type RefObject, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { FlatList, StyleSheet, type TextInput, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import i18n from '@/i18n';
import { focusForScreenReader } from '@/platform/accessibility';
import { onBackPress } from '@/platform/input/backButton';
import { isExternalKeyboardConnected } from '@/platform/input/externalKeyboard';
import { keepsFocus } from '@/platform/input/keepFocus';
import { listProps, nameChosenSuggestion } from '@/platform/input/suggestionList';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { useRoomContext } from '../../room/RoomContext';
import { type AutocompleteEntry, isStillMeant, NO_AUTOCOMPLETE, NO_CANNED_RESPONSES } from '../autocomplete';
import { useAutocompleteParams, useMessageComposerApi } from '../composerStore';
import { useEmojiKeyboardControls } from '../EmojiKeyboard';
import type { Entry } from '../entry';
import { AutocompleteItem, ROW_HEIGHT } from './AutocompleteItem';
import { AutocompletePreview } from './AutocompletePreview';
import { useAutocomplete } from './useAutocomplete';

export interface AutocompleteHandle {
	/** A key that is pressed in the field. True when it was meant for the list. */
	takeKey(key: string, typed: Entry): boolean;
}

interface AutocompleteProps {
	ref: Ref<AutocompleteHandle>;
	/** Whose word is completed. It keeps the focus. */
	field: RefObject<TextInput | null>;
	composerHeight: SharedValue<number>;
	onPress: (entry: AutocompleteEntry) => void;
}

/**
 * Floats above the composer while the word that is being typed can be completed. It is a part of the room, not of the
 * composer: outside the bounds of what it belongs to, Android doesn't let a list scroll.
 */
export function Autocomplete({ ref, field, composerHeight, onPress }: AutocompleteProps) {
	const { keyboardHeight } = useEmojiKeyboardControls();
	const place = useAnimatedStyle(() => ({
		bottom: (keyboardHeight?.value ?? 0) + composerHeight.value - OVERLAP
	}));
	const { colors } = useTheme();
	const { left, right } = useSafeAreaInsets();
	const { fontScale } = useWindowMetrics();
	const params = useAutocompleteParams();
	const { setAutocompleteParams } = useMessageComposerApi();
	const entries = useAutocomplete();
	const list = useRef<FlatList<AutocompleteEntry>>(null);
	const [chosenId, choose] = useState<string>();
	const options = entries.filter(({ type }) => type !== 'loading');
	const chosen = options.find(({ id }) => id === chosenId) ?? (isFirstChosen(params) ? options[0] : undefined);
	const isShown = params.type !== null && entries.length > 0;
	useNotice(isShown && options.some(({ id }) => id !== NO_CANNED_RESPONSES), field);

	useEffect(() => nameChosenSuggestion(field.current, isShown, isShown ? chosen?.id : undefined));
	useEffect(() => {
		if (!isShown) return choose(undefined);
		return onBackPress(() => {
			setAutocompleteParams(NO_AUTOCOMPLETE);
			return true;
		});
	}, [isShown, setAutocompleteParams]);

	useImperativeHandle(ref, () => ({
		takeKey(key, typed) {
			if (!isShown) return false;
			if (key === 'Escape') {
				setAutocompleteParams(NO_AUTOCOMPLETE);
				return true;
			}
			if (key === 'ArrowDown' || key === 'ArrowUp') {
				const step = key === 'ArrowDown' ? 1 : -1;
				const place = chosen ? options.indexOf(chosen) + step : Math.min(step, 0);
				const next = options.at(place % options.length);
				choose(next?.id);
				if (next) list.current?.scrollToIndex({ index: entries.indexOf(next), viewPosition: 0.5, animated: false });
				return true;
			}
			if (!chosen || (key !== 'Enter' && key !== 'Tab') || !isStillMeant(chosen, params, typed)) return false;
			onPress(chosen);
			return true;
		}
	}));

	if (!isShown) return null;
	const isStrip = params.type === '/preview';
	const height = ROW_HEIGHT * fontScale;
	const Item = isStrip ? AutocompletePreview : AutocompleteItem;
	return (
		<Animated.View style={[styles.room, place, { left: left || MARGIN, right: right || MARGIN }]}>
			<View
				{...keepsFocus}
				style={[styles.card, { backgroundColor: colors.surfaceLight, borderColor: colors.strokeLight }]}
			>
				<FlatList
					{...listProps(i18n.t('Suggestions'))}
					ref={list}
					key={isStrip ? 'strip' : 'rows'}
					horizontal={isStrip}
					data={entries}
					keyExtractor={({ id }) => id}
					renderItem={({ item }) => <Item entry={item} isChosen={item === chosen} onPress={onPress} />}
					extraData={chosen}
					getItemLayout={isStrip ? undefined : (_, index) => ({ length: height, offset: height * index, index })}
					onScrollToIndexFailed={() => {}}
					keyboardShouldPersistTaps='always'
					contentContainerStyle={isStrip && styles.strip}
					testID='autocomplete'
				/>
			</View>
		</Animated.View>
	);
}

/**
 * Who has no hardware keyboard expects a new line from the return key. So does who ends the line with an emoticon, of
 * which many are a colon with signs and a letter.
 */
const isFirstChosen = ({ type, text }: { type: string | null; text: string }): boolean =>
	isExternalKeyboardConnected() && (type !== ':' || /[\p{L}\d]{2}|^[+-]1/u.test(text));

/** Takes the messages below the list out of a screen reader's way, and says that there is one. */
function useNotice(isShown: boolean, field: RefObject<TextInput | null>): void {
	const { updateAutocompleteVisible } = useRoomContext();
	useEffect(() => {
		if (!isShown) return;
		updateAutocompleteVisible?.(true);
		// They may come late, when the user writes elsewhere.
		if (field.current?.isFocused()) focusForScreenReader(field.current);
		return () => updateAutocompleteVisible?.(false);
	}, [field, isShown, updateAutocompleteVisible]);
}

const MARGIN = 8;
const OVERLAP = 4;
const MAX_HEIGHT = 216;

const styles = StyleSheet.create({
	/** All that the room has above the composer: a phone on its side has little. */
	room: { position: 'absolute', top: 0, justifyContent: 'flex-end', pointerEvents: 'box-none' },
	card: {
		flexShrink: 1,
		minHeight: ROW_HEIGHT,
		maxHeight: MAX_HEIGHT,
		borderWidth: StyleSheet.hairlineWidth,
		borderRadius: 4,
		boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)',
		overflow: 'hidden'
	},
	strip: { gap: 8, padding: 8 }
});
