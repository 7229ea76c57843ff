/*
 * Lists links to the terms and the privacy policy, which open as pages below the current
 * workspace's address.
 */
import { useTitle } from '@/containers/Header/useTitle';
import { LinkRow } from '@/containers/LinkRow';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { openLink } from '@/helpers/openLink';
import i18n from '@/i18n';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';

/** The rules of the workspace in use, on its own pages. */
export function LegalView() {
	const { theme } = useTheme();
	const server = useAppSelector(state => state.server.server);
	useTitle(i18n.t('Legal'));

	const open = (page: string) => {
		if (server) void openLink(`${server}/${page}`, theme);
	};
	return (
		<SafeAreaContainer testID='legal-view'>
			<List.Container>
				<List.Section>
					<List.Separator />
					<LinkRow title='Terms_of_Service' onPress={() => open('terms-of-service')} testID='legal-terms-button' />
					<LinkRow title='Privacy_Policy' onPress={() => open('privacy-policy')} testID='legal-privacy-button' />
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
