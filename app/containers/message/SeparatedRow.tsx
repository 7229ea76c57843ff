import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MessageSeparator, type MessageSeparatorProps } from './MessageSeparator';

/**
 * A row of a message list with its separator above it. Being one element, it is drawn in this order also by lists that
 * turn the content of their cells upside down.
 */
export function SeparatedRow({ ts, unread, children }: MessageSeparatorProps & { children: ReactNode }) {
	return (
		<View style={styles.row}>
			<MessageSeparator ts={ts} unread={unread} />
			{children}
		</View>
	);
}

const styles = StyleSheet.create({ row: { flexDirection: 'column' } });
