/*
 * Draws a list section whose header can carry a coloured dot beside the title. The remaining props
 * go on to List.Header as they are. Without a title the whole header row is left out, and the dot
 * with it, even if a statusColor is given.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import * as List from '@/containers/List';
import type { NoTitle, TranslatedTitle } from '@/containers/List/translated';
import { useResponsiveLayout } from '@/theme/responsiveLayout';

type SectionProps = (TranslatedTitle | NoTitle) & {
	/** Of the dot that shows how things stand. */
	statusColor?: string;
	children: ReactNode;
};

export function CustomListSection({ statusColor, children, ...header }: SectionProps) {
	const { fontScale } = useResponsiveLayout();
	// Grows with the font scale: at 1.5 the dot is 15 wide and high.
	const size = 10 * fontScale;
	return (
		<View style={styles.section}>
			{!!header.title && (
				<View style={styles.header}>
					<View style={styles.title}>
						<List.Header {...header} />
					</View>
					{!!statusColor && (
						<View
							style={[styles.dot, { width: size, height: size, borderRadius: size, backgroundColor: statusColor }]}
						/>
					)}
				</View>
			)}
			{children}
		</View>
	);
}

const styles = StyleSheet.create({
	section: { marginBottom: 16 },
	header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
	title: { flexShrink: 1 },
	dot: { marginHorizontal: 12 }
});
