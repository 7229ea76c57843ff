/*
 * Lists three web pages as rows, each of which opens its address through openLink with the current
 * theme. The rows come from a constant table, so another page needs an entry there and nothing
 * else. One address is taken whole from the build settings, the other two are put together from
 * the short link host.
 */
import { useTitle } from '@/containers/Header/useTitle';
import { LinkRow } from '@/containers/LinkRow';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { openLink } from '@/helpers/openLink';
import i18n from '@/i18n';
import { DOCUMENTATION_LINK, SHORT_LINK_HOST } from '@/lib/buildSettings';
import { useTheme } from '@/theme/ThemeContext';

/**
 * The url is also the React key of its row, so no two entries may share one.
 */
const pages = [
	{
		title: 'Corvane_Chat_Documentation',
		url: DOCUMENTATION_LINK,
		testID: 'settings-view-get-help-documentation'
	},
	{
		title: 'Accessibility_statement',
		url: `https://${SHORT_LINK_HOST}/i/accessibility`,
		testID: 'settings-view-get-help-accessibility-statement'
	},
	{
		title: 'Glossary_of_simplified_terms',
		url: `https://${SHORT_LINK_HOST}/i/glossary`,
		testID: 'settings-view-get-help-glossary'
	}
] as const;

/** What is written about the app on the web. No row of the app leads here. */
export function GetHelpView() {
	const { theme } = useTheme();
	useTitle(i18n.t('Help'));
	return (
		<SafeAreaContainer>
			<List.Container>
				<List.Section>
					<List.Separator />
					{pages.map(({ title, url, testID }) => (
						<LinkRow key={url} title={title} onPress={() => void openLink(url, theme)} testID={testID} />
					))}
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
