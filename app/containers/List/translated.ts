import type { MessageKey } from '@/i18n';

/** Usually a title is the key of one of our texts. One that may be a ready text says whether it is to be translated. */
export type TranslatedTitle<Other = never> =
	{ title: MessageKey | Other; translateTitle?: true } | { title: string | Other; translateTitle: boolean };

export interface NoTitle {
	title?: undefined;
	translateTitle?: boolean;
}

export type TranslatedSubtitle =
	{ subtitle?: MessageKey; translateSubtitle?: true } | { subtitle?: string; translateSubtitle: boolean };
