/*
 * Shows a picture at a fixed size of 120 and, below it, a button that starts changing it. The
 * button needs both a handler from the caller and a new enough server, while the picture is there
 * in either case.
 */
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { BUTTON_HIT_SLOP } from '@/theme/sizes';
import { useTheme } from '@/theme/ThemeContext';
import { AvatarContainer, type AvatarContainerProps } from './AvatarContainer';

/**
 * The size is left out because it is fixed here.
 */
interface AvatarWithEditProps extends Omit<AvatarContainerProps, 'size' | 'accessibilityLabel' | 'accessible'> {
	handleEdit?: () => void;
	editAccessibilityLabel?: string;
}

/** A large picture with the way to change it, where the workspace takes new ones from here. */
export function AvatarWithEdit({ handleEdit, editAccessibilityLabel, ...avatar }: AvatarWithEditProps) {
	const { colors } = useTheme();
	const serverVersion = useAppSelector(state => state.server.version);
	// Without handleEdit this is undefined and no button is drawn. With it, a server at 3.5.9 gets
	// none and one at 3.6.0 does.
	const isEditable = handleEdit && compareServerVersion(serverVersion, 'greaterThanOrEqualTo', '3.6.0');
	return (
		<>
			<AvatarContainer {...avatar} size={120} />
			{isEditable && (
				<Button
					title={i18n.t('Edit')}
					type='secondary'
					accessibilityLabel={editAccessibilityLabel}
					onPress={handleEdit}
					testID='avatar-edit-button'
					color={colors.fontTitlesLabels}
					style={styles.button}
					styleText={styles.title}
					hitSlop={BUTTON_HIT_SLOP}
				/>
			)}
		</>
	);
}

const styles = StyleSheet.create({
	button: { marginTop: 16 },
	title: { ...sharedStyles.textSemibold, ...sharedStyles.textAlignCenter, fontSize: 12 }
});
