import { type StyleProp, View, type ViewStyle } from 'react-native';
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

/** Lies over the placeholder of an image or a video: what a tap does, or that it is under way. */
export function OverlayComponent({ loading = false, style, iconName, showBackground = true }: OverlayComponentProps) {
	const { colors } = useTheme();
	return (
		<>
			{showBackground && <View style={[style, styles.blurView, { backgroundColor: colors.surfaceNeutral }]} />}
			<View style={[style, styles.blurIndicator]}>
				{loading ? <VQActivityIndicator size={SIZE} /> : <CustomIcon name={iconName} size={SIZE} />}
			</View>
		</>
	);
}
