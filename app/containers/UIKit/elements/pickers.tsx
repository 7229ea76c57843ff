/*
 * Lets the user pick a day or a time in a dialog and hands it on in the format apps write. One
 * `Picker` serves both; a `Kind` supplies the dialog, the icon, and the formats. A value travels
 * from the app's format to a moment, which the dialog starts from and the field shows, and the
 * chosen moment goes back through `format` to the handler.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { RectButton } from '@/containers/Touch/RectButton';
import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { chooseDate, chooseTime } from '@/platform/input/dateTimeDialogs';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { BlockContext, type PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { useBlockContext } from '../useBlockContext';
import { UIKitButton } from './UIKitButton';

interface Kind {
	readonly icon: IconName;
	readonly choose: typeof chooseDate;
	/** As the app writes it. */
	readonly format: string;
	/** As the user reads it. */
	readonly shownFormat: string;
	/** Makes what the app writes a moment of this device, whatever its time zone. */
	toMoment(value: string): string;
}

const DAY: Kind = {
	icon: 'calendar',
	choose: chooseDate,
	format: 'YYYY-MM-DD',
	shownFormat: 'LL',
	// '2024-03-05' becomes '2024-03-05T12:00', which is read in local time. A date alone would
	// count as midnight UTC in JavaScript, and be the day before in the Americas. Noon also keeps
	// clear of clock changes around midnight.
	toMoment: value => `${value}T12:00`
};

const TIME: Kind = {
	icon: 'clock',
	choose: chooseTime,
	format: 'HH:mm',
	shownFormat: 'LT',
	// '09:30' becomes '2000-01-01T09:30'. The day is there only to complete the moment; neither
	// format of this kind shows it.
	toMoment: value => `2000-01-01T${value}`
};

export const DatePicker = (props: PieceProps<KitElement>) => <Picker {...props} kind={DAY} />;
export const TimePicker = (props: PieceProps<KitElement>) => <Picker {...props} kind={TIME} />;

/** A field in a form, elsewhere a button that is there for its text: without one it isn't shown. */
function Picker({ piece, context, kind }: PieceProps<KitElement> & { kind: Kind }) {
	const { colors } = useTheme();
	const [{ value, error, loading, name, attempt }, handle] = useBlockContext(piece, context);
	// The choice is stored with the attempt it was made in. Once `attempt` changes, it no longer
	// matches and is passed over, without an effect to clear it.
	const [picked, setPicked] = useState({ attempt, value: undefined as string | undefined });
	const { run } = useOneAtATime();
	const title = beginningOf(textParser([piece.placeholder]), LONGEST_LINE);

	const held = (picked.attempt === attempt && picked.value) || value;
	// Without a string `NaN` makes an invalid moment, so the checks of `isValid` below cover a
	// missing value and an unreadable one alike.
	const moment = dateLib(typeof held === 'string' ? kind.toMoment(held) : Number.NaN);

	async function pick(): Promise<void> {
		const texts = { title: title || name || i18n.t('Select'), choose: i18n.t('Choose'), cancel: i18n.t('Cancel') };
		const chosen = await kind.choose({ value: moment.isValid() ? moment.toDate() : new Date(), texts });
		// Nothing chosen means that the dialog was dismissed: the value stays, and the app hears
		// nothing.
		if (!chosen) return;
		const next = dateLib(chosen).format(kind.format);
		// Kept here first, so that the field shows the new value before the surface or the app has
		// taken it.
		setPicked({ attempt, value: next });
		void handle({ value: next });
	}
	const open = () => run(pick).catch(log);
	const testID = `picker-${piece.actionId ?? ''}`;

	if (context !== BlockContext.FORM) {
		// This button always bears the placeholder, even after a choice; the value serves only as
		// the dialog's starting point.
		return title ? <UIKitButton title={title} loading={loading} onPress={open} testID={testID} /> : null;
	}
	// A value that can't be read shows the placeholder, just like none. '2024-03-05' is shown as a
	// long date in the user's language.
	const shown = moment.isValid() ? moment.format(kind.shownFormat) : title;
	const danger = error ? colors.buttonBackgroundDangerDefault : undefined;
	return (
		<RectButton
			onPress={open}
			underlayColor={colors.surfaceNeutral}
			activeOpacity={1}
			accessibilityLabel={joinTexts('details', name, shown)}
			style={[styles.field, { backgroundColor: colors.surfaceRoom, borderColor: danger ?? colors.strokeLight }]}
			testID={testID}
		>
			<Text numberOfLines={1} style={[styles.text, { color: error ? colors.fontDanger : colors.fontTitlesLabels }]}>
				{shown}
			</Text>
			{loading ? (
				<VQActivityIndicator size='small' style={styles.spinner} />
			) : (
				<CustomIcon name={kind.icon} size={20} color={danger ?? colors.fontSecondaryInfo} />
			)}
		</RectButton>
	);
}

const styles = StyleSheet.create({
	field: {
		flexDirection: 'row',
		alignItems: 'center',
		gap: 8,
		height: 48,
		paddingHorizontal: 16,
		borderWidth: 1,
		borderRadius: 4
	},
	text: { ...sharedStyles.textRegular, fontSize: 14, flex: 1 },
	spinner: { padding: 0 }
});
