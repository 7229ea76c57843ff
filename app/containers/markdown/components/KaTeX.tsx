import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { SvgPicture } from '@/platform/elements/SvgPicture';
import type { Formula } from '@/platform/formula/typesetFormula';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { DEFAULT_MESSAGE_HEIGHT } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { useTypeset } from '../formula/useTypeset';
import styles from '../styles';

const MATRIX = /\\begin\s*{\s*(?:array|[pbBvV]?matrix)\s*}/;

/** The typesetter's letters are smaller than those of the text around. */
const TEXT_SIZE = 20;

/**
 * A formula as a block of its own. Matrices, and what can't be typeset, stand in a frame of fixed height, so that the
 * messages around them keep their places.
 */
export function KaTeX({ value }: { value: string }) {
	const { colors } = useTheme();
	const { formula, error } = useTypeset(value);
	const picture = formula && <FormulaPicture formula={formula} source={value} />;
	if (picture && !MATRIX.test(value)) return picture;
	return (
		<View style={ownStyles.frame}>
			{picture}
			{error && (
				<Text style={[styles.text, { color: colors.fontHint }]}>
					{`${error}\n${beginningOf(value.trim(), LONGEST_LINE)}`}
				</Text>
			)}
		</View>
	);
}

interface FormulaPictureProps {
	formula: Formula;
	source: string;
}

function FormulaPicture({ formula: { svg, width, height }, source }: FormulaPictureProps) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const size = { width: width * TEXT_SIZE * fontScale, aspectRatio: width / height };
	return (
		// Squeezed into a phone's width, a long formula couldn't be read.
		<ScrollView horizontal style={ownStyles.formula}>
			<View style={[ownStyles.picture, size]}>
				<SvgPicture svg={svg.replaceAll('currentColor', colors.fontDefault)} label={source.trim()} />
			</View>
		</ScrollView>
	);
}

const ownStyles = StyleSheet.create({
	frame: { height: DEFAULT_MESSAGE_HEIGHT, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
	formula: { maxWidth: '100%', flexGrow: 0 },
	picture: { maxHeight: 600, marginVertical: 4 }
});
