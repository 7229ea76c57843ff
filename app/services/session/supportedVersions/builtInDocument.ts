import type { SupportedVersionsDocument } from '@/lib/supportedVersions';

/**
 * What counts until a workspace brings a later document of its own. A release lists here the versions whose end of support
 * is settled by then. One that isn't listed is supported.
 */
export const builtInDocument: SupportedVersionsDocument = {
	timestamp: '2025-01-01T00:00:00Z',
	versions: [],
	messages: [
		{ remainingDays: 30, title: 'soon_title', subtitle: 'soon_subtitle', description: 'soon_description', link: '' }
	],
	i18n: {
		en: {
			soon_title: '{{instance_ws_name}} needs an update',
			soon_subtitle: 'Days until mobile and desktop apps lose access: {{remaining_days}}',
			soon_description:
				'The workspace at {{instance_domain}} runs version {{instance_version}}, whose support is about to end. An admin needs to update it.'
		}
	}
};
