/*
 * Puts a cancel and a confirm button side by side at equal width. Texts, actions and colours come
 * from the caller; without a colour, the left button takes the secondary background and the right
 * one that of dangerous actions. The testID is a prefix: 'sheet' gives 'sheet-cancel' and
 * 'sheet-confirm'.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/containers/Button';
import { useTheme } from '@/theme/ThemeContext';

interface FooterButtonsProps {
	cancelAction?: () => void;
	confirmAction?: () => void;
	cancelTitle?: string;
	confirmTitle?: string;
	/** Of the right button only. */
	disabled?: boolean;
	/**
	 * An empty text counts as no colour here and below, because the fallback is chosen with ||.
	 */
	cancelBackgroundColor?: string;
	confirmBackgroundColor?: string;
	testID?: string;
}

/** The two buttons with which a question in a sheet ends. */
export function FooterButtons({
	cancelAction = () => {},
	confirmAction = () => {},
	cancelTitle = '',
	confirmTitle = '',
	disabled = false,
	cancelBackgroundColor,
	confirmBackgroundColor,
	testID = ''
}: FooterButtonsProps) {
	const { colors } = useTheme();
	return (
		<View style={styles.row}>
			<Button
				title={cancelTitle}
				color={colors.buttonFontSecondary}
				backgroundColor={cancelBackgroundColor || colors.buttonBackgroundSecondaryDefault}
				onPress={cancelAction}
				style={styles.button}
				testID={`${testID}-cancel`}
			/>
			<Button
				title={confirmTitle}
				backgroundColor={confirmBackgroundColor || colors.buttonBackgroundDangerDefault}
				disabled={disabled}
				onPress={confirmAction}
				style={styles.button}
				testID={`${testID}-confirm`}
			/>
		</View>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', gap: 12, marginTop: 16 },
	button: { flex: 1, marginBottom: 0 }
});
