/*
 * Shows an invitation with its title, description and inviter, and lets the user accept or reject
 * it. The outer component derives the texts and both answer functions from the room and owns the
 * flag for an answer under way; the inner one only draws what it is given. Both buttons go through
 * the same helper, which is why they are busy together.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Button } from '@/containers/Button';
import { Chip } from '@/containers/Chip';
import { CustomIcon } from '@/containers/CustomIcon';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { getInvitationData, type Invitation } from '@/services/rooms/invitation';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { Room } from './useRoom';

/** Stands in place of a room until the user has answered the invitation. */
export function RoomInvitation({ room }: { room: Room }) {
	const { colors } = useTheme();
	// Worked out again at each drawing, so the texts and the two answers belong to the room just
	// passed in.
	const { title, description, inviter, accept, reject } = getInvitationData(room);
	// One flag for both answers: while an acceptance is being sent, the reject button shows as
	// loading too.
	const [isAnswering, setIsAnswering] = useState(false);
	// After an answer that has been taken the room itself comes, or goes.
	const answer = async (send: () => Promise<boolean>) => {
		// Set before the request starts, so that the buttons are busy for the whole wait.
		setIsAnswering(true);
		// Only an answer of false frees the buttons for another try. After true they stay busy, or
		// a second answer could be sent before the room's change reaches the screen.
		if (!(await send())) setIsAnswering(false);
	};
	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }} testID='room-view-invited'>
			<InvitedRoom
				title={title}
				description={description}
				inviter={inviter}
				loading={isAnswering}
				onAccept={() => void answer(accept)}
				onReject={() => void answer(reject)}
			/>
		</SafeAreaContainer>
	);
}

/**
 * The texts keep the types of the invitation. Its accept and reject are left out, since this
 * component gets them wrapped with the busy flag.
 */
interface InvitedRoomProps extends Pick<Invitation, 'title' | 'description' | 'inviter'> {
	/** The answer is on its way. */
	loading: boolean;
	onAccept: () => void;
	onReject: () => void;
}

/**
 * Copes without an inviter: the chip then has no avatar and an empty text. With a username 'ann'
 * and no name it shows 'ann'.
 */
function InvitedRoom({ title, description, inviter, loading, onAccept, onReject }: InvitedRoomProps) {
	const { colors } = useTheme();
	return (
		<ScrollView contentContainerStyle={styles.container}>
			<View style={[styles.badge, { backgroundColor: colors.surfaceNeutral }]}>
				<CustomIcon name='mail' size={42} color={colors.fontSecondaryInfo} />
			</View>
			<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
				{title}
			</Text>
			<Text style={[styles.description, { color: colors.fontDefault }]}>{description}</Text>
			<Chip
				avatar={inviter?.username}
				text={inviter?.name || inviter?.username || ''}
				fullWidth
				style={styles.inviter}
			/>
			<View style={styles.buttons}>
				<Button title={i18n.t('accept')} loading={loading} onPress={onAccept} />
				<Button
					title={i18n.t('reject')}
					type='secondary'
					backgroundColor={colors.surfaceTint}
					loading={loading}
					onPress={onReject}
				/>
			</View>
		</ScrollView>
	);
}

/**
 * The container grows to the full height, which centres a short invitation, while a long one can
 * still scroll. The badge's radius of 29 is half its width of 58, which makes a circle.
 */
const styles = StyleSheet.create({
	container: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 16 },
	badge: { width: 58, height: 58, borderRadius: 29, alignItems: 'center', justifyContent: 'center' },
	title: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 24 },
	description: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16 },
	inviter: { alignSelf: 'center', maxWidth: '100%' },
	buttons: { alignSelf: 'stretch', marginTop: 16 }
});
