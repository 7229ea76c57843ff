/*
 * Opens the warning from its row in the sidebar and checks the title, the description and the
 * address behind its button. Each case runs on a real store and a real action sheet; only the
 * opening of links is mocked. Together the cases cover the choice of language, the filling in of
 * placeholders and the fallback for the link.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { ActionSheetProvider } from '@/containers/ActionSheet';
import { openUrl } from '@/platform/links';
import { setUser } from '@/store/actions/login';
import { selectServerSuccess } from '@/store/actions/server';
import { setSupportedVersions } from '@/store/actions/supportedVersions';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { SupportedVersionsWarnItem } from '@/views/rooms/SidebarView/SupportedVersionsWarnItem';

jest.mock('@/platform/links');

function warn(language: string, link: string): void {
	// A new store for each case, so that the language and link of the one before don't linger.
	initStore(createStore(rootReducer));
	store.dispatch(selectServerSuccess({ server: 'https://chat.example', version: '7.6.3', name: 'Ours' }));
	store.dispatch(setUser({ id: 'me', username: 'alice', language }));
	store.dispatch(
		setSupportedVersions({
			status: 'warn',
			expiration: new Date(Date.now() + 10.5 * 86_400_000).toISOString(),
			message: { remainingDays: 15, title: 't', description: 'd', params: { instance_domain: 'ours' }, link },
			i18n: {
				en: { t: '{{instance_ws_name}}: {{remaining_days}}', d: '{{instance_domain}}, {{instance_email}}, {{other}}' },
				fr: { t: 'Bientôt' }
			}
		})
	);
	render(
		<Provider store={store}>
			<SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
				<ActionSheetProvider>
					<SupportedVersionsWarnItem />
				</ActionSheetProvider>
			</SafeAreaInsetsContext>
		</Provider>
	);
	fireEvent.click(screen.getByText('Update required'));
}

// 'de' has no texts, so the English ones are used. Of 10.5 days 10 remain, `params` puts 'ours' in
// place of the server's address, the unknown e-mail becomes nothing, and `{{other}}` stays. 'fr'
// has no text under 'd', so no description is drawn.
test.each([
	['de', '', 'Ours: 10', 'ours, , {{other}}', /\/i\/supported-versions$/],
	['fr', 'https://more.example', 'Bientôt', undefined, /^https:\/\/more\.example$/]
])(
	'the row in the sidebar tells a user of "%s" what the document says',
	async (language, link, title, text, address) => {
		warn(language, link);
		expect((await screen.findByTestId('sv-warn-title')).textContent).toBe(title);
		expect(screen.queryByTestId('sv-warn-description')?.textContent).toBe(text);
		// The button calls `catch` on what `openUrl` returns, so the mock has to give back a
		// promise.
		jest.mocked(openUrl).mockResolvedValue();
		fireEvent.click(screen.getByText('Learn more'));
		expect(openUrl).toHaveBeenLastCalledWith(expect.stringMatching(address));
	}
);
