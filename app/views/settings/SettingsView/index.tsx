/*
 * Puts the settings menu together from plain rows, the section about the app and the section for
 * leaving. The layout decides how much it shows: in master-detail the sidebar and the rows for
 * appearance and profile come first, otherwise the menu starts with the language. The rows log and
 * navigate by themselves, so this component holds no state and only passes names along.
 */
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { events } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { SidebarView } from '@/views/rooms/SidebarView';
import { ScreenRow } from '../ScreenRow';
import { useDrawerHeader } from '../useDrawerHeader';
import { AboutSection } from './AboutSection';
import { LeavingSection } from './LeavingSection';

/** The menu of the signed-in person. Beside the open room there is no drawer, so what that offers stands here as well. */
export function SettingsView() {
	// Needed only for the sidebar, which stands here as an ordinary child and so has to be given
	// its navigation. The hook still runs in both layouts, as hooks may not depend on a condition.
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	useDrawerHeader({
		title: i18n.t('Settings'),
		drawerTestID: 'settings-view-drawer',
		closeTestID: 'settings-view-close'
	});
	// Every ScreenRow draws the line below itself and vanishes together with it where its screen
	// is missing. A section therefore adds just its top line; a separator between rows would be
	// doubled. Rows without an event still open their screen.
	return (
		<SafeAreaContainer testID='settings-view'>
			<List.Container>
				{isMasterDetail && (
					<>
						<List.Section>
							<SidebarView navigation={navigation} />
						</List.Section>
						<List.Section>
							<List.Separator />
							<ScreenRow
								title='Accessibility_and_Appearance'
								icon='accessibility'
								screen='AccessibilityAndAppearanceView'
							/>
							<ScreenRow
								title='Profile'
								icon='user'
								screen='ProfileView'
								event={events.SE_GO_PROFILE}
								testID='settings-profile'
							/>
						</List.Section>
					</>
				)}
				<List.Section>
					<List.Separator />
					<ScreenRow
						title='Language'
						icon='language'
						screen='LanguageView'
						event={events.SE_GO_LANGUAGE}
						testID='settings-view-language'
					/>
					<ScreenRow
						title='Default_browser'
						icon='federation'
						screen='DefaultBrowserView'
						event={events.SE_GO_DEFAULTBROWSER}
						testID='settings-view-default-browser'
					/>
					<ScreenRow
						title='Media_auto_download'
						icon='download'
						screen='MediaAutoDownloadView'
						testID='settings-view-media-auto-download'
					/>
					<ScreenRow
						title='Security_and_privacy'
						icon='locker'
						screen='SecurityPrivacyView'
						event={events.SE_GO_SECURITYPRIVACY}
						testID='settings-view-security-privacy'
					/>
				</List.Section>
				<AboutSection />
				<LeavingSection />
			</List.Container>
		</SafeAreaContainer>
	);
}
