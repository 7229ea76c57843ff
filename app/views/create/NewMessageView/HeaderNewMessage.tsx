/*
 * Lists the kinds of rooms that the user may create, above the search box for people. Each entry
 * depends on permissions, and some also on the server version or a setting. All four lead to the
 * same screen for selecting users and differ in the action passed along for afterwards: three open
 * a further form, the group chat is requested at once.
 */
import { View } from 'react-native';
import { useDispatch } from 'react-redux';
import type { IconName } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import { SearchBox } from '@/containers/SearchBox';
import i18n, { type MessageKey } from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { Sdk } from '@/server/service';
import { usePermissions } from '@/services/workspace/usePermissions';
import { createChannelRequest } from '@/store/actions/createChannel';
import { useSetting } from '@/store/useSetting';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The order matters: the results are taken apart by position below, so a permission added or moved
 * here must be added or moved there too.
 */
const PERMISSIONS = ['create-c', 'create-p', 'create-team', 'create-d', 'start-discussion'] as const;

/** What the user may create, and the search for people. */
export function HeaderNewMessage({ onChangeText }: { onChangeText: (text: string) => void }) {
	const { colors } = useTheme();
	const navigation = useAppNavigation();
	const dispatch = useDispatch();
	// A missing or zero setting counts as 1, which hides the entry for group chats.
	const maxUsers = useSetting('DirectMesssage_maxUsers') || 1;
	const [mayCreateChannel, mayCreateGroup, mayCreateTeam, mayWrite, mayDiscuss] = usePermissions(PERMISSIONS);

	function createChannel(): void {
		logEvent(events.NEW_MSG_CREATE_CHANNEL);
		navigation.navigate('SelectedUsersView', { nextAction: () => navigation.navigate('CreateChannelView') });
	}

	function createTeam(): void {
		logEvent(events.NEW_MSG_CREATE_TEAM);
		navigation.navigate('SelectedUsersView', {
			// Teams share the form for channels; this flag is what tells the two apart.
			nextAction: () => navigation.navigate('CreateChannelView', { isTeam: true })
		});
	}

	function createGroupChat(): void {
		logEvent(events.NEW_MSG_CREATE_GROUP_CHAT);
		navigation.navigate('SelectedUsersView', {
			// A group chat needs no name or other details, so the request goes out without another
			// form. The limit on users is passed only here.
			nextAction: () => dispatch(createChannelRequest({ group: true })),
			buttonText: i18n.t('Create'),
			maxUsers
		});
	}

	function createDiscussion(): void {
		logEvent(events.NEW_MSG_CREATE_DISCUSSION);
		navigation.navigate('SelectedUsersView', {
			// No users are passed on: the discussion form takes them from the store when it opens.
			nextAction: () => navigation.navigate('CreateDiscussionView'),
			title: i18n.t('Create_Discussion'),
			buttonText: i18n.t('Next')
		});
	}

	// Either of the two channel permissions is enough for the channel entry. The group chat needs
	// room for more than two: a limit of 2 hides it, a limit of 3 shows it.
	return (
		<View style={{ backgroundColor: colors.surfaceRoom }}>
			{(mayCreateChannel || mayCreateGroup) && (
				<ButtonCreate
					title='Channel'
					icon='channel-public'
					onPress={createChannel}
					testID='new-message-view-create-channel'
				/>
			)}
			{Sdk.isAtLeast('3.13.0') && mayCreateTeam && (
				<ButtonCreate title='Team' icon='teams' onPress={createTeam} testID='new-message-view-create-team' />
			)}
			{maxUsers > 2 && mayWrite && (
				<ButtonCreate
					title='Direct_message'
					icon='message'
					onPress={createGroupChat}
					testID='new-message-view-create-direct-message'
				/>
			)}
			{mayDiscuss && (
				<ButtonCreate
					title='Discussion'
					icon='discussions'
					onPress={createDiscussion}
					testID='new-message-view-create-discussion'
				/>
			)}
			<SearchBox onChangeText={onChangeText} testID='new-message-view-search' />
		</View>
	);
}

interface ButtonCreateProps {
	/**
	 * A key of the translations and not a finished text, so the type rejects words that have no
	 * entry there.
	 */
	title: MessageKey;
	icon: IconName;
	onPress: () => void;
	testID: string;
}

/**
 * The separator comes with each entry, so a hidden one leaves no stray line behind.
 */
function ButtonCreate({ title, icon, onPress, testID }: ButtonCreateProps) {
	return (
		<>
			<List.Item
				title={title}
				onPress={onPress}
				testID={testID}
				left={() => <List.Icon name={icon} />}
				showActionIndicator
			/>
			<List.Separator />
		</>
	);
}
