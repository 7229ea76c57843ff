/*
 * Lets the user pick where links open and keeps the pick in the user preferences. The list of
 * choices works with values while the preference holds titles, so a pick is turned into a title
 * before it is stored, and the stored title is turned back into a value to mark the selected row.
 */
import { useState } from 'react';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import UserPreferences from '@/database/userPreferences';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { DEFAULT_BROWSER_KEY } from '@/lib/storageKeys';
import { Choices } from '../Choices';

/** The title is what is stored. */
const browsers = [
	{ title: 'In_app', value: 'inApp' },
	{ title: 'System_default', value: 'systemDefault:' }
] as const;

export function DefaultBrowserView() {
	useTitle(i18n.t('Default_browser'));
	const [stored, setStored] = useState(() => UserPreferences.getString(DEFAULT_BROWSER_KEY) ?? 'System_default');

	const choose = (chosen: string) => {
		const browser = browsers.find(({ value }) => value === chosen)?.title ?? 'System_default';
		logEvent(events.DB_CHANGE_DEFAULT_BROWSER, { browser });
		try {
			// Written before the state is set, so that a write that throws leaves the old row
			// marked and only logs the failure.
			UserPreferences.setString(DEFAULT_BROWSER_KEY, browser);
			setStored(browser);
		} catch {
			logEvent(events.DB_CHANGE_DEFAULT_BROWSER_F);
		}
	};

	return (
		<SafeAreaContainer testID='default-browser-view'>
			<List.Container>
				<List.Header title='Choose_where_you_want_links_be_opened' numberOfLines={2} />
				<Choices
					options={browsers}
					selected={browsers.find(({ title }) => title === stored)?.value}
					onChoose={choose}
					testID='default-browser-view'
				/>
			</List.Container>
		</SafeAreaContainer>
	);
}
