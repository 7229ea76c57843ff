/*
 * Lays out attachments as a scrollable row of thumbnails, each with a button to remove it. It
 * keeps no state: presses go to the caller with the attachment concerned, and the caller passes a
 * new list. Labels, hints and test ids come from optional functions, so that different places can
 * word them differently.
 */
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Touch } from '@/containers/Touch';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { useTheme } from '@/theme/ThemeContext';
import { hitSlop } from '../BaseButton';
import { FilePreview } from './FilePreview';

/**
 * Made up of 8 above the preview and its 64, with 2 to spare.
 */
export const THUMBS_HEIGHT = 74;

type TextOf = (attachment: ComposerAttachment, index: number) => string;

interface ThumbsProps {
	/**
	 * Paths must be unique within the list, as they serve as keys.
	 */
	attachments: readonly ComposerAttachment[];
	onPress(attachment: ComposerAttachment): void;
	onRemove(attachment: ComposerAttachment): void;
	style?: StyleProp<ViewStyle>;
	testID?: string;
	/**
	 * Without one of these functions the matching label, hint or test id is simply `undefined`.
	 * The index counts from 0.
	 */
	getAccessibilityLabel?: TextOf;
	getAccessibilityHint?: TextOf;
	getTestID?: TextOf;
	getRemoveAccessibilityLabel?: TextOf;
	getRemoveTestID?: TextOf;
}

/** A row of small previews. */
export function Thumbs({ attachments, style, testID, onPress, onRemove, ...texts }: ThumbsProps) {
	const { colors } = useTheme();
	// An empty list takes up no height, although the strip's is fixed.
	if (!attachments.length) return null;
	return (
		<ScrollView
			horizontal
			showsHorizontalScrollIndicator={false}
			keyboardShouldPersistTaps='always'
			style={[styles.strip, { backgroundColor: colors.surfaceLight }, style]}
			testID={testID}
		>
			{attachments.map((attachment, index) => (
				<Thumb
					key={attachment.path}
					attachment={attachment}
					onPress={() => onPress(attachment)}
					onRemove={() => onRemove(attachment)}
					label={texts.getAccessibilityLabel?.(attachment, index)}
					hint={texts.getAccessibilityHint?.(attachment, index)}
					testID={texts.getTestID?.(attachment, index)}
					removeLabel={texts.getRemoveAccessibilityLabel?.(attachment, index)}
					removeTestID={texts.getRemoveTestID?.(attachment, index)}
				/>
			))}
		</ScrollView>
	);
}

interface ThumbProps {
	attachment: ComposerAttachment;
	onPress(): void;
	onRemove(): void;
	label?: string;
	hint?: string;
	testID?: string;
	removeLabel?: string;
	removeTestID?: string;
}

/**
 * The preview and the remove button are siblings, so a press on the cross doesn't open the file as
 * well. The warning sign shows unless `canUpload` is truthy, so a file for which it hasn't been
 * set carries it too.
 */
function Thumb({ attachment, onPress, onRemove, label, hint, testID, removeLabel, removeTestID }: ThumbProps) {
	const { colors } = useTheme();
	return (
		<View style={styles.item}>
			<Touch onPress={onPress} accessibilityLabel={label} accessibilityHint={hint} testID={testID}>
				<FilePreview attachment={attachment} style={styles.preview} iconSize={28} />
				{!attachment.canUpload && (
					<CustomIcon
						name='warning'
						size={20}
						color={colors.fontDanger}
						style={[styles.warning, { backgroundColor: colors.surfaceLight }]}
					/>
				)}
			</Touch>
			<Touch
				onPress={onRemove}
				hitSlop={hitSlop}
				accessibilityLabel={removeLabel}
				testID={removeTestID}
				rectButtonStyle={styles.remove}
				style={{ backgroundColor: colors.surfaceNeutral, borderRadius: 14 }}
			>
				<View style={[styles.ring, { borderColor: colors.surfaceLight }]}>
					<CustomIcon name='close' size={14} />
				</View>
			</Touch>
		</View>
	);
}

/**
 * The item's padding makes room for the remove button, which overhangs the preview's corner. The
 * preview ends 16 before the item's end and the button 11 before it, so the button stands out by 5
 * at the side and by 8 at the top. Its radius of 14 is half of 28, which makes it round; change
 * these numbers together.
 */
const styles = StyleSheet.create({
	strip: { flexGrow: 0, height: THUMBS_HEIGHT },
	item: { paddingTop: 8, paddingEnd: 16 },
	preview: { width: 64, height: 64, borderRadius: 4 },
	warning: { position: 'absolute', end: 2, bottom: 2, borderRadius: 10 },
	remove: { position: 'absolute', top: 0, end: 11 },
	ring: {
		alignItems: 'center',
		justifyContent: 'center',
		width: 28,
		height: 28,
		borderWidth: 2,
		borderRadius: 14
	}
});
