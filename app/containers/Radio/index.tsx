import { CustomIcon } from '@/containers/CustomIcon';
import { useTheme } from '@/theme/ThemeContext';

interface RadioProps {
	check: boolean;
	size?: number;
	testID?: string;
}

/** The mark of one choice among several. The row around it says whether it is chosen. */
export function Radio({ check, size, testID }: RadioProps) {
	const { colors } = useTheme();
	return (
		<CustomIcon
			testID={testID}
			name={check ? 'radio-checked' : 'radio-unchecked'}
			size={size || 20}
			color={check ? colors.buttonBackgroundPrimaryDefault : colors.fontAnnotation}
		/>
	);
}
