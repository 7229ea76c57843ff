import { StyleSheet, Text, View } from 'react-native';
import AvatarContainer from '@/containers/Avatar';
import i18n from '@/i18n';
import type { ConferenceInfo } from '@/server/calls/videoConference';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const MOST_SHOWN = 3;
const MOST_COUNTED = 9;

/** Who has joined a conference: the first few by their pictures, and the number of all when there are more. */
export function CallParticipants({ users = [] }: Pick<ConferenceInfo, 'users'>) {
	const { colors } = useTheme();
	if (!users.length) return null;
	return (
		<View style={styles.row}>
			{users.slice(0, MOST_SHOWN).map(({ username }, index) => (
				// Nobody is there twice, but some have no name yet.
				<AvatarContainer key={username ?? index} text={username} size={28} accessible={false} />
			))}
			{users.length > MOST_SHOWN && (
				<View style={[styles.count, { backgroundColor: colors.surfaceNeutral }]}>
					<Text style={[styles.number, { color: colors.fontDefault }]}>
						{`+${Math.min(users.length, MOST_COUNTED)}`}
					</Text>
				</View>
			)}
			<Text numberOfLines={1} style={[styles.joined, { color: colors.fontSecondaryInfo }]}>
				{i18n.t('Joined')}
			</Text>
		</View>
	);
}

const styles = StyleSheet.create({
	row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
	count: { minWidth: 28, minHeight: 28, alignItems: 'center', justifyContent: 'center', borderRadius: 4 },
	number: { ...sharedStyles.textSemibold, fontSize: 14 },
	joined: { ...sharedStyles.textRegular, flexShrink: 1, fontSize: 12 }
});
