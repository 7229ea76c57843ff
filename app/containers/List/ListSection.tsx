import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ListHeader } from './ListHeader';

interface ListSectionProps {
	children?: ReactNode;
	title?: string;
	translateTitle?: boolean;
}

export const ListSection = memo(({ children, title, translateTitle }: ListSectionProps) => (
	<View style={styles.container}>
		{!!title && <ListHeader title={title} translateTitle={translateTitle} />}
		{children}
	</View>
));
ListSection.displayName = 'List.Section';

const styles = StyleSheet.create({ container: { marginBottom: 16 } });
