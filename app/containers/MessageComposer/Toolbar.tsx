/*
 * Puts together the row of tools below the input, which has three faces: the usual buttons, the
 * text styles, and the way back from the emoji keyboard. Which one shows follows from the
 * composer's state and the emoji keyboard's, and the buttons switch between them by changing that
 * state. Mentions and text styles don't reach the input directly but go out as events on the
 * shared emitter.
 */
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconName } from '@/containers/CustomIcon';
import type { MessageKey } from '@/i18n';
import { emitter } from '@/lib/signals/emitter';
import { keepsFocus } from '@/platform/input/keepFocus';
import { hideKeyboard, showKeyboard } from '@/platform/input/keyboard';
import { useRoomContext } from '../room/RoomContext';
import { ActionsButton } from './ActionsButton';
import { BaseButton } from './BaseButton';
import { CancelEdit, MicOrSendButton } from './buttons';
import { useFocused, useMessageComposerApi, useShowMarkdownToolbar } from './composerStore';
import type { MarkdownStyle } from './constants';
import { useEmojiKeyboard, useEmojiKeyboardControls } from './EmojiKeyboard';
import { MessageInnerContext } from './MessageInnerContext';

/**
 * The order here is the order on the screen. `style` is also what the 'addMarkdown' event carries
 * and the end of the button's test id.
 */
const styleButtons: { style: MarkdownStyle; icon: IconName; accessibilityLabel: MessageKey }[] = [
	{ style: 'bold', icon: 'bold', accessibilityLabel: 'Bold' },
	{ style: 'italic', icon: 'italic', accessibilityLabel: 'Italic' },
	{ style: 'strike', icon: 'strike', accessibilityLabel: 'Strikethrough' },
	{ style: 'code', icon: 'code', accessibilityLabel: 'Inline_code' },
	{ style: 'code-block', icon: 'code-block', accessibilityLabel: 'Code_block' }
];

/** The row below the input while the composer has the focus or the emoji keyboard is open. */
export function Toolbar() {
	const focused = useFocused();
	const showMarkdownToolbar = useShowMarkdownToolbar();
	const { showEmojiKeyboard, showEmojiSearchbar } = useEmojiKeyboard();
	const { sharing } = useRoomContext();
	// The emoji search hides the row even when the composer has the focus.
	if (showEmojiSearchbar || !(focused || showEmojiKeyboard)) return null;
	// With the emoji keyboard open the actions button is there in any case; otherwise the text
	// styles or sharing take it away.
	const hasActions = showEmojiKeyboard || !(showMarkdownToolbar || sharing);
	return (
		// Also beside the buttons, where one that has just gone may still be pressed.
		<View {...keepsFocus} style={styles.row}>
			<View style={styles.tools}>
				{/* It stays as the emoji keyboard opens, and needn't ask the database for the user's rights again. */}
				{hasActions && <ActionsButton />}
				{showEmojiKeyboard && <EmojiKeyboard />}
				{!showEmojiKeyboard && (showMarkdownToolbar ? <Markdown /> : <Default />)}
			</View>
			{!showEmojiKeyboard && <CancelEdit />}
			<MicOrSendButton />
		</View>
	);
}

function Default() {
	const { setMarkdownToolbar } = useMessageComposerApi();
	const { openEmojiKeyboard } = useEmojiKeyboardControls();
	return (
		<>
			<BaseButton
				onPress={() => {
					// The emoji keyboard is marked as open first. Should the input lose the focus
					// as the system keyboard hides, the row still has a reason to stay.
					openEmojiKeyboard();
					hideKeyboard();
				}}
				icon='emoji'
				accessibilityLabel='Emoji_selector'
				testID='message-composer-open-emoji'
			/>
			<BaseButton
				onPress={() => setMarkdownToolbar(true)}
				icon='text-format'
				accessibilityLabel='Markdown_tools'
				testID='message-composer-open-markdown'
			/>
			<BaseButton
				onPress={() => emitter.emit('toolbarMention')}
				icon='mention'
				accessibilityLabel='Mention_user'
				testID='message-composer-mention'
			/>
		</>
	);
}

/**
 * Closing leads back to the usual buttons. A style button leaves this face open, so that several
 * styles can follow one another.
 */
function Markdown() {
	const { setMarkdownToolbar } = useMessageComposerApi();
	return (
		<>
			<BaseButton
				onPress={() => setMarkdownToolbar(false)}
				icon='close'
				accessibilityLabel='Close'
				testID='message-composer-close-markdown'
				takesOver
			/>
			{styleButtons.map(({ style, ...button }) => (
				<BaseButton
					key={style}
					{...button}
					onPress={() => emitter.emit('addMarkdown', { style })}
					testID={`message-composer-${style}`}
				/>
			))}
		</>
	);
}

/**
 * Takes the place of both other faces while the emoji keyboard is open.
 */
function EmojiKeyboard() {
	const { closeEmojiKeyboard } = useEmojiKeyboardControls();
	const { focus } = useContext(MessageInnerContext);
	return (
		<BaseButton
			onPress={() => {
				// Closing ends the state that held the row up without the focus, so the input has
				// to get the focus back or the whole row would disappear.
				closeEmojiKeyboard();
				showKeyboard();
				focus();
			}}
			icon='keyboard'
			accessibilityLabel='Back_to_keyboard'
			testID='message-composer-close-emoji'
			takesOver
		/>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', paddingBottom: 12 },
	// In a very narrow window they need a second line.
	tools: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 12 }
});
