import i18n from '@/i18n';

interface SpokenField {
	name?: string;
	required: boolean;
	errorMessage?: string;
	/** A password that its owner has made visible. A hidden one never gets into the label. */
	revealedValue?: string;
}

/** What a screen reader says for a whole field, such as "Email. Required. Error: Wrong address." */
export function spokenLabel({ name, required, errorMessage, revealedValue }: SpokenField): string {
	const sentences = [
		name && `${name}.`,
		required && ` ${i18n.t('Required')}.`,
		errorMessage && ` ${i18n.t('Error_prefix', { message: errorMessage })}.`,
		revealedValue !== undefined && ` ${revealedValue}.`
	];
	return sentences.filter(Boolean).join('').trim();
}
