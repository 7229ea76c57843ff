import { StyleSheet, Text } from 'react-native';
import i18n from '@/i18n';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface NothingFoundProps {
	/** The workspace knows more than the device, and can't be asked without a connection. */
	readonly isAsked?: boolean;
}

/** Stands in place of a list's rows after a search in vain. */
export function NothingFound({ isAsked = false }: NothingFoundProps) {
	const { colors } = useTheme();
	const isWaiting = useAppSelector(({ meteor }) => isAsked && !meteor.connected);
	return (
		<Text role='status' style={[styles.text, { color: colors.fontSecondaryInfo }]}>
			{i18n.t(isWaiting ? 'Waiting_for_network' : 'No_results_found')}
		</Text>
	);
}

const styles = StyleSheet.create({
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, padding: 24 }
});
