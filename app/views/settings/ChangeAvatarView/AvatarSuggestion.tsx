/*
 * Offers tiles with ready-made pictures: first the user's default one, then those that the server
 * suggests. The suggestions are fetched here and reshaped into the form of an avatar choice, so a
 * pressed tile can be handed to the caller as it is. Nothing is saved by a press; the callbacks
 * only report it.
 */
import { StyleSheet, Text, View } from 'react-native';
import Avatar from '@/containers/Avatar';
import i18n from '@/i18n';
import { useAnswer } from '@/lib/react/useAnswer';
import { getAvatarSuggestion } from '@/server/calls/users';
import { Sdk } from '@/server/service';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { AvatarChoice } from './avatarChoice';

/** As many as find room in a row or two. */
const MOST_SUGGESTIONS = 7;

/**
 * Leaves out resetUserAvatar. The reducer fills what is missing from its initial state, so taking
 * a suggestion also undoes an earlier wish for the default picture.
 */
type Suggestion = Pick<AvatarChoice, 'url' | 'data' | 'service' | 'contentType'>;

interface AvatarSuggestionProps {
	onPress: (item: Suggestion) => void;
	username: string | undefined;
	/**
	 * Without it, or without a user name, the tile for the default picture is left out.
	 */
	resetAvatar?: () => void;
}

/** The picture that everybody has at first, and those that other services know of the user. */
export function AvatarSuggestion({ onPress, username, resetAvatar }: AvatarSuggestionProps) {
	const { colors } = useTheme();
	const suggestions = useSuggestions();
	return (
		<View>
			<Text style={[styles.heading, { color: colors.fontTitlesLabels }]}>{i18n.t('Images_uploaded')}</Text>
			<View style={styles.tiles}>
				{!!username && resetAvatar && (
					<AvatarSuggestionItem
						text={`@${username}`}
						accessibilityLabel={i18n.t('Avatar_default_photo', { username })}
						onPress={resetAvatar}
						testID='reset-avatar-suggestion'
					/>
				)}
				{suggestions.slice(0, MOST_SUGGESTIONS).map(item => (
					<AvatarSuggestionItem
						key={item.service}
						item={item}
						accessibilityLabel={i18n.t('Select_Uploaded_Image')}
						onPress={() => onPress(item)}
						testID={`${item.service}-avatar-suggestion`}
					/>
				))}
			</View>
		</View>
	);
}

/** Without an answer there are none. */
function useSuggestions(): readonly Suggestion[] {
	const found = useAnswer(() => getAvatarSuggestion(Sdk), []) ?? {};
	// The answer is keyed by service, so the names are unique and can serve as React keys and in
	// the testIDs. The blob becomes what is sent, the url what is shown.
	return Object.entries(found).map(([service, { url, blob, contentType }]) => ({
		url,
		data: blob,
		service,
		contentType
	}));
}

interface AvatarSuggestionItemProps {
	/**
	 * A tile gets either this or the text: suggestions bring an item, the default picture brings
	 * "@" and the user name.
	 */
	item?: Suggestion;
	text?: string;
	onPress: () => void;
	accessibilityLabel: string;
	testID: string;
}

/**
 * The testID sits on the frame and the press on the avatar inside it, so a test has to look for
 * the button within.
 */
function AvatarSuggestionItem({ item, text, onPress, accessibilityLabel, testID }: AvatarSuggestionItemProps) {
	const { colors } = useTheme();
	return (
		<View style={[styles.tile, { backgroundColor: colors.strokeLight }]} testID={testID}>
			<Avatar
				text={text}
				avatar={item?.url}
				isStatic={!!item}
				size={64}
				onPress={onPress}
				accessibilityLabel={accessibilityLabel}
			/>
		</View>
	);
}

/**
 * The tile has the size given to the avatar, 64. With its margin it takes 84 points, so seven need
 * 588 and wrap on a narrow screen.
 */
const styles = StyleSheet.create({
	heading: { ...sharedStyles.textMedium, fontSize: 16, lineHeight: 22, marginBottom: 12 },
	tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
	tile: { width: 64, height: 64, borderRadius: 4, marginEnd: 20 }
});
