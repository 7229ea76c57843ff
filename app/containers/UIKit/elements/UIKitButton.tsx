/*
 * Draws an app's button in the look of the platform's own, with a title cut to one line's length.
 * `ButtonElement` joins it to `useBlockContext` for presses and the loading state; other elements
 * use `UIKitButton` directly.
 */
import { StyleSheet } from 'react-native';
import { Button, type ButtonProps } from '@/containers/Button';
import { openLink } from '@/helpers/openLink';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { useTheme } from '@/theme/ThemeContext';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

interface UIKitButtonProps
	extends Pick<ButtonProps, 'title' | 'onPress' | 'loading' | 'accessibilityLabel' | 'style' | 'testID'> {
	/** Only the primary one stands out. */
	type?: string;
}

/**
 * A missing type counts as primary, so a button for which the app gives no style stands out.
 * Whatever else is given, such as 'danger', becomes secondary. The caller's style comes last and
 * can override the margin.
 */
export function UIKitButton({ type = 'primary', title, style, ...rest }: UIKitButtonProps) {
	return (
		<Button
			{...rest}
			type={type === 'primary' ? 'primary' : 'secondary'}
			title={beginningOf(title, LONGEST_LINE)}
			style={[styles.button, style]}
		/>
	);
}

export function ButtonElement({ piece, context }: PieceProps<KitElement>) {
	const { theme } = useTheme();
	const [{ loading }, handle] = useBlockContext(piece, context);

	function press(): void {
		void handle({ value: piece.value, isPress: true });
		if (piece.url) void openLink(piece.url, theme);
	}
	return <UIKitButton type={piece.style} title={textParser([piece.text])} loading={loading} onPress={press} />;
}

// What stands around it keeps the distance.
const styles = StyleSheet.create({ button: { marginBottom: 0 } });
