/*
 * Marks for the corner of a header button: a small count of unread messages, or a coloured dot.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { UnreadBadge } from '@/containers/UnreadBadge';

export function BadgeUnread(props: Omit<ComponentProps<typeof UnreadBadge>, 'small' | 'style'>) {
	return <UnreadBadge {...props} small style={styles.badge} />;
}

/** A dot that says that something needs attention. */
export function BadgeWarn({ color }: { color: string }) {
	return <View style={[styles.badge, styles.dot, { backgroundColor: color }]} />;
}

/**
 * The offsets of -4 let a badge stick out over the corner, and without pointerEvents 'none' it
 * would catch presses meant for the button.
 */
const styles = StyleSheet.create({
	badge: { position: 'absolute', top: -4, end: -4, padding: 2, borderRadius: 10, pointerEvents: 'none' },
	dot: { width: 10, height: 10 }
});
