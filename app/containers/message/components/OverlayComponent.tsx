import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { useTheme } from '@/theme/ThemeContext';
import styles from '../styles';

interface OverlayComponentProps {
	loading?: boolean;
	style?: StyleProp<ViewStyle>;
	iconName: IconName;
	showBackground?: boolean;
}

const SIZE = 54;

/** Half covers what lies behind. */
const HALF = '80';

/** Lies over the placeholder of an image or a video: what a tap does, or that it is under way. */
export function OverlayComponent({ loading = false, style, iconName, showBackground = true }: OverlayComponentProps) {
	const { colors } = useTheme();
	const color = showBackground ? undefined : colors.fontWhite;
	// On somebody's picture, which may be of any colour.
	const disc = !showBackground && [ownStyles.disc, { backgroundColor: `${colors.backdropColor}${HALF}` }];
	return (
		<>
			{showBackground && <View style={[style, styles.blurView, { backgroundColor: colors.surfaceNeutral }]} />}
			<View style={[style, styles.blurIndicator]}>
				<View style={disc}>
					{loading ? (
						<VQActivityIndicator size={SIZE} style={ownStyles.spinner} {...(color && { color })} />
					) : (
						<CustomIcon name={iconName} size={SIZE} color={color} />
					)}
				</View>
			</View>
		</>
	);
}

const ownStyles = StyleSheet.create({ disc: { borderRadius: SIZE, overflow: 'hidden' }, spinner: { padding: 16 } });
