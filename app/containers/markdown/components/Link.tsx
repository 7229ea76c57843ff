/*
 * Draws a link's label as text that can be pressed. Without an address it looks the same, but
 * neither press does anything.
 */
import type { ReactNode } from 'react';
import { openLink } from '@/helpers/openLink';
import i18n from '@/i18n';
import { showToast } from '@/lib/signals/toast';
import { copyText } from '@/platform/clipboard';
import { PressableText } from '@/platform/elements/PressableText';
import { useTheme } from '@/theme/ThemeContext';
import { MarkdownContext, useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

interface LinkProps {
	url: string;
	children: ReactNode;
}

/** A press opens the page, or what the message knows better; a long press copies the address in any case. */
export function Link({ url, children }: LinkProps) {
	const { theme, colors } = useTheme();
	const { textStyle, onLinkPress } = useMarkdownContext();

	const open = () => {
		if (!url) return;
		if (onLinkPress) onLinkPress(url);
		else openLink(url, theme);
	};
	const copy = async () => {
		if (!url) return;
		await copyText(url);
		// The toast waits for the copy, so one that fails isn't announced as done.
		showToast(i18n.t('Copied_to_clipboard'));
	};
	// The link's colour goes over the style from around: within a heading, a label keeps the
	// heading's size. It is handed on through the context, too, for bold or italic words in the
	// label, whose plain runs would otherwise return to the default colour.
	const color = { color: colors.fontInfo };
	return (
		<MarkdownContext.Provider value={useMarkdownContext({ textStyle: color })}>
			<PressableText style={[styles.link, textStyle, color]} onPress={open} onLongPress={copy}>
				{children}
			</PressableText>
		</MarkdownContext.Provider>
	);
}
