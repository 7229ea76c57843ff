/*
 * Draws the info screen from one subject that is handed through all of its parts. useSubject turns
 * the route's params into a room, a person or a customer's chat; useEditing and usePersonActions
 * derive from it what the user may do. The title, the buttons and the body then get the same
 * subject spread into their props, while the way to edit goes into the sheet's header and the
 * picture's handler to the avatar.
 */
import { useCallback } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import { RoomInfoButtons } from './RoomInfoButtons';
import { RoomInfoViewAvatar } from './RoomInfoViewAvatar';
import { RoomInfoViewBody } from './RoomInfoViewBody';
import { RoomInfoViewTitle } from './RoomInfoViewTitle';
import { useEditing } from './useEditing';
import { usePersonActions } from './usePersonActions';
import { useSubject } from './useSubject';

/** What is known of a room, a person or a customer's chat, and what can be done with it. */
export function RoomInfoView() {
	const { params } = useAppRoute<'RoomInfoView'>();
	const { colors } = useTheme();
	const subject = useSubject(params);
	const { room, user, isDirect } = subject;
	const { edit, editAvatar } = useEditing(subject);
	const actions = usePersonActions(subject);
	// Without permission, a stored room or a screen to open, edit is undefined and the header gets
	// no button at all.
	const hasEdit = !!edit;
	// Kept the same between renders for as long as edit is, because a new function would have the
	// header drawn again.
	const headerRight = useCallback(
		() => (
			<HeaderButton.Container>
				<HeaderButton.Item
					iconName='edit'
					accessibilityLabel={i18n.t('Room_Info_Edit')}
					onPress={edit}
					testID='room-info-view-edit-button'
				/>
			</HeaderButton.Container>
		),
		[edit]
	);
	useSheetHeader({
		title: i18n.t(isDirect ? 'User_Info' : 'Room_Info'),
		closes: params.showCloseModal ?? false,
		right: hasEdit ? headerRight : undefined
	});

	// A person's picture goes by username and gets no rid; until the username is known, the room's
	// name takes its place.
	return (
		<ScrollView style={{ backgroundColor: colors.surfaceRoom }}>
			<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='room-info-view'>
				<View style={[styles.top, { backgroundColor: colors.surfaceHover }]}>
					<RoomInfoViewAvatar
						username={(isDirect && user.username) || room.name}
						rid={isDirect ? undefined : room.rid}
						type={room.t}
						handleEditAvatar={editAvatar}
					/>
					<RoomInfoViewTitle {...subject} />
					<RoomInfoButtons {...subject} {...actions} fromRid={params.fromRid} />
				</View>
				<RoomInfoViewBody {...subject} />
			</SafeAreaContainer>
		</ScrollView>
	);
}

const styles = StyleSheet.create({
	top: { alignItems: 'center', paddingTop: 24, paddingHorizontal: 16 }
});
