/*
 * Draws up to two rows: the presence dot with a text, and a clock with the time the status ends.
 * Each row appears on its own terms, so either can stand without the other, and with neither
 * nothing is drawn. The dot comes from StatusContainer, which follows the user's presence itself;
 * the text depends only on the props.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { STATUS_I18N_KEYS } from '@/lib/statuses';
import sharedStyles from '@/theme/sharedStyles';
import { formatStatusExpiry } from './formatStatusExpiry';
import { StatusContainer } from './StatusContainer';

interface StatusRowsProps {
	/** Whose presence dot stands before the text. */
	userId?: string;
	statusText?: string;
	status?: string;
	/**
	 * Null, a past time or an unreadable one gives no expiry row.
	 */
	statusExpiresAt?: Date | string | null;
	statusTextColor?: string;
	fontSecondaryInfo?: string;
	/** Draws the user's own text, which may hold emoji. */
	renderStatusText?: (text: string) => ReactNode;
	textStyle?: StyleProp<TextStyle>;
	secondaryTextStyle?: StyleProp<TextStyle>;
	rowStyle?: StyleProp<ViewStyle>;
	expiryRowStyle?: StyleProp<ViewStyle>;
}

/** What a user says of their status, else the status itself, and until when it holds. */
export function StatusRows(props: StatusRowsProps) {
	// The empty default serves only the lookup of the translation. The dot gets `props.status`, so
	// that a missing status stays undefined and StatusContainer falls back to its own 'loading'.
	const { userId, statusText, status = '', statusTextColor, fontSecondaryInfo, renderStatusText } = props;
	const expiry = formatStatusExpiry(props.statusExpiresAt);
	const statusKey = STATUS_I18N_KEYS.get(status);
	// An empty text counts as none: '' with a status that has a key shows the translated status.
	// Without a key either, the whole first row is left out, dot included.
	const text = statusText || (statusKey && i18n.t(statusKey));
	return (
		<>
			{!!text && (
				<View style={[styles.row, props.rowStyle]}>
					{!!userId && <StatusContainer id={userId} lastKnown={props.status} size={12} />}
					{statusText && renderStatusText ? (
						renderStatusText(statusText)
					) : (
						<Text style={[styles.text, props.textStyle, { color: statusTextColor }]}>{text}</Text>
					)}
				</View>
			)}
			{expiry && (
				<View style={[styles.row, props.expiryRowStyle]}>
					<CustomIcon name='clock' size={14} color={fontSecondaryInfo} />
					<Text style={[styles.text, props.secondaryTextStyle, { color: fontSecondaryInfo }]}>{expiry}</Text>
				</View>
			)}
		</>
	);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 4, marginTop: 2 },
	text: { ...sharedStyles.textRegular, fontSize: 14 }
});
