/*
 * Draws one result of a command as a tile that can be pressed. The tile holds a picture, an
 * attachment icon for a preview that can't be drawn as one, or a placeholder while the result is
 * still loading. A picture that fails reports back to the tile, which then changes to the icon.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { RectButton } from '@/containers/Touch/RectButton';
import i18n from '@/i18n';
import { Picture } from '@/platform/elements/Picture';
import type { PictureProps } from '@/platform/elements/pictureTypes';
import { suggestionProps } from '@/platform/input/suggestionList';
import { useTheme } from '@/theme/ThemeContext';
import type { SuggestionProps } from './AutocompleteItem';
import { AutocompleteItemLoading } from './rows';

const HEIGHT = 80;

/** One of the results that a command offers. */
export function AutocompletePreview({ entry, isChosen, onPress }: SuggestionProps) {
	const { colors } = useTheme();
	const { id, type, preview, text, params } = entry;
	// Keeps the value that failed instead of a flag, so a tile that is given another preview tries
	// its picture again.
	const [undrawable, setUndrawable] = useState<string>();
	const isPicture = preview?.type === 'image' && preview.value !== undrawable;
	return (
		<RectButton
			{...suggestionProps(id, isChosen)}
			onPress={() => onPress(entry)}
			underlayColor={colors.buttonBackgroundPrimaryPress}
			accessibilityLabel={type === 'loading' ? i18n.t('Loading') : `/${text} ${params}`}
			style={[styles.tile, { borderColor: isChosen ? colors.strokeHighlight : 'transparent' }]}
		>
			{type === 'loading' && <AutocompleteItemLoading preview />}
			{isPicture && <PreviewPicture uri={preview.value} onError={() => setUndrawable(preview.value)} />}
			{preview && !isPicture && (
				<View style={styles.file}>
					<CustomIcon name='attach' size={36} />
				</View>
			)}
		</RectButton>
	);
}

function PreviewPicture({ uri, onError }: Pick<PictureProps, 'uri' | 'onError'>) {
	// The tile is square until the picture has loaded, then its width follows the proportions and
	// never falls below the height. A picture of 400 by 200 becomes 160 wide; one of 100 by 200
	// would be 40 and stays at 80.
	const [width, setWidth] = useState(HEIGHT);
	return (
		<Picture
			uri={uri}
			onError={onError}
			onLoad={size => setWidth(Math.max(HEIGHT, (HEIGHT * size.width) / size.height))}
			style={[styles.picture, { width }]}
		/>
	);
}

const styles = StyleSheet.create({
	tile: { borderWidth: 2, borderRadius: 6 },
	picture: { height: HEIGHT, borderRadius: 4 },
	file: { width: HEIGHT, height: HEIGHT, alignItems: 'center', justifyContent: 'center' }
});
