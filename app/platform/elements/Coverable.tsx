import { StyleSheet, View } from 'react-native';
import type { CoverableProps } from './coverableTypes';

/** Screens over which a sheet may lie. Android would still let a screen reader into them then. */
export const Coverable = ({ isCovered, children }: CoverableProps) => (
	// The system takes it badly when screens move from one view into another, so this one is there all the time.
	<View collapsable={false} importantForAccessibility={isCovered ? 'no-hide-descendants' : 'auto'} style={styles.whole}>
		{children}
	</View>
);

const styles = StyleSheet.create({ whole: { flex: 1 } });
