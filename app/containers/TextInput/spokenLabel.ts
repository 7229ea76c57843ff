import i18n from '@/i18n';
import { endSentence, joinTexts } from '@/i18n/joinTexts';

interface SpokenField {
	name?: string;
	required: boolean;
	errorMessage?: string;
	/** A password that its owner has made visible. A hidden one never gets into the label. */
	revealedValue?: string;
}

/** What a screen reader says for a whole field, such as "Email. Required. Error: Wrong address." */
export function spokenLabel({ name, required, errorMessage, revealedValue }: SpokenField): string {
	return endSentence(
		joinTexts(
			'sentences',
			name,
			required && i18n.t('Required'),
			errorMessage && i18n.t('Error_prefix', { message: errorMessage }),
			revealedValue
		)
	);
}
