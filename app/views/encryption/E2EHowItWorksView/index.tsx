/*
 * Shows the explanation of encryption as four translated Markdown paragraphs in a scrolling sheet.
 * The only thing a caller decides is whether the header offers to close it.
 */
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSheetHeader } from '@/containers/Header/useSheetHeader';
import { Markdown } from '@/containers/markdown';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The order here is the order on the screen. The const assertion keeps the literal keys, so that
 * i18n.t can check them as message keys.
 */
const PARAGRAPHS = [
	'E2E_How_It_Works_info1',
	'E2E_How_It_Works_info2',
	'E2E_How_It_Works_info3',
	'E2E_How_It_Works_info4'
] as const;

/** What encryption means for the user, and for their password. */
export function E2EHowItWorksView() {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	const { params } = useAppRoute<'E2EHowItWorksView'>();
	// The params may be missing altogether, as when the screen for saving the password opens this
	// one; closes is false then.
	useSheetHeader({ title: i18n.t('How_It_Works'), closes: !!params?.showCloseModal });
	return (
		<SafeAreaContainer testID='e2e-how-it-works-view' style={{ backgroundColor: colors.surfaceRoom }}>
			<ScrollView contentContainerStyle={[styles.content, { paddingBottom: 24 + bottom }]}>
				{PARAGRAPHS.map(key => (
					<Markdown key={key} msg={i18n.t(key)} />
				))}
			</ScrollView>
		</SafeAreaContainer>
	);
}

const styles = StyleSheet.create({ content: { gap: 16, paddingHorizontal: 16, paddingTop: 24 } });
