/*
 * Groups rows under an optional heading and leaves a gap below them.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ListHeader } from './ListHeader';
import type { NoTitle, TranslatedTitle } from './translated';

type ListSectionProps = (TranslatedTitle | NoTitle) & { children?: ReactNode };

/**
 * With a missing or empty title no header is drawn, so its padding doesn't appear above the
 * children either.
 */
export const ListSection = memo(({ children, ...header }: ListSectionProps) => (
	<View style={styles.container}>
		{!!header.title && <ListHeader {...header} />}
		{children}
	</View>
));
ListSection.displayName = 'List.Section';

const styles = StyleSheet.create({ container: { marginBottom: 16 } });
