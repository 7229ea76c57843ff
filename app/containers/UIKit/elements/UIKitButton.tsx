import { StyleSheet } from 'react-native';
import { Button, type ButtonProps } from '@/containers/Button';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';

interface UIKitButtonProps
	extends Pick<ButtonProps, 'title' | 'onPress' | 'loading' | 'accessibilityLabel' | 'style' | 'testID'> {
	/** Only the primary one stands out. */
	type?: string;
}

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
	const [{ loading }, handle] = useBlockContext(piece, context);
	return (
		<UIKitButton
			type={piece.style}
			title={textParser([piece.text])}
			loading={loading}
			onPress={() => handle({ value: piece.value })}
		/>
	);
}

// What stands around it keeps the distance.
const styles = StyleSheet.create({ button: { marginBottom: 0 } });
