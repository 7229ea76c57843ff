/*
 * Shows a switch for automatic translation and, below it, a row for each language the workspace
 * offers. The room comes from the database or the route, and useTranslation turns it into the
 * current setting and the two functions that change it. A tap on a row goes back through
 * chooseLanguage, and the mark moves when the selected language does.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { getSupportedLanguagesAutoTranslate } from '@/server/calls/translation';
import { useCaughtUp } from '@/server/useCaughtUp';
import { useTheme } from '@/theme/ThemeContext';
import { useStoredRoom } from '../useStoredRoom';
import { useTranslation } from './useTranslation';

type Languages = Awaited<ReturnType<typeof getSupportedLanguagesAutoTranslate>>;

/** Whether the user reads a room's messages in translation, and in which language. */
export function AutoTranslateView() {
	const { params } = useAppRoute<'AutoTranslateView'>();
	// The stored room comes first, so that later changes to it show; the one from the route stands
	// in when none is stored.
	const room = useStoredRoom(params.rid) ?? params.room;
	const { enabled, language: selected, toggle, chooseLanguage } = useTranslation(room);
	// While this is empty, the separator and the rows are left out and the switch stands alone.
	const languages = useLanguages();
	const { colors } = useTheme();
	useTitle(i18n.t('Auto_Translate'));

	return (
		<SafeAreaContainer>
			<List.Container testID='auto-translate-view'>
				<List.Section>
					<List.Separator />
					<SwitchRow
						title='Enable_Auto_Translate'
						value={enabled}
						onChange={toggle}
						switchTestID='auto-translate-view-switch'
					/>
				</List.Section>
				{languages.length > 0 && <List.Separator />}
				{languages.map(({ language, name }) => (
					<LanguageRow
						key={name || language}
						name={name || language}
						isSelected={language === selected}
						color={colors.badgeBackgroundLevel2}
						onPress={() => chooseLanguage(language)}
						testID={`auto-translate-view-${language}`}
					/>
				))}
			</List.Container>
		</SafeAreaContainer>
	);
}

interface LanguageRowProps {
	name: string;
	isSelected: boolean;
	/** Of the mark. */
	color: string;
	onPress: () => void;
	/**
	 * The mark adds -check to it, so the row auto-translate-view-de has the mark
	 * auto-translate-view-de-check.
	 */
	testID: string;
}

/**
 * The name comes from the workspace and is shown as it is, hence translateTitle is off. The
 * selection is also passed on as an accessibility label, since the mark alone is only to be seen.
 */
const LanguageRow = ({ name, isSelected, color, onPress, testID }: LanguageRowProps) => (
	<>
		<List.Item
			title={name}
			translateTitle={false}
			onPress={onPress}
			additionalAccessibilityLabel={isSelected}
			additionalAccessibilityLabelCheck
			right={() => (isSelected ? <List.Icon name='check' color={color} testID={`${testID}-check`} /> : null)}
			testID={testID}
		/>
		<List.Separator />
	</>
);

/** Those into which the workspace translates; none when it doesn't say. */
function useLanguages(): Languages {
	// The fallback to an empty list lets the view read length and map without a check.
	return useCaughtUp(getSupportedLanguagesAutoTranslate, []) ?? [];
}
