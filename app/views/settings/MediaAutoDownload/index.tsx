/*
 * Lays out a picker each for images, videos and audio, every one tied to a user preference of its
 * own. Rule reads the preference, with its default, and hands value and setter to ListPicker, so a
 * choice goes straight to the preference without a save button.
 */
import { Fragment } from 'react';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { useUserPreferences } from '@/database/useUserPreferences';
import i18n, { type MessageKey } from '@/i18n';
import { AUTO_DOWNLOAD_DEFAULTS, type AutoDownloadKey } from '@/services/media/autoDownload';
import { ListPicker } from './ListPicker';

const kinds = [
	{ key: 'imagePreferenceDownload', title: 'Image', testID: 'media-auto-download-image' },
	{ key: 'videoPreferenceDownload', title: 'Video', testID: 'media-auto-download-video' },
	{ key: 'audioPreferenceDownload', title: 'Audio', testID: 'media-auto-download-audio' }
] as const;

/** In which networks the media of messages are fetched before anybody asks for them. */
export function MediaAutoDownload() {
	useTitle(i18n.t('Media_auto_download'));
	return (
		<SafeAreaContainer>
			<List.Container>
				<List.Section>
					<List.Separator />
					{kinds.map(({ key, title, testID }) => (
						<Fragment key={key}>
							<Rule preference={key} title={title} testID={testID} />
							<List.Separator />
						</Fragment>
					))}
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}

/**
 * A component of its own, because hooks may not be called in the loop above: this way each kind
 * has its own call of useUserPreferences.
 */
function Rule({ preference, title, testID }: { preference: AutoDownloadKey; title: MessageKey; testID: string }) {
	const [value, setValue] = useUserPreferences<string>(preference, AUTO_DOWNLOAD_DEFAULTS[preference]);
	return <ListPicker value={value} title={title} onChangeValue={setValue} testID={testID} />;
}
