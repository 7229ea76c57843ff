import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { emitter } from '@/lib/emitter';
import type { ComposerText } from './ComposerText';
import { useAutocompleteType, useMessageComposerApi } from './composerStore';
import { MARKDOWN_STYLES, type MarkdownStyle } from './constants';
import { surroundSelection } from './entry';

/** The toolbars speak to the composer of the screen in front; others may be mounted below it. */
export function useToolbarEvents(text: ComposerText): void {
	const { setAutocompleteParams } = useMessageComposerApi();
	const isCompleting = useAutocompleteType() !== null;

	useFocusEffect(
		useCallback(() => {
			function addMarkdown({ style }: { style: MarkdownStyle }): void {
				text.edit(entry => surroundSelection(entry, MARKDOWN_STYLES[style]));
			}
			function mention(): void {
				if (isCompleting) return;
				text.edit(entry => surroundSelection(entry, '@', ''));
				setAutocompleteParams({ text: '', type: '@' });
			}
			emitter.on('addMarkdown', addMarkdown);
			emitter.on('toolbarMention', mention);
			return () => {
				emitter.off('addMarkdown', addMarkdown);
				emitter.off('toolbarMention', mention);
			};
		}, [isCompleting, setAutocompleteParams, text])
	);
}
