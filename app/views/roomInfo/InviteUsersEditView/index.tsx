/*
 * Lets the user set the limits of an invite link and ask for a new one. Each choice goes straight
 * into the inviteLinks state of the store, and the row reads it back from there, so the screen
 * keeps no copy of its own. The button dispatches the creation for the room in the route's
 * parameters and returns to the screen before.
 */
import { StyleSheet, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Button } from '@/containers/Button';
import { ChoiceRow } from '@/containers/ChoiceRow';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n, { type MessageKey } from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { inviteLinksCreate, inviteLinksSetParams } from '@/store/actions/inviteLinks';
import { useAppSelector } from '@/store/useAppSelector';

/** How long and for how many people the next link is good. */
export function InviteUsersEditView() {
	const { rid } = useAppRoute<'InviteUsersEditView'>().params;
	const navigation = useAppNavigation();
	const dispatch = useDispatch();
	useTitle(i18n.t('Invite_users'));

	function createLink(): void {
		logEvent(events.IU_EDIT_CREATE_LINK);
		// The action carries only the room id. The limits need no passing here, because each
		// choice was put in the store when it was made.
		dispatch(inviteLinksCreate(rid));
		navigation.goBack();
	}

	return (
		<SafeAreaContainer testID='invite-users-edit-view'>
			<List.Container>
				<List.Section>
					<List.Separator />
					<Picker param='days' title='Expiration_Days' first='Never' />
					<List.Separator />
					<Picker param='maxUses' title='Max_number_of_uses' first='No_limit' />
					<List.Separator />
				</List.Section>
				<View style={styles.button}>
					<Button title={i18n.t('Generate_New_Link')} onPress={createLink} testID='invite-users-edit-view-create' />
				</View>
			</List.Container>
		</SafeAreaContainer>
	);
}

/**
 * The limits on offer besides 0, which Picker puts first. The keys are also field names in the
 * inviteLinks state, so a key added here needs a field of the same name there.
 */
const LIMITS = { days: [1, 7, 15, 30], maxUses: [1, 5, 10, 25, 50, 100] } as const;

interface PickerProps {
	param: keyof typeof LIMITS;
	title: MessageKey;
	/** What the link has without a limit. */
	first: MessageKey;
}

function Picker({ param, title, first }: PickerProps) {
	const dispatch = useDispatch();
	const value = useAppSelector(state => state.inviteLinks[param]);

	function choose(chosen: number): void {
		logEvent(events.IU_EDIT_SET_LINK_PARAM);
		// The computed key lets one function serve both rows: 7 chosen under days dispatches {
		// days: 7 }, and the first choice, Never, dispatches { days: 0 }.
		dispatch(inviteLinksSetParams({ [param]: chosen }));
	}

	return (
		<ChoiceRow
			title={title}
			choices={[
				{ value: 0, label: i18n.t(first) },
				...LIMITS[param].map(limit => ({ value: limit, label: `${limit}` }))
			]}
			value={value}
			onChange={choose}
			testID={`invite-users-edit-view-${param}`}
		/>
	);
}

const styles = StyleSheet.create({ button: { paddingHorizontal: 16 } });
