/*
 * Shows the form for the user's status: a text, a choice of presence and, where the workspace
 * supports it, an end. The values, the check whether saving is possible and the saving itself come
 * from useStatusForm; the inputs here report changes back to it. The version of the server is
 * compared once and steers both the form and the footer, so the two agree on whether there is an
 * end.
 */
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/containers/Button';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { Status } from '@/containers/Status';
import { FormTextInput } from '@/containers/TextInput';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { events, logEvent } from '@/lib/log';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';
import { ClearAfterPicker } from './ClearAfterPicker';
import type { ClearAfter } from './clearAfter';
import { useStatusForm } from './useStatusForm';

/**
 * The ids are what the form keeps and compares, while the titles are keys for translation. The
 * order here is the order on the screen.
 */
const STATUSES = [
	{ id: 'online', title: 'Online', event: events.STATUS_ONLINE },
	{ id: 'busy', title: 'Busy', event: events.STATUS_BUSY },
	{ id: 'away', title: 'Away', event: events.STATUS_AWAY },
	{ id: 'offline', title: 'Offline', event: events.STATUS_OFFLINE }
] as const;

/** What others see of the user: whether they are there, in their own words, and until when. */
export function StatusView() {
	const version = useAppSelector(state => state.server.version);
	// The bound itself counts: 8.5.0 gives false, 8.6.0 gives true.
	const supportsStatusExpiry = compareServerVersion(version, 'greaterThanOrEqualTo', '8.6.0');
	// The double negation makes a setting that is not known count as forbidden, which removes the
	// offline row from the list below.
	const mayBeInvisible = !!useSetting('Accounts_AllowInvisibleStatusOption');
	const form = useStatusForm(supportsStatusExpiry);
	const { status, statusText, error } = form;
	// The error is passed with the text it belongs to, under the same key, so the two can be
	// matched.
	useA11yErrorAnnouncement({ errors: { statusText: { message: error } }, inputValues: { statusText } });
	// The hook inside the argument runs on every render, as it must; moving it behind a condition
	// would break the order of hooks.
	useSheetHeader({ title: i18n.t('Edit_Status'), closes: !useMasterDetail() });

	return (
		<SafeAreaContainer testID='status-view'>
			<List.Container>
				<View style={styles.field}>
					<FormTextInput
						label={i18n.t('Status')}
						value={statusText}
						onChangeText={form.setStatusText}
						error={error}
						testID='status-view-input'
					/>
				</View>
				<List.Separator />
				{STATUSES.filter(({ id }) => id !== 'offline' || mayBeInvisible).map(({ id, title, event }) => (
					<Fragment key={id}>
						<List.Radio
							title={title}
							isSelected={id === status}
							left={() => <Status status={id} size={24} />}
							onPress={() => {
								// Logged on each press, also when the status is already selected.
								logEvent(event);
								form.setStatus(id);
							}}
							testID={`status-view-${id}`}
						/>
						<List.Separator />
					</Fragment>
				))}
				<FooterComponent
					supportsStatusExpiry={supportsStatusExpiry}
					clearAfter={form.clearAfter}
					onClearAfterChange={form.changeClearAfter}
					disabled={!form.canSave}
					onSubmit={form.save}
				/>
			</List.Container>
		</SafeAreaContainer>
	);
}

interface FooterComponentProps {
	supportsStatusExpiry: boolean;
	clearAfter: ClearAfter;
	/**
	 * Gets the whole choice and not just its value, since a custom end is nothing without its
	 * date.
	 */
	onClearAfterChange: (choice: ClearAfter) => void;
	/**
	 * The opposite of the form's canSave: an unchanged or too long text locks the button.
	 */
	disabled: boolean;
	onSubmit: () => void;
}

/**
 * Without support for an end only the button is left. The choice is spread into the picker, whose
 * props extend ClearAfter, so value and date arrive as separate props.
 */
function FooterComponent(props: FooterComponentProps) {
	const { supportsStatusExpiry, clearAfter, onClearAfterChange, disabled, onSubmit } = props;
	return (
		<>
			{supportsStatusExpiry && (
				<View style={styles.expiry}>
					<List.Separator />
					<ClearAfterPicker {...clearAfter} onChange={onClearAfterChange} />
					<List.Separator />
					<List.Info info='Status_clear_after_hint' />
				</View>
			)}
			<Button
				title={i18n.t('Save')}
				disabled={disabled}
				onPress={onSubmit}
				style={styles.save}
				testID='status-view-submit'
			/>
		</>
	);
}

/**
 * The more specific marginTop wins over margin: the button has 24 above it and 16 on the other
 * sides.
 */
const styles = StyleSheet.create({
	field: { paddingHorizontal: 16, paddingBottom: 8 },
	expiry: { marginTop: 16 },
	save: { margin: 16, marginTop: 24 }
});
