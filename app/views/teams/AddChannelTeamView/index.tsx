/*
 * Offers up to two ways to add a room to a team. A row appears when the user has the right to it
 * and the screens it leads to can be opened, so a missing opener hides the row instead of leaving
 * it dead. Creating goes through the user picker first, whose nextAction opens the channel form
 * with the team's id.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useMayAddRooms } from '../useMayAddRooms';

/** Whether the team gets a new room or one that is there already. */
export function AddChannelTeamView() {
	const { teamId, rid, t } = useAppRoute<'AddChannelTeamView'>().params;
	// The rights are looked up on the team's main room, and its type t decides whether the public
	// or the private creation rights count.
	const { createNew, addExisting } = useMayAddRooms({ rid, t });
	const pickUsers = useOpenScreen('SelectedUsersView');
	const createChannel = useOpenScreen('CreateChannelView');
	const pickRooms = useOpenScreen('AddExistingChannelView');
	useTitle(i18n.t('Add_Channel_to_Team'));
	return (
		<SafeAreaContainer testID='add-channel-team-view'>
			<List.Container>
				<List.Separator />
				{createNew && pickUsers && createChannel && (
					<>
						<List.Item
							title='Create_New'
							onPress={() => pickUsers({ nextAction: () => createChannel({ teamId }) })}
							testID='add-channel-team-view-create-channel'
							left={() => <List.Icon name='team' />}
							showActionIndicator
						/>
						<List.Separator />
					</>
				)}
				{addExisting && pickRooms && (
					<>
						<List.Item
							title='Add_Existing'
							onPress={() => pickRooms({ teamId })}
							testID='add-channel-team-view-add-existing'
							left={() => <List.Icon name='channel-public' />}
							showActionIndicator
						/>
						<List.Separator />
					</>
				)}
			</List.Container>
		</SafeAreaContainer>
	);
}
