/*
 * Puts a label, icons, buttons, a spinner and an error line around the themed text input. The
 * message is taken from `error` once and then drives the border, the spoken label and the visible
 * line together. The text belongs to the caller, who passes `value` and hears of changes through
 * the handlers in the remaining props; the only state kept here is whether a password is revealed.
 * The remaining props come after the defaults for correction, capitals and placeholder colour and
 * so can replace them.
 */
import { type ReactNode, type Ref, useState } from 'react';
import {
	type TextInput as PlatformTextInput,
	type StyleProp,
	StyleSheet,
	Text,
	type TextStyle,
	View,
	type ViewStyle
} from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FieldLabel } from './FieldLabel';
import { spokenLabel } from './spokenLabel';
import { TextInput, type TextInputProps } from './TextInput';

/**
 * A single `style` or `ref` would be ambiguous with several views, so `containerStyle`,
 * `inputStyle` and `inputRef` each name their target.
 */
export interface FormTextInputProps extends Omit<TextInputProps, 'style' | 'ref'> {
	label?: string;
	/**
	 * Only marks the field as required, for the eye and for the screen reader. Checking the text
	 * is left to the form.
	 */
	required?: boolean;
	/** A message, or a failed call's record with its `reason`; anything else counts as no error. */
	error?: unknown;
	/** Without the message, the field still has its red border and speaks the error. */
	showErrorMessage?: boolean;
	/**
	 * Shows a spinner at the end of the field. The field can still be edited meanwhile.
	 */
	loading?: boolean;
	iconLeft?: IconName;
	/**
	 * Gives way to the clear button while there is text to clear.
	 */
	iconRight?: IconName;
	/** Enables the button that empties the field. */
	onClearInput?: () => void;
	/**
	 * Stands after the input in the same box and gets no position from here, so it has to bring
	 * its own.
	 */
	left?: ReactNode;
	containerStyle?: StyleProp<ViewStyle>;
	/**
	 * Comes last in the list of styles and so wins over the colours set here, the red border of an
	 * error included.
	 */
	inputStyle?: StyleProp<TextStyle>;
	inputRef?: Ref<PlatformTextInput>;
}

/** A field with all that belongs to it in a form. Its label, error and state reach a screen reader as one text. */
export function FormTextInput({
	label,
	accessibilityLabel,
	required = false,
	error,
	showErrorMessage = true,
	loading = false,
	value,
	secureTextEntry = false,
	iconLeft,
	iconRight,
	onClearInput,
	left,
	containerStyle,
	inputStyle,
	inputRef,
	testID,
	...rest
}: FormTextInputProps) {
	const { colors } = useTheme();
	// Matters only together with `secureTextEntry`. While it is true the input gets no secure
	// entry and the password joins the spoken label.
	const [revealed, setRevealed] = useState(false);
	const errorMessage = getErrorMessage(error);
	// Depends on `value`, so a caller who leaves the text to the input alone never gets the
	// button.
	const canClear = !!onClearInput && !!value;
	// 'field' gives 'field-icon-right'. Without a test id the parts have none either.
	const testIDOf = (part: string) => testID && `${testID}-${part}`;

	// The buttons and icons come after the input, since later views lie above earlier ones where
	// they overlap. The label and the error line are hidden from screen readers because the
	// input's own label already holds both.
	return (
		<View style={[styles.block, containerStyle]}>
			{!!label && <FieldLabel label={label} required={required} />}

			<View style={styles.field}>
				<TextInput
					accessible
					accessibilityLabel={spokenLabel({
						name: accessibilityLabel ?? label,
						required,
						errorMessage,
						revealedValue: secureTextEntry && revealed ? (value ?? '') : undefined
					})}
					ref={inputRef}
					autoCorrect={false}
					autoCapitalize='none'
					underlineColorAndroid='transparent'
					secureTextEntry={secureTextEntry && !revealed}
					testID={testID}
					value={value}
					placeholderTextColor={colors.fontAnnotation}
					{...rest}
					style={[
						styles.input,
						!!iconLeft && styles.inputWithIconLeft,
						(secureTextEntry || !!iconRight || canClear) && styles.inputWithIconRight,
						{
							backgroundColor: colors.surfaceLight,
							borderColor: errorMessage ? colors.buttonBackgroundDangerDefault : colors.strokeMedium,
							color: colors.fontTitlesLabels
						},
						inputStyle
					]}
				/>
				{iconLeft && (
					<CustomIcon
						name={iconLeft}
						size={20}
						color={colors.fontSecondaryInfo}
						style={styles.iconLeft}
						testID={testIDOf('icon-left')}
					/>
				)}
				{canClear && (
					<Touch
						onPress={onClearInput}
						hitSlop={12}
						rectButtonStyle={styles.iconRight}
						accessibilityLabel={i18n.t('Clear_input')}
						testID='clear-text-input'
					>
						<CustomIcon name='input-clear' size={20} />
					</Touch>
				)}
				{iconRight && !canClear && (
					<CustomIcon name={iconRight} size={20} style={styles.iconRight} testID={testIDOf('icon-right')} />
				)}
				{secureTextEntry && (
					<Touch
						onPress={() => setRevealed(!revealed)}
						hitSlop={12}
						rectButtonStyle={styles.iconRight}
						accessibilityLabel={i18n.t(revealed ? 'Hide_Password' : 'Show_Password')}
					>
						<CustomIcon
							name={revealed ? 'unread-on-top' : 'unread-on-top-disabled'}
							size={20}
							testID={testIDOf('icon-password')}
						/>
					</Touch>
				)}
				{loading && (
					<VQActivityIndicator color={colors.fontDefault} style={styles.iconRight} testID={testIDOf('loading')} />
				)}
				{left}
			</View>

			{showErrorMessage && !!errorMessage && (
				<View aria-hidden style={styles.error}>
					<CustomIcon name='warning' size={16} color={colors.fontDanger} />
					<Text style={[styles.errorText, { color: colors.fontDanger }]}>{errorMessage}</Text>
				</View>
			)}
		</View>
	);
}

function getErrorMessage(error: unknown): string | undefined {
	// `typeof null` is 'object' too, so the second check keeps `in` from throwing on null. {
	// reason: 'Taken' } gives 'Taken'; an object without a reason stays as it is and is dropped by
	// the next line.
	const message = typeof error === 'object' && error && 'reason' in error ? error.reason : error;
	// An empty string passes, but the places that use the message test it for truth, so it shows
	// no error.
	return typeof message === 'string' ? message : undefined;
}

/**
 * The paddings of 45 keep the text clear of the icons: an icon of 20 placed 12 from the edge ends
 * at 32, which leaves 13. They use start and end rather than left and right, so that they change
 * sides with the layout direction.
 */
const styles = StyleSheet.create({
	block: { marginBottom: 10, gap: 4 },
	field: { justifyContent: 'center' },
	input: {
		...sharedStyles.textRegular,
		fontSize: 16,
		paddingHorizontal: 16,
		paddingVertical: 14,
		borderWidth: 1,
		borderRadius: 4
	},
	inputWithIconLeft: { paddingStart: 45 },
	inputWithIconRight: { paddingEnd: 45 },
	iconLeft: { position: 'absolute', start: 12 },
	iconRight: { position: 'absolute', end: 12 },
	error: { flexDirection: 'row', gap: 4, paddingVertical: 4 },
	errorText: { ...sharedStyles.textRegular, ...sharedStyles.textThatWraps, fontSize: 14, lineHeight: 20 }
});
