/*
 * Shows the row of one person in the list for new messages, with a short name, with a long one and
 * without the right to call. Each story prepares the mocked store through a decorator before the
 * row is drawn, because the call button depends on permissions kept there.
 */
import { StyleSheet, View } from 'react-native';
import type { Found } from '@/services/rooms/search';
import { setUser } from '@/store/actions/login';
import { setPermissions } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { mockedStore } from '@/stories/mockedStore';
import type { Story, StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import { Item as RowItself } from './Item';

/**
 * Both call permissions get the same roles, and the user has the role 'user'. So ['user'] grants
 * them and an empty list grants them to nobody.
 */
const voiceCallsFor = (roles: string[]) =>
	withState(() => {
		mockedStore.dispatch(setPermissions({ 'allow-internal-voice-calls': roles, 'allow-external-voice-calls': roles }));
		mockedStore.dispatch(setUser({ roles: ['user'] }));
		mockedStore.dispatch(updateSettings('UI_Use_Real_Name', true));
	});

export default {
	title: 'NewMessageView/Item',
	component: RowItself,
	decorators: [voiceCallsFor(['user'])]
} satisfies StoryGroup;

/**
 * With search set, the row takes _id as the id of the person to call.
 */
const Item = (person: Pick<Found, 'username' | 'fname'>) => (
	<View style={styles.wrapper}>
		<RowItself room={{ _id: 'user123', t: 'd', search: true, name: person.username, ...person }} onPress={() => {}} />
	</View>
);

export const Default = () => <Item fname='Petra Lindt' username='petra.lindt' />;

export const LongName = () => <Item fname='Very Long Display Name That Might Get Truncated' username='long.name' />;

export const NoVoiceCallPermission: Story = { render: Default, decorators: [voiceCallsFor([])] };

const styles = StyleSheet.create({ wrapper: { flex: 1, minHeight: 100, padding: 24 } });
