import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { emitter } from '@/lib/signals/emitter';
import type { ComposerText } from './ComposerText';
import { useAutocompleteType, useMessageComposerApi } from './composerStore';
import { MARKDOWN_STYLES, type MarkdownStyle } from './constants';
import { type Entry, markSelection, surroundSelection } from './entry';

/** The toolbars speak to the composer of the screen in front; others may be mounted below it. */
export function useToolbarEvents(text: ComposerText): void {
	const { setAutocompleteParams } = useMessageComposerApi();
	const isCompleting = useAutocompleteType() !== null;

	useFocusEffect(
		useCallback(() => {
			function addMarkdown({ style }: { style: MarkdownStyle }): void {
				const mark = style === 'code-block' ? surroundSelection : markSelection;
				text.edit(entry => mark(entry, MARKDOWN_STYLES[style]));
			}
			function mention(): void {
				if (isCompleting) return;
				// Behind a letter it would be part of a word, and mention nobody.
				text.edit(entry => surroundSelection(entry, isBehindWord(entry) ? ' @' : '@', ''));
				setAutocompleteParams({ text: '', type: '@' });
			}
			const stops = [emitter.on('addMarkdown', addMarkdown), emitter.on('toolbarMention', mention)];
			return () => {
				for (const stop of stops) stop();
			};
		}, [isCompleting, setAutocompleteParams, text])
	);
}

const isBehindWord = ({ text, selection }: Entry): boolean => /\S$/.test(text.slice(0, selection.start));
